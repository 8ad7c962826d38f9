/*
 * Works out what a football match's overlay shows, from who has the ball, the camera angle and the
 * state of the tracking. Events mostly set flags and times, and hand the marker to whoever has the
 * ball; OnLateStep derives the rest anew in each frame. There the goal's status and the team with
 * the ball are settled first, because later steps read both. Links, passes and the distance to the
 * goal add to one list of lines, which is handed over once all three have run.
 */
#include "multisport/football/VisualizationControllerPersistentFootball.h"

#include <algorithm>
#include <set>
#include <utility>

#include "court/angles/MultiAnglesController.h"
#include "engine/core/Log.h"
#include "engine/loop/Clock.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/TeamPlayers.h"
#include "multisport/TipsController.h"
#include "multisport/football/DistanceToGoalPersistent.h"
#include "multisport/football/FootballPlayer.h"
#include "multisport/football/GoalPersistentFootball.h"
#include "multisport/football/PlayerPersistentFootball.h"
#include "multisport/football/PlayerPersistentViewFootball.h"
#include "multisport/football/TacticalSquare.h"
#include "multisport/pitches/FootballPitch.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

using Overlay = VisualizationControllerPersistentFootball;

namespace {

constexpr float s_ring = 1.05f;       // metres from a player to his marker's ring
constexpr double s_untilOrder = 0.8;  // seconds until a team's order shows from above

}  // namespace

void Overlay::Init(const std::string& p_instanceId, const InitInfos& p_infos) {
  const auto& infos = InfosAs<VisualizationsController::PersistentInitInfos>(p_infos);
  VisualizationControllerPersistent::Init(p_instanceId, p_infos);
  _infos = infos.visuInfos;
  if (const auto* football = dynamic_cast<const FootballPersistentInitInfos*>(&infos)) {
    _arrowEnabled = football->arrowEnabled;
  }
  // With a threshold of 0 whoever moves at all counts as fast in MarkFastPlayers. This is only
  // logged, and Init goes on.
  if (_infos.showHighSpeed && _infos.maxSpeedThreshold == 0) Log::Error("maxSpeedThreshold is not set in visusInfos");
  const auto pitch = Builder<IPitchController>::GetInstance(p_instanceId).As<PitchController>();
  const auto pitchData = pitch ? pitch->GetPitchData().As<FootballPitchData>() : nullptr;
  if (!pitchData) throw InvalidOperation("PitchController not found: \"" + p_instanceId + "\" has no football pitch");

  // These are built under the tracking instance's id, not under p_instanceId, and Release has to
  // destroy them under the same one.
  const auto positions = std::make_shared<FootballPositionsOptions>();
  positions->Players = Players();
  Builder<FootballPositions>::Build(Players()->TrackingInstanceId(), positions);
  _PlayerViewPoolController->InitPool(Players());
  _PlayerPersistent->Init(p_instanceId, _PlayerViewPoolController);
  _DistanceToGoalPersistent->Init(*pitchData, pitchData->GetGoalsWidth());
  if (_infos.showGoalPersistent) _GoalPersistentFootball->Init(p_instanceId, _PlayerViewPoolController, infos);
  _GoalPersistentFootball->ScorerChangedEvent.Add(
      *this, [this](const Ref<TrackingPlayer>& p_scorer) { ScorerChangedEvent.Raise(p_scorer); });
  if (const auto tips = TipsController::Instance()) tips->RegisterTipsable(Ref(*this));
  MultiAnglesController::CameraAngleChangedEvent().Add(*this, &Overlay::OnCameraAngleChanged);
  // The event tells of later changes only, so the angle that already holds is taken over here.
  UpdateAngleId(AngleNames::FromNameToId(MultiAnglesController::CurrentAngleName()));
  Players()->TrackingSeekedEvent.Add(*this, &Overlay::OnTrackingStartedSeeking);
  Players()->TrackingFinishedSeekingEvent.Add(*this, &Overlay::OnTrackingFinishedSeeking);
}

void Overlay::Release() {
  VisualizationControllerPersistent::Release();
  if (const auto tips = TipsController::Instance()) tips->UnregisterTipsable(Ref(*this));
  if (Players()) Builder<FootballPositions>::Destroy(Players()->TrackingInstanceId());
  _BallPersistent->Disable();
  _GoalPersistentFootball->Release();
  _PlayerViewPoolController->DestroyPool();
  MultiAnglesController::CameraAngleChangedEvent().Remove(*this, &Overlay::OnCameraAngleChanged);
  SetEnabled(false);
}

void Overlay::ShowTip(float) {
  _PlayerPersistent->FollowTips(true);
}
void Overlay::HideTip(float) {
  _PlayerPersistent->FollowTips(false);
}

