/*
 * Turns the screen's focus changes into a paused and a resumed event. The events are process-wide
 * and can be had without an instance, whereas the flag lives in the instance, so without one the
 * application counts as not paused.
 */
#include "app_shell/host/AppPauseController.h"

#include <utility>

#include "engine/render/Screen.h"

namespace orlax {

namespace {
struct Events {
  Event<> paused, resumed;
};
ProcessWide<Events> s_events;
}  // namespace

Event<>& AppPauseController::AppPausedEvent() {
  return s_events->paused;
}
Event<>& AppPauseController::AppResumedEvent() {
  return s_events->resumed;
}
bool AppPauseController::IsAppPaused() {
  return IsInitialized() && Instance()->_isPaused;
}

void AppPauseController::OnWake() {
  QuillmarSingleton::OnWake();
  // A surplus instance has a flag of its own and would raise each event a second time.
  if (IsSurplus()) return;
  Screen::Current().FocusChanged.Add(*this, &AppPauseController::OnFocusChanged);
}

void AppPauseController::OnDestroy() {
  QuillmarSingleton::OnDestroy();
  Screen::Current().FocusChanged.Remove(*this, &AppPauseController::OnFocusChanged);
}

void AppPauseController::OnFocusChanged(bool p_hasFocus) {
  // Losing focus twice finds true already stored the second time and raises nothing. The new flag
  // is in place before the listeners run.
  if (std::exchange(_isPaused, !p_hasFocus) == !p_hasFocus) return;
  (_isPaused ? AppPausedEvent() : AppResumedEvent()).Raise();
}

}  // namespace orlax
