#pragma once

#include "engine/scene/Component.h"

namespace orlax {

/// Keeps the labels below its object on one line each: a long translation gets smaller letters, down to a limit. None
/// gets larger than it is.
class RichTextChildrenFitToWidth final : public Component {
 public:
  explicit RichTextChildrenFitToWidth(float p_minFontSize = 8) : _minFontSize(p_minFontSize) {}

  /// For labels that came later.
  void Refresh();
  void OnStart() override { Refresh(); }

 private:
  float _minFontSize;
};

}  // namespace orlax
