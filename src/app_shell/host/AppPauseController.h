#pragma once

#include "engine/core/Event.h"
#include "foundation/QuillmarSingleton.h"

namespace orlax {

/// Tells when the application leaves the screen and when it comes back, once each, however often the system says so.
///
///   AppPauseController::AppPausedEvent().Add(*this, &ReplayPanel::OnAppPaused);
class AppPauseController final : public QuillmarSingleton<AppPauseController> {
 public:
  static Event<>& AppPausedEvent();
  static Event<>& AppResumedEvent();
  static bool IsAppPaused();

  void OnWake() override;
  void OnDestroy() override;

 private:
  void OnFocusChanged(bool p_hasFocus);

  bool _isPaused = false;
};

}  // namespace orlax
