/*
 * Builds the 3D match and opens the data that it needs. The post-loading controller builds the
 * tracking first and then the clock, telling the loader of each stage through the callbacks that
 * it has stored. The mode's Init sets up the camera, the court and two sets of players, one for
 * the match and one for replayed points, and Show and Hide pass on to the managers of court,
 * screen and time. ResetBeforeRetry takes down what was built under the ids of the match and the
 * rally, so that loading can start again.
 */
#include "tennis_experience/OrlaxMode3DController.h"

#include <utility>

#include "app_shell/MatchData.h"
#include "app_shell/config/OrlaxConfigManager.h"
#include "app_shell/config/RemoteConfig.h"
#include "court/CameraController.h"
#include "court/CameraInteractionHandler.h"
#include "court/TennisPitch.h"
#include "engine/core/ProcessWide.h"
#include "foundation/SequenceLogger.h"
#include "match_data/receivers/MatchInfosController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TeamSide.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "tennis_experience/Mode3DSynchroController.h"
#include "tennis_experience/PitchManager.h"
#include "tennis_experience/TrackingConstructor.h"
#include "tennis_experience/UIManager.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

namespace {
ProcessWide<Ref<OrlaxMode3DController>> s_instance;
}

// --- What is shown

Ref<OrlaxMode3DController> OrlaxMode3DController::Instance() {
  return *s_instance;
}

// The first to wake keeps the place, and a later one destroys itself without touching it.
void OrlaxMode3DController::OnWake() {
  if (*s_instance) {
    Destroy();
  } else {
    *s_instance = *this;
  }
}

// The order matters: the interaction handler takes the camera built first, and the players are put
// below roots that belong to the court. The tracking API must already be there, because the
// court's size is read from it.
void OrlaxMode3DController::Init() {
  const auto camera = std::make_shared<CameraTypeOptions>();
  camera->CameraTemplates = OrlaxConfigManager::CameraTemplates();
  Builder<CameraController>::Build(Instances::Match, camera);

  const auto pitch = std::make_shared<PitchOptions>();
  TennisPitchController::SetRecordedSize(*pitch, TrackingApiManager::Instance()->GetPitchSize(Instances::Match));
  pitch->Templates = OrlaxConfigManager::PitchTemplates();
  pitch->Root = orlax::PitchManager::Instance()->PitchRoot;
  const auto court = Builder<IPitchController>::Build<TennisPitchController>(Instances::Match, pitch);

  if (const auto walk = CameraInteractionHandler::Instance()) {
    const auto seen = Builder<CameraController>::GetInstance(Instances::Match)->GetCamera();
    walk->Build(Instances::Match, seen, CameraInteractionHandler::CameraMode::V1);
  }
  // Both sets stand on the same court but below separate roots, so a replayed point has players of
  // its own beside those of the match.
  BuildPlayers(Instances::Match, court->TrackingRoot());
  BuildPlayers(Instances::Rally, court->ReplayPointTrackingRoot());
  Builder<TeamSide>::Build(Instances::Match);
  OrlaxMode::Init();
}

void OrlaxMode3DController::BuildPlayers(const std::string& p_trackingId, const Ref<SceneObject>& p_root) {
  const TrackingOptions& remote = RemoteConfig::Current().LifeSaverOptions.trackingOptions;
  const RemoteSpinningBallOptions& spin = remote.spinningBallOptions;
  const auto* match = TennisStaticMatchInfosController::TennisMatchInfos();
  const auto options = std::make_shared<TrackingPlayersOptions>();
  options->TrackingInstanceId = p_trackingId;
  // Also for the rally's players, since only one court is built, under the id of the match.
  options->PitchInstanceId = Instances::Match;
  options->Root = p_root;
  options->TrackingTemplates = OrlaxConfigManager::TrackingTemplates();
  options->PlayerTemplateId = remote.playerPrefabId;
  options->BallTemplateId = remote.ballPrefabId;
  // Both sets of players raise the same event, so a listener that needs only one of them has to
  // tell them apart itself.
  options->OnTrackingPlayerCreated = {*this, [this](TrackingPlayer& p_player) { OnPlayerCreated.Raise(p_player); }};
  options->CenterOfMassOptions = {.LerpPlayers = remote.lerpPlayers};
  options->GenericOptions = {
      .LerpBall = remote.lerpBall,
      .OnlyOnePacketPerFrame = remote.onlyOnePacketPerFrame,
      .ActivateSpinningBall = remote.activateSpinningBall,
      .SpinningBallOptions = SpinningBallOptions{spin.speedFactor, spin.lerp, spin.maxMagnitude}};
  // Women are assumed only when the match is known, its category has an id other than 0 and it
  // isn't a men's game. With no match infos or a category of 0 the argument is false. Athletes
  // must be set before Init, since calling an empty std::function throws.
  options->SkeletonOptions = Athletes(match && match->category.id != 0 && !match->IsMaleGame());
  options->DeactivateReferees = true;  // the court has its umpire
  Builder<TrackingPlayersController>::Build(p_trackingId, options);
}

