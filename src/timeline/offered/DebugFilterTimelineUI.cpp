/*
 * Passes hand-set filters to the older timeline when Apply is found set, clearing the flag so that
 * they go once.
 */
#include "timeline/offered/DebugFilterTimelineUI.h"

#include <utility>

#include "timeline/older/OldTimelineController.h"
#include "timeline/older/TimelineControllerUI.h"

namespace orlax {

void DebugFilterTimelineUI::OnStep() {
  if (std::exchange(Apply, false)) OldTimelineController::Instance()->_TimelineControllerUI->OnApplyFilters(_Filters);
}

}  // namespace orlax