void Overlay::OnCameraAngleChanged(const AngleVirtualCamera& p_angle) {
  UpdateAngleId(AngleNames::FromNameToId(p_angle.Name));
}

void Overlay::UpdateAngleId(AngleId p_angle) {
  // With None the last angle stays in _currentAngleId: names and passes go on by it, while the
  // order from above and the third-person links stop through _isAngleLeft. A known angle starts
  // the names' moment and the wait for the first team's order again.
  _isAngleLeft = p_angle == AngleId::None;
  if (_isAngleLeft) return;
  _currentAngleId = p_angle;
  _namesSince = Time::Now();
  _firstTeamFrom = _namesSince + s_untilOrder;
}

void Overlay::OnBallControllerFound(TrackingBall& p_ball) {
  _BallPersistent->UpdateBall(p_ball);
}

void Overlay::UpdatePersistentVisualization() {
  const bool isHeld = PlayerOwningBall() && IsPlayingPeriod();
  if (isHeld && _isSeeking) return;  // his marker goes over when the seek ends
  _PlayerPersistent->ChangePlayerOwningBall(isHeld && _infos.showPlayerOwningBall ? PlayerOwningBall() : nullptr);
  if (isHeld) {
    // Passes have to begin in the broadcast angle. While the ball is held the flag is only ever
    // switched on, so that a change of angle doesn't end them.
    _arePassesShown |= _currentAngleId == AngleId::Broadcast;
    // Somebody has the ball, so the first team needs no further wait before its order shows.
    _firstTeamFrom = Time::Now();
  } else {
    _arePassesShown = false;
  }
}

void Overlay::Hide() {
  _arePassesShown = false;
  VisualizationControllerPersistent::Hide();
}

void Overlay::OnTrackingFinishedSeeking() {
  // The flag has to fall first, or the update below would return early when somebody has the ball.
  // In that case the update also brings _firstTeamFrom forward to now; the wait set here lasts
  // only when nobody has it.
  _isSeeking = false;
  _firstTeamFrom = Time::Now() + s_untilOrder;
  UpdatePersistentVisualization();
}

// --- Each frame

void Overlay::OnLateStep() {
  const OnPitch players = FootballPlayer::All(*Players());
  // The goal is updated before the others, as its status decides whether pressing players are
  // marked, and LinkPlayers asks it for the beaten team.
  _GoalPersistentFootball->Update(_currentAngleId == AngleId::Broadcast);
  PersistentStatus = _GoalPersistentFootball->IsRunning() ? PersistentStatusType::Goal : PersistentStatusType::Classic;
  FollowTeamWithBall(players);

  std::vector<PitchLines::Line> lines;
  LinkPlayers(players, lines);
  AddPasses(players, lines);
  ShowDistance(lines);
  _Lines->Show(std::move(lines));

  ShowTacticalArea(players);
  MarkFastPlayers();
  MarkPressingPlayers(players);
  ShowNames();
  _PlayerPersistent->UpdatePlayersPersitentUI(PersistentStatus);
}

Vector2 Overlay::PlaceOf(const TrackingPlayer& p_player) const {
  // Places are in the local space of _Lines, the same that its lines are drawn in. The third
  // coordinate is dropped, so distances between places are measured flat.
  const Vector3 place = _Lines->Object().ToLocal(p_player.Object().Position());
  return {place.x, place.y};
}

bool Overlay::IsBallPlayed() const {
  // AddPasses, ShowDistance and MarkPressingPlayers use the holder or the ball without a check of
  // their own, so they rely on the null checks here.
  return PlayerOwningBall() && PlayerOwningBall()->IsOnPitch() && Ball() && Ball()->IsOnPitch() &&
         Ball()->BallAlive() && !_isSeeking && IsPlayingPeriod();
}

/// From above one team's order is shown.
bool Overlay::IsOrderShown() const {
  return _currentAngleId == AngleId::Tactical && !_isAngleLeft && !_isSeeking;
}

