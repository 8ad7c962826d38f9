#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace orlax {

class Label;
class LayoutGroupsHelper;

/// A small tag: a share, and the count behind it.
class TagController final : public Component {
 public:
  static constexpr float SIZE_PCT = 8;  // of the percent sign

  // Set by the template
  Ref<Label> _Pct;
  Ref<Label> _Count;
  Ref<LayoutGroupsHelper> _LayoutGroupsHelper;

  void SetText(const std::string& p_pct, int p_successCount, int p_total);
};

}  // namespace orlax
