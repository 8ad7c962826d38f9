#pragma once

#include "app_shell/Loading.h"
#include "app_shell/LoadingWatchdog.h"
#include "engine/scene/Component.h"

namespace orlax {

class LoadingMatchController;
class PostLoadingMatchController;

/// Loads the match and what shows it, behind the loading view. A loading that fails or stands still ends on the fail
/// screen, from where it can be tried again. While the match may not be seen, be it later during play, a screen that
/// says so covers everything.
class LoadingMainSceneController final : public Component {
 public:
  // Set by the scene
  Ref<LoadingMatchController> MatchLoader;
  Ref<PostLoadingMatchController> PostMatchLoader;

  /// Calls back once, when everything is loaded and may be seen. The second one is told earlier if the match can't be
  /// seen at first: as soon as anything is known.
  void Show(Callback<> p_callbackLoadingDone, Callback<> p_callbackFirstLoading = {});
  /// The match may not be seen now, though it is loaded.
  bool IsCovered() const { return _access != LoadingResult::UnBlocked || _recording != LoadingResult::UnBlocked; }
  /// Undoes all that was loaded.
  void ResetBeforeRetry();

  // For hosts that decide more themselves
  /// Takes away the loading view, whatever it says.
  void Hide();
  /// Shows a match that is loaded, though it is said that it may not be seen now. Does nothing before.
  void LoadingUnBlocked();
  /// Tells the second callback of `Show` without a result.
  void OnFirstLoadingDone();

 private:
  enum class State { Loading, Loaded, Shown, Failed };

  void StartLoading();
  void KeepWatch();
  void OnMatchLoaded(LoadingResult p_result);
  void OnModesBuilt(LoadingResult p_result);
  void SetObstacle(LoadingResult& p_obstacle, LoadingResult p_result);
  void Cover(bool p_isFirst);
  void Uncover();
  void ShowIfAvailable();
  void Start();
  void Fail(const char* p_fault, FailReason p_reason);
  void OnTimeout();

  State _state = State::Loading;
  // What keeps the match from being seen: who may see it, and what there is to see. `UnBlocked` is nothing.
  LoadingResult _access = LoadingResult::UnBlocked, _recording = LoadingResult::UnBlocked;
  bool _hadExit = true;  // before it was covered; another button may stand in its place
  Callback<> _callbackLoadingDone, _callbackFirstLoading;
  LoadingWatchdog _watchdog;
};

}  // namespace orlax
