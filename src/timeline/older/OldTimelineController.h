#pragma once

#include "engine/animation/Tween.h"
#include "engine/interface/CanvasGroup.h"
#include "foundation/QuillmarSingleton.h"

namespace orlax {

class PointsReception;
class TimelineControllerUI;

/// The older timeline: the match as one strip of points, for hosts that place it.
///
///   AddOlderTimeline(room).Init();
class OldTimelineController final : public QuillmarSingleton<OldTimelineController> {
 public:
  // Set by the template
  Ref<CanvasGroup> _RootCanvasGroup;
  Ref<PointsReception> _PointsReception;
  Ref<TimelineControllerUI> _TimelineControllerUI;

  void Init();
  void ShowWithAnim(Callback<> p_callback = {}) { Fade(1, 0.4f, std::move(p_callback)); }
  void HideWithAnim(Callback<> p_callback = {}) { Fade(0, 0.2f, std::move(p_callback)); }

 private:
  void Fade(float p_alpha, float p_seconds, Callback<> p_callback);

  Tween _fade;
};

}  // namespace orlax
