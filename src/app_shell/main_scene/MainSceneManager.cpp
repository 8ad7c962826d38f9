/*
 * Takes the match scene from its first frame to the running experience and clears it away at the
 * end. One manager at a time holds the process-wide instance, and an empty instance means that the
 * match has ended, so the routines look at it again after each wait. `Load` starts the loading
 * controller, whose callback leads to `StartMainExperience`. The phases raised there make
 * `MainExperienceManager` first initialise the modes and, a frame later, start them and the
 * analytics view.
 */
#include "app_shell/main_scene/MainSceneManager.h"

#include <utility>

#include "app_shell/LoadingView.h"
#include "app_shell/MatchData.h"
#include "app_shell/analytics/Analytics.h"
#include "app_shell/main_scene/LoadingMainSceneController.h"
#include "app_shell/modes/OrlaxModeManager.h"
#include "app_shell/splash/MatchListSceneManager.h"
#include "app_shell/splash/PreloadSceneManager.h"
#include "engine/core/ProcessWide.h"
#include "engine/loop/Waits.h"
#include "engine/scene/Scenes.h"
#include "foundation/picture/ImageLoader.h"
#include "foundation/touch/InteractablesManager.h"
#include "match_data/receivers/MatchInfosController.h"

namespace orlax {

namespace {
struct MainScene {
  Ref<MainSceneManager> instance;
  Event<LoadingPhase> loadingPhaseChanged;
  Event<> firstLoadingDone;
};
ProcessWide<MainScene> s_scene;
}  // namespace

Ref<MainSceneManager> MainSceneManager::Instance() {
  return s_scene->instance;
}
Event<LoadingPhase>& MainSceneManager::LoadingPhaseChangedEvent() {
  return s_scene->loadingPhaseChanged;
}

Event<>& MainSceneManager::FirstLoadingDoneEvent() {
  return s_scene->firstLoadingDone;
}

void MainSceneManager::OnWake() {
  // Returning before the instance is claimed also keeps `OnStart` from loading anything.
  if (!PreloadSceneManager::CheckIsReady()) return;
  if (s_scene->instance) {
    Destroy();
    return;
  }
  s_scene->instance = *this;
}

void MainSceneManager::OnStart() {
  // A surplus manager, or one that woke too early, must not load a second time.
  if (s_scene->instance != Ref(*this)) return;
  // What is made from here on must not end with the scene before, which is about to go.
  Scenes::Current().SetActive(Object().GetScene());
  StartRoutine(Load());
}

Routine MainSceneManager::Load() {
  InteractablesManager::InitInteractables();
  co_await EndOfFrame();
  if (!Instance()) co_return;  // the host has taken the application away
  LoadingPhaseChangedEvent().Raise(LoadingPhase::PreLoading);
  MatchListSceneManager::UnLoad();
  // The first callback comes when the match may be seen, the second already with the first result,
  // even if that is a failure.
  LoadingManager->Show({*this, &MainSceneManager::StartMainExperience}, [] { FirstLoadingDoneEvent().Raise(); });
}

Task<> MainSceneManager::StartMainExperience() {
  if (!Instance()) co_return;
  LoadingPhaseChangedEvent().Raise(LoadingPhase::LoadingDone);
  LoadingPhaseChangedEvent().Raise(LoadingPhase::PreStartMainExperience);
  // Leaves a frame between the two phases, so the modes are initialised in one and started in the
  // next.
  co_await NextFrame();
  if (!Instance()) co_return;
  // An obstacle may have come up during that frame. Its screen uses the same loading view and must
  // stay.
  if (!LoadingManager->IsCovered()) LoadingView::Instance()->HideLoading();
  LoadingPhaseChangedEvent().Raise(LoadingPhase::StartMainExperience);
}

void MainSceneManager::StartLoadSceneAsync(int p_index) {
  StartTask(*this, [p_index] { return Scenes::Current().LoadAsync(p_index); });
  if (const auto view = LoadingView::Instance()) view->ShowLoading();
}

void MainSceneManager::StartLoadSceneAsync(const std::string& p_name) {
  // The name is captured by value, as the task may outlive the caller's string.
  StartTask(*this, [p_name] { return Scenes::Current().LoadAsync(p_name); });
  if (const auto view = LoadingView::Instance()) view->ShowLoading();
}

void MainSceneManager::DestroyMatch() {
  // The instance is emptied before the match ends, so a second call does nothing and a waiting
  // `Load` or `StartMainExperience` stops when it resumes.
  if (const auto scene = std::exchange(s_scene->instance, {})) scene->EndMatch();
}

void MainSceneManager::EndMatch() {
  // Checked for null, since the controller may be gone already when the scene is being destroyed.
  if (LoadingManager) LoadingManager->ResetBeforeRetry();
  InteractablesManager::Destroy();
  if (const auto images = ImageLoader::Instance()) images->Clear();
}

void MainSceneManager::OnDestroy() {
  if (s_scene->instance && s_scene->instance != Ref(*this)) return;  // another one is in use
  s_scene->instance = nullptr;
  EndMatch();  // also once more: a loading may have gone on since the host has taken the application away
}

void MainExperienceManager::OnStart() {
  MainSceneManager::LoadingPhaseChangedEvent().Add(*this, &MainExperienceManager::OnLoadingPhaseChanged);
}

void MainExperienceManager::OnLoadingPhaseChanged(LoadingPhase p_phase) {
  if (p_phase == LoadingPhase::PreStartMainExperience) OrlaxModeManager::InitModes();
  if (p_phase != LoadingPhase::StartMainExperience) return;
  OrlaxModeManager::StartMainExperience();

  const bool isLive = !StaticMatchInfosController::IsMatchOver();
  // Kept in a field because a live match can end while it is watched, and `OnDestroy` must stop
  // the view under the name it was started with.
  _matchViewName = isLive ? "Quillmar_Live" : "Quillmar_Replay";
  Analytics::StartView(_matchViewName);
  const std::string& replay = MatchData::Current().PointsReplayModeId;
  if (isLive) {
    Analytics::LogEvent("Quillmar_Enter_Match", {{"State", "Live"}});
  } else if (!replay.empty()) {
    // For a finished match, "KeyPoints" reports "Replay KeyPoints" and any other mode that is set
    // reports "Replay AllPoints". With none set, no event is logged.
    const char* state = replay == "KeyPoints" ? "Replay KeyPoints" : "Replay AllPoints";
    Analytics::LogEvent("Quillmar_Enter_Match", {{"State", state}});
  }
}

void MainExperienceManager::OnDestroy() {
  // The name is empty if the experience never started, and then there is no view to stop.
  if (!_matchViewName.empty()) Analytics::StopView(_matchViewName);
}

}  // namespace orlax
