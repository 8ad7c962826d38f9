/*
 * Loads the 3D view of a tennis match and shows it. `CourtModeLoader` starts the tracking stream,
 * waits until it is ready, builds the pitch and then the players, and reports success once
 * somebody stands on the pitch. `CourtMode` relies on these instances: it switches the pitch on
 * and off and sets up the cameras at its first showing. With `Angles` the user steers the camera,
 * and without them `OnLateStep` places it.
 */
#include "scenes/CourtMode.h"

#include <exception>
#include <utility>

#include "app_shell/config/OrlaxConfigManager.h"
#include "app_shell/config/RemoteConfig.h"
#include "court/CameraController.h"
#include "court/CameraInteractionHandler.h"
#include "court/TennisPitch.h"
#include "court/angles/MultiAnglesController.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "engine/render/Camera.h"
#include "match_data/receivers/DependantInfoManager.h"
#include "match_data/receivers/MatchInfosController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "scenes/MatchTemplates.h"
#include "scenes/View.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

namespace {

// The key under which the loader and the mode find the same tracking, pitch, players and camera.
// All calls must use this one.
constexpr const char* s_id = "3D";

// Needs tracking that is ready, for the size of the pitch. The pitch comes first because the
// players are put below its tracking root.
void ShowCourt() {
  auto pitch = std::make_shared<PitchOptions>();
  pitch->PitchSize = TrackingApiManager::Instance()->GetPitchSize(s_id);
  pitch->Templates = OrlaxConfigManager::PitchTemplates();
  Builder<IPitchController>::Build<TennisPitchController>(s_id, pitch);

  auto players = std::make_shared<TrackingPlayersOptions>();
  players->TrackingInstanceId = s_id;
  players->Root = Builder<IPitchController>::GetInstance(s_id)->TrackingRoot();
  players->TrackingTemplates = OrlaxConfigManager::TrackingTemplates();
  players->PlayerTemplateId = RemoteConfig::Current().LifeSaverOptions.trackingOptions.playerPrefabId;
  players->BallTemplateId = RemoteConfig::Current().LifeSaverOptions.trackingOptions.ballPrefabId;
  players->DeactivateReferees = true;  // the court has its umpire
  players->GenericOptions = GenericOptions();
  players->SkeletonOptions = MatchAthletes();
  Builder<TrackingPlayersController>::Build(s_id, players);
}

/// Where the match is entered: its newest moments, or the place that the operator has chosen once it is over.
std::int64_t StartTime() {
  const SynchroSettings& settings = RemoteConfig::Current().SynchroSettings;
  if (StaticMatchInfosController::IsMatchOver()) return settings.startTimestampWhenMatchOver;
  // With an offset of 8000 milliseconds, a live match is entered where it was eight seconds ago.
  return Time::UtcNow() - settings.MatchStartOffsetInLiveInMilliseconds();
}

}  // namespace

void CourtModeLoader::OnLoadingDone(Callback<LoadingResult> p_callback, Callback<> p_callbackNewDataReceived) {
  _loading = Load(std::move(p_callback), std::move(p_callbackNewDataReceived));
}

// The callbacks are taken by value, so that they live on in the coroutine while it waits. Whatever
// is thrown before the end of the `try` becomes one `Fail`.
Task<> CourtModeLoader::Load(Callback<LoadingResult> p_callback, Callback<> p_callbackNewDataReceived) {
  try {
    const auto& chunks = Builder<DependantInfoManager>::GetInstance(s_id)->MatchDependantInfos()->trackingChunkInfos;
    if (!chunks || chunks->url.empty()) throw Error("the match has no tracking stream for the mode 3D");
    ConnectionInfos stream;
    stream.SetPath(chunks->url);
    const auto tracking = TrackingApiManager::Instance();
    tracking->Build({TrackingType::Chunk, s_id});
    tracking->Initialize(s_id, stream);
    PlayerIdsManager::Init(RemoteConfig::Current().LifeSaverOptions.otherOptions.mappingTracking);
    co_await Until([] { return TrackingApiManager::Instance()->TrackingIdExistsAndIsReady(s_id); });
    p_callbackNewDataReceived();
    ShowCourt();
    tracking->StartTracking(s_id, StartTime(), 0, {}, PlaybackMode::Main);
    // Success waits for the first player, so that the court isn't shown empty.
    co_await Until([] { return Builder<TrackingPlayersController>::GetInstance(s_id)->GetPlayersOnPitchCount() > 0; });
  } catch (const std::exception& failure) {
    Log::Error("The court could not be built: " + std::string(failure.what()));
    p_callback(LoadingResult::Fail);
    co_return;
  }
  // Outside the `try`, so that an exception from this callback can't lead to a second report with
  // `Fail`.
  p_callback(LoadingResult::Success);
}

void CourtModeLoader::ResetBeforeRetry() {
  // The load is cancelled first, since its waits ask the very instances that are removed below.
  // The players go before the pitch that holds their root.
  _loading.Cancel();
  if (const auto tracking = TrackingApiManager::Instance()) tracking->Delete(s_id);
  Builder<TrackingPlayersController>::Destroy(s_id);
  Builder<IPitchController>::Destroy(s_id);
}

// The loader must have built the pitch before. The time passed in isn't used, as the tracking
// keeps its own.
void CourtMode::Show(std::int64_t) {
  Builder<IPitchController>::GetInstance<TennisPitchController>(s_id)->SetActive(true);
  if (!Angles) return;
  // Only at the first showing. After a `Hide` the cameras are still there, and only the touches
  // have to be enabled again.
  if (!Angles->IsInitialized()) {
    auto options = std::make_shared<CameraTypeOptions>();
    options->CameraTemplates = OrlaxConfigManager::CameraTemplates();
    const auto camera = Builder<CameraController>::Build(s_id, options)->GetCamera();
    CameraInteractionHandler::Instance()->Build(s_id, camera, CameraInteractionHandler::CameraMode::V1);
    Angles->Initialize(MainViewOptions(s_id));
    Angles->ShowNextCameraAngle();
  }
  CameraInteractionHandler::EnableTouches();
}

void CourtMode::Hide() {
  if (Angles) CameraInteractionHandler::DisableTouches();
  Builder<IPitchController>::GetInstance<TennisPitchController>(s_id)->SetActive(false);
}

std::int64_t CourtMode::GetCurrentTimestamp() {
  return TrackingApiManager::Instance()->GetCurrentTimestamp(s_id);
}

void CourtMode::OnLateStep() {
  const Ref<Camera> camera = Camera::Main();
  const auto players = Builder<TrackingPlayersController>::GetInstance(s_id);
  // With `Angles` the camera belongs to them, and moving it here would work against the user.
  if (Angles || !camera || !players) return;
  if (ShownView == MatchView::Player && players->PlayersOnPitch.Count() > 0) {
    const Vector3 player = players->PlayersOnPitch[0]->Object().Position();
    // Puts the camera on the side toward the middle of the court. A player at x -5 and z 2 is seen
    // from x -1.8 and z -1.2.
    const float side = player.x < 0 ? 3.2f : -3.2f;
    Look(*camera, {{player.x + side, 1.6f, player.z - side}, {player.x, 1.1f, player.z}, 32, 20});
  } else {
    // Also the view for `Player` as long as nobody is on the pitch.
    Look(*camera, {{0, 11.5f, -21}, {0, 0, 1.5f}, 39, 76});
  }
}

void CourtMode::OnDestroy() {
  if (Angles) Angles->DestroyView();
}

}  // namespace orlax
