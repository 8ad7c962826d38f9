#pragma once

#include "engine/core/ProcessWide.h"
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

}  // namespace WebGLFullscreenManager

/// What the page calls.
class FullscreenReceiver final : public Component {
 public:
  void JS_OnEnterFullscreen() { WebGLFullscreenManager::OnEnterFullscreen(); }
  void JS_OnExitFullscreen() { WebGLFullscreenManager::OnExitFullscreen(); }
};

}  // namespace orlax