/// It changes when the other team has had the ball for a second.
void Overlay::FollowTeamWithBall(const OnPitch& p_players) {
  constexpr double untilChange = 1;
  const auto holder = std::ranges::find(p_players, PlayerOwningBall(), &FootballPlayer::tracked);
  // A holder who isn't found, or none at all, leaves the last team in place. Until somebody has
  // had the ball the home team stands in.
  if (holder != p_players.end()) _lastTeamWithBall = holder->lineup->teamId;
  if (_lastTeamWithBall.empty()) _lastTeamWithBall = TwoTeamsStaticMatchInfosController::Current().HomeTeamId();

  if (!IsOrderShown()) {
    // Forgetting the team makes the next one count as the first, which waits for _firstTeamFrom
    // instead of a whole second.
    _currentTeamLinked.clear();
    _otherTeamHasBall.reset();
    return;
  }
  if (_lastTeamWithBall == _currentTeamLinked) {
    _otherTeamHasBall.reset();
    return;
  }
  const double now = Time::Now();
  if (!_otherTeamHasBall) _otherTeamHasBall = now;
  const bool isFirst = _currentTeamLinked.empty();
  // Say the other team wins the ball at 10.0. If the linked team has it back at 10.6, the branch
  // above drops the time and nothing changes. If not, the team changes at 11.0, the square opens
  // anew at once, and the links follow at 11.8.
  if (now < (isFirst ? _firstTeamFrom : *_otherTeamHasBall + untilChange)) return;
  _currentTeamLinked = _lastTeamWithBall;
  _linksFrom = now + s_untilOrder;
  if (!isFirst) _TacticalSquare->SwitchTeam();
}

/// Joins those of a team who play in one line.
void Overlay::LinkPlayers(const OnPitch& p_players, std::vector<PitchLines::Line>& p_lines) {
  // A set, because the beaten team's defence may already be in it through the selected player or
  // the order from above, and would then be drawn and marked twice.
  std::set<std::pair<std::string, int>> linked;  // teams and positions
  if (_infos.showPlayerLinkage && !_isSeeking) {
    const auto& selected = _PlayerPersistent->GetCurrentSelectedPlayer();
    const auto player = std::ranges::find(p_players, selected, &FootballPlayer::tracked);
    if (_currentAngleId == AngleId::ThirdPerson && !_isAngleLeft && player != p_players.end()) {
      linked.emplace(player->lineup->teamId, player->position);
    }
    if (!_currentTeamLinked.empty() && Time::Now() >= _linksFrom) {
      for (const int position : {Defender, Midfielder, Attacker}) linked.emplace(_currentTeamLinked, position);
    }
    const std::string& beaten = _GoalPersistentFootball->BeatenTeamId();
    if (!beaten.empty()) linked.emplace(beaten, Defender);
  }

  std::vector<Ref<TrackingPlayer>> marked;
  for (const auto& [team, position] : linked) {
    std::vector<Vector2> chain;
    for (const FootballPlayer& player : p_players) {
      if (!player.PlaysFor(team) || player.position != position) continue;
      chain.push_back(PlaceOf(*player.tracked));
      marked.push_back(player.tracked);
    }
    // Sorted by y, each player is joined to the next one: four defenders get three lines. One
    // alone gets no line but is still marked.
    std::ranges::sort(chain, {}, &Vector2::y);
    const float width = _currentAngleId == AngleId::Tactical ? 0.5f : 0.3f;
    for (std::size_t i = 1; i < chain.size(); ++i) {
      p_lines.push_back({.from = chain[i - 1],
                         .to = chain[i],
                         .width = width,
                         .color = TeamPlayers::ShirtColor(team),
                         .startGap = s_ring,
                         .endGap = s_ring});
    }
  }
  // An empty list is passed on too, as during a seek, so that the marks of earlier frames don't
  // stay.
  _PlayerPersistent->ChangePlayersLinked(marked);
}

void Overlay::AddPasses(const OnPitch& p_players, std::vector<PitchLines::Line>& p_lines) const {
  if (!_infos.showPasses || !_arePassesShown || !IsBallPlayed()) return;
  const Vector2 holder = PlaceOf(*PlayerOwningBall());
  for (const FootballPlayer& player : p_players) {
    // FollowTeamWithBall has already run in this frame, so this is the holder's own team whenever
    // he is among p_players.
    if (!player.PlaysFor(_lastTeamWithBall) || player.tracked == PlayerOwningBall()) continue;
    const Vector2 place = PlaceOf(*player.tracked);
    if ((place - holder).Length() >= PASSES_DISTANCE) continue;
    p_lines.push_back(
        {.from = holder, .to = place, .width = 0.22f, .startGap = s_ring, .endGap = 1.1f, .isPass = true});
  }
}

void Overlay::ShowDistance(std::vector<PitchLines::Line>& p_lines) {
  constexpr float closeToGoal = 11;  // metres: there a player who is followed has the goal before him
  const bool attacksOnLeft = IsPlayerOwningBallAttackingOnLeftSide();
  const auto& goal = _DistanceToGoalPersistent->Goal(attacksOnLeft);
  const auto& selected = _PlayerPersistent->GetCurrentSelectedPlayer();
  const bool followsPlayer = _currentAngleId == AngleId::ThirdPerson || _currentAngleId == AngleId::FirstPerson;
  // This uses selected and goal unchecked, so isTooClose has to test both before calling it.
  // Height is left out: a player 6 m away in one direction and 8 m in the other is 10 m from the
  // goal, which is too close.
  const auto isClose = [&] {
    Vector3 way = goal->Position() - selected->Object().Position();
    way.y = 0;
    return way.Length() < closeToGoal;
  };
  const bool isTooClose = followsPlayer && selected && goal && isClose();
  std::optional<Vector3> ball;
  // Otherwise ball stays empty, and Update is still called so that it learns there is no distance
  // to show.
  if (_infos.showDistanceToGoal && IsBallPlayed()) ball = Ball()->Object().Position();
  _DistanceToGoalPersistent->Update(ball, attacksOnLeft, !isTooClose, p_lines);
}

