#pragma once

#include "engine/scene/Component.h"
#include "timeline/older/TimelineFilters.h"

namespace orlax {

/// Filters the older timeline by hand, past its popup.
class DebugFilterTimelineUI final : public Component {
 public:
  TimelineFilters _Filters;
  bool Apply = false;  // once, in the next frame

  void OnStep() override;
};

}  // namespace orlax
