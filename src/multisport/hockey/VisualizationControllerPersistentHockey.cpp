/*
 * Runs the ice-hockey overlay from three sources: match events, tracking seeks and the camera's
 * angle. The events follower reports each playable event as shown, appended or stopped, and the
 * handlers pass it on to the goal, the face-off and the puck's shot trail. A seek or a hide goes
 * through HideAll, which ends whatever is under way. Init makes the subscriptions that Release
 * takes back, while the one to the camera's angle lasts from Show to Hide.
 */
#include "multisport/hockey/VisualizationControllerPersistentHockey.h"

#include <utility>

#include "court/angles/MultiAnglesController.h"
#include "engine/core/Log.h"
#include "engine/loop/Waits.h"
#include "engine/render/LineRenderer.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/breaks/BreakAnimations.h"
#include "multisport/hockey/FaceOffPersistentHockey.h"
#include "multisport/hockey/GoalPersistentHockey.h"
#include "multisport/hockey/IceTiltPersistentHockey.h"
#include "multisport/hockey/PlayerPersistentHockey.h"
#include "multisport/pitches/HockeyPitch.h"
#include "tracked_players/DatabaseSynchroManager.h"
#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayersController.h"
#include "ui_kit/in_scene/LocalSpaceTrail.h"

namespace orlax {

using Overlay = VisualizationControllerPersistentHockey;

namespace {

enum EventType { Shot = 4, Goal = 5, Drop = 10, FaceOff = 11 };

// Used twice, and both must agree: the follower's offsets are shifted by it, and the trail's
// routine waits until this long before the shot.
constexpr std::int64_t s_beforeShot = 1000;  // milliseconds from the trail's beginning to the shot

}  // namespace

// --- The puck

bool BallPersistentHockey::IsBallAlive() const {
  return Ball() && Ball()->IsOnPitch();
}

void BallPersistentHockey::ActivateTrailShot() {
  // Points left from an earlier shot are dropped first, or the new trail would begin with them.
  ClearTrailShot();
  _TrailShotRoot->Object().SetActive(true);
}
void BallPersistentHockey::DeactivateTrailShot() {
  _TrailShotRoot->Object().SetActive(false);
}
void BallPersistentHockey::ClearTrailShot() {
  _TrailShotRoot->Clear();
}

void BallPersistentHockey::OnLateStep() {
  BallPersistent::OnLateStep();
  // The shot trail sits on an object of its own, so it has to be carried along with the puck here,
  // also while it is inactive. It then starts at the puck's place.
  if (Ball()) _TrailShotRoot->Object().SetPosition(Ball()->Object().Position());
}

// --- What it listens to

void Overlay::Init(const std::string& p_instanceId, const InitInfos& p_infos) {
  const auto* infos = dynamic_cast<const HockeyPersistentInitInfos*>(&p_infos);
  // Returns before anything is subscribed. `_hockeyPitchController` stays empty then, by which
  // Release knows that there is nothing of its own to undo.
  if (!infos) return Log::Error("HockeyPersistentInitInfos is null");
  const auto pitch = Builder<IPitchController>::GetInstance(p_instanceId).As<HockeyPitchController>();
  if (!pitch) throw InvalidOperation("\"" + p_instanceId + "\" has no ice-hockey rink");
  VisualizationControllerPersistent::Init(p_instanceId, p_infos);
  PersistentStatus = PersistentStatusType::Classic;
  _synchroController = infos->synchroController;
  _showPlayerOwningBall = infos->visuInfos.showPlayerOwningBall;
  _hockeyPitchController = pitch;
  pitch->GoalAnimCompleted.Add(*_BallPersistent, &BallPersistentHockey::DeactivateTrailShot);
  pitch->BorderAnimCompleted.Add(*this, &Overlay::OnBorderAnimCompleted);

  _PlayerViewPoolController->InitPool(Players());
  _PlayerPersistent->Init(p_instanceId, _PlayerViewPoolController);
  _GoalPersistentHockey->Init(p_instanceId, _PlayerViewPoolController, *pitch);
  // Passed on as the overlay's own event, so that the break animations, where there are some, hear
  // of the scorer through the line below.
  _GoalPersistentHockey->ScorerChanged.Add(
      *this, [this](const Ref<TrackingPlayer>& p_scorer) { ScorerChangedEvent.Raise(p_scorer); });
  if (_BreakAnimations) ScorerChangedEvent.Add(*_BreakAnimations, &BreakAnimations::OnScorerChanged);
  // A rink without a known size gives a zero vector to the ice tilt and the face-off.
  const Vector2 size = pitch->GetFieldSizeScaled().value_or(Vector2());
  _IceTiltPersistentHockey->Init(*Players(), size);
  _FaceOffPersistentHockey->Init(size);
  Players()->TrackingSeekedEvent.Add(*this, &Overlay::HideAll);
  Players()->TrackingFinishedSeekingEvent.Add(*this, &Overlay::OnFinishedSeeking);
  Players()->TrackingFrameReceivedEvent.Add(*this, &Overlay::OnFrameAfterSeek);
  FollowEvents(*infos);
}

void Overlay::FollowEvents(const HockeyPersistentInitInfos& p_infos) {
  EventsFollowerController::InitInfos events;
  events.matchEventRecepetionMethod = EFHandlerType::TimestampedDataRetriever;
  events.readEvent = &ReadMatchEvent<match::HockeyMatchEvent>;
  events.eventFilter = [this](const match::TimestampedMatchEvent& p_event) { return IsEventPlayable(p_event); };
  events.synchroController = p_infos.synchroController;
  events.getFollowingTimestamp = p_infos.getSynchroTimestamp;
  // With an offset of 5000 before and 10'000 after, the follower gets 4000 and 9000.
  events.offsetBefore = p_infos.offsetShowEventInMilliseconds - s_beforeShot;
  events.offsetAfter = p_infos.offsetHideEventInMilliseconds - s_beforeShot;
  events.matchEventShow = {*this, &Overlay::OnMatchEventShow};
  events.onMatchEvent = {*this, &Overlay::OnMatchEventAppend};
  events.matchEventHided = {*this, &Overlay::OnMatchEventStopped};
  _matchEventsFollowerController.Init(std::move(events));
}

bool Overlay::IsEventPlayable(const match::TimestampedMatchEvent& p_event) const {
  const int type = p_event.type.id;
  // The filter has a side effect: the first drop among the events tells the face-off that this
  // match reports drops, even before one is shown.
  if (type == Drop) _FaceOffPersistentHockey->WaitForDrops();
  // A shot that doesn't say whether it was on goal counts as one that wasn't, and is left out.
  return type == Goal || type == Drop || type == FaceOff || (type == Shot && p_event.shotOnGoal.value_or(false));
}

void Overlay::Release() {
  VisualizationControllerPersistent::Release();
  if (!_hockeyPitchController) return;
  // Has to come before OnDestroy, as HideAll switches the follower off and on again. It also
  // cancels a shot's routine that may still be waiting.
  HideAll();
  _matchEventsFollowerController.OnDestroy();
  MultiAnglesController::CameraAngleChangedEvent().Remove(*this, &Overlay::OnCameraAngleChanged);
  _hockeyPitchController->GoalAnimCompleted.Remove(*_BallPersistent, &BallPersistentHockey::DeactivateTrailShot);
  _hockeyPitchController->BorderAnimCompleted.Remove(*this, &Overlay::OnBorderAnimCompleted);
  if (Players()) {
    Players()->TrackingSeekedEvent.Remove(*this, &Overlay::HideAll);
    Players()->TrackingFinishedSeekingEvent.Remove(*this, &Overlay::OnFinishedSeeking);
    Players()->TrackingFrameReceivedEvent.Remove(*this, &Overlay::OnFrameAfterSeek);
  }
  _PlayerPersistent->Release();
  _IceTiltPersistentHockey->Release();
  _PlayerViewPoolController->DestroyPool();
}

void Overlay::Show() {
  auto& angleChanged = MultiAnglesController::CameraAngleChangedEvent();
  // Removed before it is added, so that a second Show without a Hide doesn't leave two
  // subscriptions.
  angleChanged.Remove(*this, &Overlay::OnCameraAngleChanged);
  angleChanged.Add(*this, &Overlay::OnCameraAngleChanged);
  // The event tells of changes alone, so the angle that is already set has to be read once here.
  UpdateAngleId(AngleNames::FromNameToId(MultiAnglesController::CurrentAngleName()));
  VisualizationControllerPersistent::Show();
}

void Overlay::Hide() {
  MultiAnglesController::CameraAngleChangedEvent().Remove(*this, &Overlay::OnCameraAngleChanged);
  HideAll();
  VisualizationControllerPersistent::Hide();
}

void Overlay::OnLateStep() {
  _GoalPersistentHockey->Update();
  _PlayerPersistent->UpdatePlayersPersitentUI(PersistentStatus);
}

void Overlay::HideVisusWhenNotClockRunning(bool p_isClockRunning) {
  // The optional is empty at first and equals neither true nor false, so the first call goes
  // through whatever it says.
  if (_isClockRunning == p_isClockRunning) return;
  _isClockRunning = p_isClockRunning;
  // With the puck's owner switched off, the players' part is told that the clock stands still, and
  // so ignores the frames' holder.
  _PlayerPersistent->SetClockRunning(p_isClockRunning && _showPlayerOwningBall);
}

void Overlay::UpdatePersistentVisualization() {
  // This can only stop the clock; during a playing period it leaves the state as it is.
  if (!IsPlayingPeriod()) HideVisusWhenNotClockRunning(false);
}

void Overlay::OnCameraAngleChanged(const AngleVirtualCamera& p_angle) {
  UpdateAngleId(AngleNames::FromNameToId(p_angle.Name));
}

void Overlay::UpdateAngleId(AngleId p_angle) {
  _currentAngleId = p_angle;
  _PlayerPersistent->ToggleFirstPerson(p_angle == AngleId::FirstPerson);
  _IceTiltPersistentHockey->SetShown(p_angle == AngleId::Tactical);
}

// --- What happens in the match

void Overlay::OnMatchEventShow(const match::MatchEvent& p_event) {
  // The cast relies on FollowEvents, which has the follower read each event as a HockeyMatchEvent.
  const auto& event = static_cast<const match::HockeyMatchEvent&>(p_event);
  if (event.type.id != Shot && event.type.id != Goal) return;
  // A new shot replaces the one still waiting, even if its own speed is 0 and it gets no trail.
  _shotTrailRoutine.Cancel();
  if (event.shot.speed > 0) _shotTrailRoutine = ActivateTrailShotBefore(event.GetTimestamp().ToMilliseconds());
  const bool isCloseToPlayer = _currentAngleId == AngleId::ThirdPerson || _currentAngleId == AngleId::FirstPerson;
  if (event.type.id == Goal) _GoalPersistentHockey->ShowScorerPending(event, !isCloseToPlayer);
}

void Overlay::OnMatchEventAppend(const match::MatchEvent& p_event) {
  const auto& event = static_cast<const match::HockeyMatchEvent&>(p_event);
  if (event.type.id == Shot) _GoalPersistentHockey->ShowShotSpeed(event);
  if (event.type.id == Goal) _GoalPersistentHockey->ShowGoal(event);
  if (event.type.id == Drop) _FaceOffPersistentHockey->Hide();
  if (event.type.id == FaceOff) _FaceOffPersistentHockey->Show(event.coordinates, Players());
}

void Overlay::OnMatchEventStopped(const match::MatchEvent& p_event) {
  if (p_event.type.id == Drop) _FaceOffPersistentHockey->Hide();
  if (p_event.type.id == Goal && _GoalPersistentHockey->HideScorerPending()) EndShot();  // it was withdrawn
}

// Waits for the moment when the trail should begin, then switches it on. The event's time is first
// brought to the match's clock if there is a database to do so; otherwise it is taken as it is. A
// shot at 60'000 starts its trail at 59'000, or at once if that has passed. Cancelling
// `_shotTrailRoutine` is what stops the wait.
Task<> Overlay::ActivateTrailShotBefore(std::int64_t p_shotTimestamp) {
  const auto& database = _synchroController->Database();
  const std::int64_t shot =
      database ? database->FromTimestampedDataTimestampToMatchTimestamp(p_shotTimestamp) : p_shotTimestamp;
  co_await Until([&] { return SynchroTimestamp() >= shot - s_beforeShot; });
  _BallPersistent->ActivateTrailShot();
}

void Overlay::EndShot() {
  _shotTrailRoutine.Cancel();
  _BallPersistent->DeactivateTrailShot();
}

void Overlay::OnBorderAnimCompleted() {
  _BallPersistent->DeactivateTrailShot();  // the next shot may be near, and has one of its own
  _hockeyPitchController->HideBorderAnim();
}

// --- Seeks

void Overlay::OnFrameAfterSeek(const TrackingFrame&) {
  // The exchange lowers the flag as it reads it, so one frame clears the trail and the following
  // ones leave it alone. Both the start and the end of a seek raise it, as the puck may jump after
  // either.
  if (std::exchange(_clearTrailOnNextFrame, false)) _BallPersistent->ClearTrailShot();
}

void Overlay::HideAll() {
  // Cancels the waiting routine too; otherwise a shot from before the seek could still light its
  // trail afterwards.
  EndShot();
  _FaceOffPersistentHockey->HideAtOnce();
  _GoalPersistentHockey->HideGoal();
  _clearTrailOnNextFrame = true;
  _matchEventsFollowerController.Disable();
  _matchEventsFollowerController.Enable();
  _PlayerPersistent->ChangePlayerOwningBall({});
}

}  // namespace orlax
