/*
 * Joins the older timeline's reception to its strip of cards and fades the whole.
 */
#include "timeline/older/OldTimelineController.h"

#include <utility>

#include "timeline/older/PointsReception.h"
#include "timeline/older/TimelineControllerUI.h"

namespace orlax {

void OldTimelineController::Init() {
  _TimelineControllerUI->Init(_PointsReception);
  // Connected before the reception starts reading, so that no point is raised without a listener.
  _PointsReception->PointReceivedEvent.Add(*_TimelineControllerUI, &TimelineControllerUI::InstantiateTemplate);
  _PointsReception->Init();
}

void OldTimelineController::Fade(float p_alpha, float p_seconds, Callback<> p_callback) {
  // Two fades at once would pull the same alpha in different directions.
  _fade.Kill();
  _fade = Tween::To(*_RootCanvasGroup, Animated::Alpha, p_alpha, p_seconds).OnDone(std::move(p_callback));
}

}  // namespace orlax
