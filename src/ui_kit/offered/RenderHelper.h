#pragma once

#include "engine/scene/Component.h"

namespace orlax {

/// Brings the children of its object into order from the farthest to the nearest, so that near labels are drawn over
/// far ones. Runs whenever it is enabled, and on demand.
class RenderHelper final : public Component {
 public:
  void SortChildren();

  void OnEnable() override { StartRoutine(SortAtEndOfFrame()); }

 private:
  Routine SortAtEndOfFrame();
};

}  // namespace orlax
