#pragma once

#include "engine/scene/Component.h"
#include "ui_kit/kit/TextKey.h"
#include "ui_kit/styles/Styles.h"

namespace orlax {

/// A word on its colour, that comes and goes. `Kit::Badge` adds it.
class BadgeView final : public Component {
 public:
  explicit BadgeView(const Ref<Label>& p_text) : _text(p_text) {}

  void Show(TextKey p_key, Paint p_ground, Paint p_ink = Paint::OnAccent);
  void Hide();

 private:
  Ref<Label> _text;
};

}  // namespace orlax