void OrlaxMode3DController::Show(std::int64_t) {
  orlax::PitchManager::Instance()->OnShowMode();
  orlax::UIManager::Instance()->OnShowMode();
  KrondoSynchroController::Instance()->OnShowMode();
}

void OrlaxMode3DController::Hide() {
  orlax::PitchManager::Instance()->OnHideMode();
  orlax::UIManager::Instance()->OnHideMode();
  KrondoSynchroController::Instance()->OnHideMode();
}

std::int64_t OrlaxMode3DController::GetCurrentTimestamp() {
  return KrondoSynchroController::Instance()->GetCurrentTimestamp();
}

void OrlaxMode3DController::OnDestroy() {
  // A second instance that destroyed itself on waking must not clear the place of the first, nor
  // the replay id that the first still uses.
  if (*s_instance != Ref(*this)) return;
  *s_instance = nullptr;
  MatchData::Current().PointsReplayModeId.clear();  // the next match may be live
}

// --- What it needs

void Mode3DPostLoadingMatchController::OnLoadingDone(Callback<LoadingResult> p_callback,
                                                     Callback<> p_callbackNewDataReceived) {
  // Kept as members because the answers come later and in several steps: _callback may hear
  // TooEarly while the tracking is awaited, then UnBlocked once it is built and Success once the
  // clock is ready.
  _callback = std::move(p_callback);
  _callbackNewDataReceived = std::move(p_callbackNewDataReceived);
  _trackingLogId = SequenceLogger::StartSequence("Match loading Mode 3D: init tracking api");
  PlayerIdsManager::Init(RemoteConfig::Current().LifeSaverOptions.otherOptions.mappingTracking);
  const auto options = std::make_shared<TrackingConstructorOptions>();
  options->Callback = {*this, &Mode3DPostLoadingMatchController::OnTrackingApiBuilt};
  options->Awaited = {*this, [this] { _callback(LoadingResult::TooEarly); }};
  Builder<TrackingConstructor>::Build(Instances::Match, options);
}

// New data is reported on failure too, before the result is looked at. Only success goes on to
// build the clock, so OnSynchroDone and its Success can't follow a Fail or NoTracking from here.
void Mode3DPostLoadingMatchController::OnTrackingApiBuilt(bool p_succeeded) {
  _callbackNewDataReceived();
  const auto tracking = Builder<TrackingConstructor>::GetInstance(Instances::Match);
  const std::string url = "Url = " + tracking->GetUrl();
  if (!p_succeeded) {
    SequenceLogger::FailSequence(_trackingLogId, url +
                                                     ".If url is empty, start by checking the value of socketName or "
                                                     "chunkManifestName in lifeSaverOptions");
    // What has no stream by now will never have one.
    const bool isUnrecorded = tracking->GetUrl().empty() && StaticMatchInfosController::IsMatchOver();
    // A finished match with an empty url gives NoTracking. A finished match whose url is known but
    // couldn't be opened gives Fail, and so does an empty url before the end of the match.
    _callback(isUnrecorded ? LoadingResult::NoTracking : LoadingResult::Fail);
    return;
  }
  SequenceLogger::CompleteSequence(_trackingLogId, url);
  // Told before the clock is built, so the loader hears of it ahead of the Success from
  // OnSynchroDone.
  _callback(LoadingResult::UnBlocked);
  _synchroLogId = SequenceLogger::StartSequence("Match loading : init synchro");
  const auto options = std::make_shared<SynchroControllerOptions>();
  options->InstanceId = Instances::Match;
  options->StartTimestamp = tracking->GetStartTimestamp();
  options->StartTimestampSource = tracking->StartTimestampSource();
  options->IsTrackingChunk = RemoteConfig::Current().ModeSettings.modes[Instances::Match].IsTrackingTypeChunk();
  // For a finished match with PlaysFinishedMatch off this is true, and the database is told to
  // stay at the end while the tracking is played. With PlaysFinishedMatch on, or while the match
  // goes on, it is false.
  options->IsDataOfEnd = StaticMatchInfosController::IsMatchOver() && !PlaysFinishedMatch;
  options->Callback = {*this, &Mode3DPostLoadingMatchController::OnSynchroDone};
  // Registered under the base type, which is why ResetBeforeRetry destroys it as a
  // SynchroController.
  Builder<SynchroController>::Build<Mode3DSynchroController>(Instances::Match, options);
}

void Mode3DPostLoadingMatchController::OnSynchroDone() {
  SequenceLogger::CompleteSequence(_synchroLogId);
  _callbackNewDataReceived();
  _callback(LoadingResult::Success);
}

void Mode3DPostLoadingMatchController::ResetBeforeRetry() {
  _callback = {};
  _callbackNewDataReceived = {};
  // Taken down with the clock first and the players before the court, because their roots belong
  // to it.
  Builder<SynchroController>::Destroy(Instances::Match);
  Builder<TrackingConstructor>::Destroy(Instances::Match);
  Builder<TrackingPlayersController>::Destroy(Instances::Match);
  Builder<TrackingPlayersController>::Destroy(Instances::Rally);
  Builder<IPitchController>::Destroy(Instances::Match);
  Builder<TeamSide>::Destroy(Instances::Match);
}

}  // namespace orlax
