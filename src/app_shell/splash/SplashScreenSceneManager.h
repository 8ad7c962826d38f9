#pragma once

#include <string>

#include "engine/loop/Task.h"
#include "engine/scene/Component.h"

namespace orlax {

class LoadingSplashScreenManager;

/// Runs the splash and opens the next scene.
class SplashScreenSceneManager final : public Component {
 public:
  // Set by the scene
  std::string NextScene;
  Ref<LoadingSplashScreenManager> LoadingManager;
  bool PreventNextSceneFromLoading = false;

  void OnWake() override;
  void OnStart() override;
  void OnDestroy() override;

 private:
  /// Unless another scene comes first, because the host has taken the application away.
  Task<> LoadNextScene();
};

}  // namespace orlax
