#pragma once

#include "engine/core/Event.h"
#include "foundation/QuillmarSingleton.h"

namespace orlax {

/// Tells when nobody can see the match any more and when it comes back, once each: the application has left the screen,
/// or something covers the match.
///
///   AppPauseController::AppPausedEvent().Add(*this, &ReplayPanel::OnAppPaused);
class AppPauseController final : public QuillmarSingleton<AppPauseController> {
 public:
  static Event<>& AppPausedEvent();
  static Event<>& AppResumedEvent();
  static bool IsAppPaused();
  /// A screen that says why the match can't be seen lies over all of it.
  static void SetCovered(bool p_isCovered);

  void OnWake() override;
  void OnDestroy() override;

 private:
  void OnFocusChanged(bool p_hasFocus);
  void Update();

  bool _isAway = false, _isCovered = false;
  bool _isPaused = false;
};

}  // namespace orlax
