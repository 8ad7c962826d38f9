#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace orlax {

/// The bridge to the application that this one may be a part of: which match it wants, and the way back to it.
class OrlaxSDKManager final : public Component {
 public:
  /// The first that woke; none without a host bridge.
  static Ref<OrlaxSDKManager> Instance();
  /// The experience is wanted again.
  static Event<>& AppLaunchEvent();
  static Event<>& AppExitEvent();

  /// The host's match id as the match database has it; empty when there is none yet. Hosts may name it a moment late,
  /// so ask when it is needed.
  static std::string ParentMatchId();
  /// In place of an id that can't be one. No match has it.
  static constexpr const char* UnusableId = "?";
  /// In capitals; empty when the host gave none.
  static std::string CountryCode();
  /// From a launch to the next `ClearOnExit`.
  static bool IsExperienceWanted();

  /// Also by the key Y.
  void LaunchFromMainApp();
  /// Ends the application. Also by the key N.
  void ExitApp();
  /// Leaves to the host without ending: forgets the match and waits in an empty scene for the next launch.
  void ClearOnExit();
  /// The same for a scene from which the application starts over in another way.
  void ClearForScene(const std::string& p_scene);
  /// Hands a video that was picked to the host, and leaves.
  void OnVideoClicked(const std::string& p_videoId);

  std::string BackgroundScene = "BackgroundSceneForIOSSDK";

  void OnWake() override;
  void OnStart() override;
  void OnStep() override;

 private:
  Routine OpenCleared(std::string p_scene);
};

/// Waits in the empty scene. The camera is off meanwhile.
class BackgroundSceneForIOSSDKManager final : public Component {
 public:
  std::string NextScene;

  void OnWake() override;
  void OnStart() override;

 private:
  void OnAppLaunch();

  Ref<SceneObject> _camera;
};

}  // namespace orlax
