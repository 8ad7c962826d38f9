#pragma once

#include <optional>
#include <string>

#include "engine/core/Callback.h"
#include "foundation/QuillmarSingleton.h"

namespace orlax {

class Button;
class InputField;

// The first scenes: one that only opens the next, one that sets up what the whole run needs, and one for developers.

/// Opens the preload scene at once.
class PrePreloadSceneManager final : public Component {
 public:
  void OnWake() override;
};

/// Sets up the process, once, and opens the splash.
class PreloadSceneManager : public QuillmarSingleton<PreloadSceneManager> {
 public:
  /// Whether that has happened. Later scenes ask when they wake:
  ///
  ///   if (!PreloadSceneManager::CheckIsReady()) return;
  ///
  /// If not, because the system has opened that scene directly, the application starts over with its first scene.
  static bool CheckIsReady();

  void OnStart() override;

 protected:
  virtual void Init();

 private:
  Routine OpenSplashWhenReady();
};

/// Also makes the camera that all scenes use, and starts the analytics.
class OrlaxPreloadSceneManager final : public PreloadSceneManager {
 public:
  Callback<> BuildInitialCamera;  // set by the scene

 protected:
  void Init() override;
};

/// Lets a developer choose another remote configuration by the end of its collection's name, and starts over with it.
/// The tools of test devices lead to its scene.
class CustomAppSceneManager final : public Component {
 public:
  // Set by the scene
  Ref<orlax::InputField> InputField;
  Ref<orlax::Button> Button;

  /// What was chosen in this run, if anything.
  static const std::optional<std::string>& CustomSuffix();

  void OnWake() override;
  void OnStart() override;

 private:
  void OnNextSceneClicked();

  bool _canClick = true;
};

}  // namespace orlax
