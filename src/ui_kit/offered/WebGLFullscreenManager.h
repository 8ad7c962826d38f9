#pragma once

#include <utility>

#include "engine/core/ProcessWide.h"
#include "engine/render/Screen.h"
#include "engine/scene/Component.h"
#include "foundation/Observable.h"

namespace orlax {

/// Whether the page that shows the application fills the screen, for a build that runs in one.
namespace WebGLFullscreenManager {

inline Observable<bool>& IsFullscreen() {
  static ProcessWide<Observable<bool>> s_isFullscreen;
  return *s_isFullscreen;
}
inline void OnEnterFullscreen() {
  IsFullscreen().SetValue(true);
}
inline void OnExitFullscreen() {
  IsFullscreen().SetValue(false);
}

inline ProcessWide<bool> s_hasWakeLock;

/// Keeps the screen from going dark until it is released. Where the application does so anyway, as it does from its
/// preload on, neither changes anything.
inline void RequestScreenWakeLock() {
  if (!Screen::Current().IsSleepAllowed()) return;
  Screen::Current().SetSleepAllowed(false);
  *s_hasWakeLock = true;
}
inline void ReleaseScreenWakeLock() {
  if (std::exchange(*s_hasWakeLock, false)) Screen::Current().SetSleepAllowed(true);
}

}  // namespace WebGLFullscreenManager

/// What the page calls.
class FullscreenReceiver final : public Component {
 public:
  void JS_OnEnterFullscreen() { WebGLFullscreenManager::OnEnterFullscreen(); }
  void JS_OnExitFullscreen() { WebGLFullscreenManager::OnExitFullscreen(); }
};

}  // namespace orlax
