#pragma once

#include <string>

#include "app_shell/Loading.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace orlax {

class LoadingMainSceneController;

/// Loads the scene of the match, and announces how far it is:
///
///   MainSceneManager::LoadingPhaseChangedEvent().Add(*this, &Court::OnLoadingPhaseChanged);
class MainSceneManager final : public Component {
 public:
  Ref<LoadingMainSceneController> LoadingManager;  // set by the scene

  /// None once its match has ended, though the scene may stay until the end of the frame.
  static Ref<MainSceneManager> Instance();
  static Event<LoadingPhase>& LoadingPhaseChangedEvent();
  /// The loading has had its first result, be it that the match can't be seen.
  static Event<>& FirstLoadingDoneEvent();
  /// Ends all that was loaded for the match. Runs by itself with the scene.
  static void DestroyMatch();
  /// Leaves for another scene, behind the loading view.
  void StartLoadSceneAsync(int p_index);
  void StartLoadSceneAsync(const std::string& p_name);

  void OnWake() override;
  void OnStart() override;
  void OnDestroy() override;

 private:
  Routine Load();
  Task<> StartMainExperience();
  void EndMatch();
};

/// Starts the modes when the scene is ready, and reports what is watched.
class MainExperienceManager final : public Component {
 public:
  void OnStart() override;
  void OnDestroy() override;

 private:
  void OnLoadingPhaseChanged(LoadingPhase p_phase);

  std::string _matchViewName;
};

}  // namespace orlax