void Overlay::ShowTacticalArea(const OnPitch& p_players) {
  _TacticalSquare->ShowTacticalArea(_infos.showTacticalSquare && IsOrderShown());
  // Before the first team is settled, the square already measures the one that last had the ball.
  const std::string& team = _currentTeamLinked.empty() ? _lastTeamWithBall : _currentTeamLinked;
  std::vector<Vector2> places;
  for (const FootballPlayer& player : p_players) {
    // A goalkeeper would stretch the area back towards his goal.
    if (player.PlaysFor(team) && player.position != Goalkeeper) places.push_back(PlaceOf(*player.tracked));
  }
  _TacticalSquare->SetPlayersForArea(places, TeamPlayers::ShirtColor(team));
}

/// Also those whom the lineups don't know.
void Overlay::MarkFastPlayers() {
  std::vector<Ref<TrackingPlayer>> fast;
  for (const auto& player : Players()->PlayersOnPitch) {
    if (player->GetEntityType() == EntityType::Referee) continue;
    // The factor turns metres per second into kilometres per hour: 8.5 becomes 30.6, which is fast
    // for a threshold of 30.
    if (player->PlayerSpeed() * 3.6f > _infos.maxSpeedThreshold) fast.push_back(player);
  }
  if (!_infos.showHighSpeed || !IsPlayingPeriod() || _isSeeking) fast.clear();
  _PlayerPersistent->ChangePlayersHighSpeed(fast);
}

/// Opponents who leave no room to whoever has the ball.
void Overlay::MarkPressingPlayers(const OnPitch& p_players) {
  constexpr float close = 3, letsGo = 1;  // metres, and how many more until he is let go again
  std::vector<Ref<TrackingPlayer>> pressing;
  const bool isPlayed = IsBallPlayed() && PersistentStatus == PersistentStatusType::Classic;
  const Vector2 holder = isPlayed ? PlaceOf(*PlayerOwningBall()) : Vector2();
  for (const FootballPlayer& player : p_players) {
    if (!_infos.showPlayerOwningBall || !isPlayed || player.PlaysFor(_lastTeamWithBall)) continue;
    const bool wasPressing = std::ranges::find(_pressingPlayers, player.tracked) != _pressingPlayers.end();
    const float distance = (PlaceOf(*player.tracked) - holder).Length();
    // Two limits keep a marker from flickering at the edge. At 3.5 m an opponent who was pressing
    // stays marked until he is 4 m away, but one who wasn't has to come closer than 3 m first.
    if (distance < close + (wasPressing ? letsGo : 0)) pressing.push_back(player.tracked);
  }
  // This list is the next frame's memory. It empties when the ball isn't played or a goal is being
  // told, and then the closer limit holds for everybody again.
  _pressingPlayers = std::move(pressing);
  _PlayerPersistent->SetPressuringPlayers(_pressingPlayers);
}

/// Close to a player the names stand in the way: there they only come for a moment.
void Overlay::ShowNames() {
  constexpr double moment = 3;
  const auto& selected = _PlayerPersistent->GetCurrentSelectedPlayer();
  // A newly selected player starts the moment again, just as a new angle does in UpdateAngleId.
  if (std::exchange(_namedPlayer, selected) != selected) _namesSince = Time::Now();
  FootballAdditionalInfos infos;
  infos.ArrowEnabled = _arrowEnabled;
  // In first person names never show, and in third person only for the moment: after a selection
  // at 20.0 they are gone from 23.0. Other angles keep them.
  infos.ShowNameInPlayerSelectedState = _currentAngleId != AngleId::FirstPerson &&
                                        (_currentAngleId != AngleId::ThirdPerson || Time::Now() - _namesSince < moment);
  const bool areShown = infos.ShowNameInPlayerSelectedState;
  // The optional is empty at first, so the first frame passes the infos on whatever they say, the
  // arrow setting included. After that only a change does.
  if (std::exchange(_areNamesShown, areShown) != areShown) _PlayerPersistent->ChangeInfos(infos);
}

}  // namespace orlax
