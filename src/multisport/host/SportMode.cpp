/*
 * Builds a match's scene for one sport, shows and hides it, and reads from each tracking frame the
 * clock and who has the ball. Init makes camera, pitch, players and visualizations, in this order,
 * under the shared match instance, where the parts find each other. OnFrame then tells the
 * visualizations of each new holder and works out which team has possession. At the end stands the
 * loading step, which starts the match infos once the streams are ready.
 */
#include "multisport/host/SportMode.h"

#include <cstdlib>

#include "app_shell/config/OrlaxConfigManager.h"
#include "app_shell/config/RemoteConfig.h"
#include "court/CameraController.h"
#include "court/PitchController.h"
#include "match_data/receivers/MatchInfosController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TeamSide.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/TeamPlayers.h"
#include "multisport/Visualization.h"
#include "multisport/breaks/BreakAnimations.h"
#include "multisport/hockey/VisualizationControllerPersistentHockey.h"
#include "multisport/pitches/FootballPitch.h"
#include "multisport/pitches/HockeyPitch.h"
#include "tennis_experience/OrlaxMode3DController.h"
#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

namespace {

/// Of both teams, on the pitch at a time.
int PlayersOf(Sport p_sport) {
  switch (p_sport) {
    case Sport::Football:
    case Sport::USFootball:
      return 22;
    case Sport::Basketball:
      return 10;
    case Sport::Hockey:
      return 12;
    case Sport::Tennis:
      break;
  }
  // Tennis comes here, with one player on each side.
  return 2;
}

/// All breaks have a screen.
std::shared_ptr<BreakAnimationsInitInfos> BreakInfos(Sport p_sport) {
  using Period = match::MatchInfosModel;
  const auto infos = std::make_shared<BreakAnimationsInitInfos>();
  infos->instanceId = Instances::Match;
  infos->players = PlayersOf(p_sport);
  infos->animatedPeriodId = {Period::PERIOD_ID_HALF_TIME,          Period::PERIOD_ID_BEFORE_OVERTIME,
                             Period::PERIOD_ID_HALF_TIME_OVERTIME, Period::PERIOD_ID_BEFORE_PENALTY_SHOOTOUT,
                             Period::PERIOD_ID_FULL_TIME,          Period::PERIOD_ID_PRE_GAME,
                             Period::PERIOD_ID_OTHER_BREAK};
  infos->synchroController = Builder<SynchroController>::GetInstance(Instances::Match);
  infos->pitchController = Builder<IPitchController>::GetInstance<PitchController>(Instances::Match);
  // Looks the controller up at each call, so the time comes from whichever one is registered then.
  infos->synchroTimestamp = [] {
    return Builder<SynchroController>::GetInstance(Instances::Match)->GetMainTimestamp();
  };
  return infos;
}

}  // namespace

// --- What stands on the pitch

void SportMode::Init() {
  const auto camera = std::make_shared<CameraTypeOptions>();
  camera->CameraTemplates = OrlaxConfigManager::CameraTemplates();
  Builder<CameraController>::Build(Instances::Match, camera);
  // The pitch comes before the players, who hang on its tracking root, and both before the
  // visualizations, which look them up in their Init.
  BuildPitch();
  Builder<TeamSide>::Build(Instances::Match);
  BuildPlayers();
  BuildPersistentVisualizations();
  // Learnt anew after each Init: until a frame names a holder, he is worked out from the
  // distances.
  _isHolderTold = false;
  _holder.clear();  // after a retry nobody has heard of him
  _possession = TeamPossession::None;
  Ready.Raise();
}

void SportMode::BuildPitch() {
  const auto options = std::make_shared<PitchOptions>();
  // The size the tracking reports wins; FieldSize stands in when it has none.
  options->PitchSize = TrackingApiManager::Instance()->GetPitchSize(Instances::Match).value_or(FieldSize);
  options->Sport = Sport;
  options->Templates = OrlaxConfigManager::PitchTemplates();
  options->Root = Object();
  // All three are registered as IPitchController, but the type matters: the hockey overlay asks
  // for a HockeyPitchController and throws if it finds another.
  if (Sport == Sport::Football) {
    Builder<IPitchController>::Build<FootballPitchController>(Instances::Match, options);
  } else if (Sport == Sport::Hockey) {
    Builder<IPitchController>::Build<HockeyPitchController>(Instances::Match, options);
  } else {
    Builder<IPitchController>::Build<PitchController>(Instances::Match, options);
  }
}

void SportMode::BuildPlayers() {
  const TrackingOptions& remote = RemoteConfig::Current().LifeSaverOptions.trackingOptions;
  const auto options = std::make_shared<TrackingPlayersOptions>();
  options->TrackingInstanceId = options->PitchInstanceId = Instances::Match;
  options->Root = Builder<IPitchController>::GetInstance(Instances::Match)->TrackingRoot();
  options->TrackingTemplates = OrlaxConfigManager::TrackingTemplates();
  options->PlayerTemplateId = remote.playerPrefabId;
  // Without an id from the remote config, the sport's name serves as the ball's template id.
  options->BallTemplateId = remote.ballPrefabId.empty() ? NameOf(Sport) : remote.ballPrefabId;
  options->GenericOptions = {.LerpBall = remote.lerpBall,
                             .OnlyOnePacketPerFrame = remote.onlyOnePacketPerFrame,
                             .ActivateSpinningBall = false,
                             .SpinningBallOptions = {}};
  options->SkeletonOptions = Athletes();
  _players = Builder<TrackingPlayersController>::Build(Instances::Match, options);
  _players->TrackingFrameReceivedEvent.Add(*this, &SportMode::OnFrame);
}

void SportMode::BuildPersistentVisualizations() {
  const auto all =
      Builder<VisualizationsController>::Build(Instances::Match, std::make_shared<VisualizationsOptions>());
  const auto pitch = Builder<IPitchController>::GetInstance<PitchController>(Instances::Match);
  for (const auto& entry : Visualizations->PersistentVisuTemplates) {
    auto& made = entry.VisuTemplate.Make(pitch->VisualizationsRoot().Get());
    // Throws std::bad_cast if a template makes something other than a persistent visualization.
    auto& visualization = dynamic_cast<VisualizationControllerPersistent&>(made);
    all->Add(entry.VisuId, visualization);

    // Lives for one turn of the loop, so a visualization has to copy in Init whatever it needs
    // later.
    HockeyPersistentInitInfos infos;  // has all that any sport asks for
    infos.offsetShowEventInMilliseconds = 5000;
    infos.offsetHideEventInMilliseconds = 10'000;
    infos.id = entry.VisuId;
    infos.getSynchroTimestamp = [] {
      return Builder<SynchroController>::GetInstance(Instances::Match)->GetMainTimestamp();
    };
    infos.synchroController = Builder<SynchroController>::GetInstance(Instances::Match);
    infos.offsetBeforeGoal = 5000;
    infos.offsetAfterGoal = 10'000;
    infos.stingerEnable = true;
    infos.breakAnimationsInfos = BreakInfos(Sport);
    auto& shown = infos.visuInfos;
    shown.showPasses = shown.showPlayerOwningBall = shown.showDistanceToGoal = shown.showHighSpeed = true;
    shown.showGoalPersistent = shown.showTacticalSquare = shown.showPlayerLinkage = true;
    shown.maxSpeedThreshold = 25;
    visualization.Init(Instances::Match, infos);
    // This list is what ShowMatch and OnFrame go through, so a visualization enters it when its
    // Init is done.
    _persistent.emplace_back(visualization);
  }
}

// --- The match goes on

void SportMode::Show(std::int64_t) {
  Builder<IPitchController>::GetInstance<PitchController>(Instances::Match)->SetActive(true);
  Builder<CameraController>::GetInstance(Instances::Match)->ActivateCamera();
  // If statistics were open when the mode was hidden, they still are: pitch and camera come back,
  // but players and overlays stay away until ShowStatistics(false).
  ShowMatch(!_areStatisticsShown, true);
}

void SportMode::Hide() {
  // Takes things away in the reverse order of Show, and leaves `_areStatisticsShown` as it was.
  ShowMatch(false, false);
  Builder<CameraController>::GetInstance(Instances::Match)->DeactivateCamera();
  Builder<IPitchController>::GetInstance<PitchController>(Instances::Match)->SetActive(false);
}

void SportMode::ShowStatistics(bool p_areShown) {
  _areStatisticsShown = p_areShown;
  ShowMatch(!p_areShown, false);
}

void SportMode::ShowMatch(bool p_isShown, bool p_withAnim) {
  _players->Enable(p_isShown, p_withAnim);
  for (const auto& visualization : _persistent) {
    if (p_isShown) {
      visualization->Show();
    } else {
      visualization->Hide();
    }
  }
}

std::int64_t SportMode::GetCurrentTimestamp() {
  const auto synchro = Builder<SynchroController>::GetInstance(Instances::Match);
  // Gives 0 as long as there is no synchro controller.
  return synchro ? synchro->GetMainTimestamp() : 0;
}

/// Who is next to the ball, or was so a moment ago. Cameras lose it in hands.
std::string SportMode::WhoIsAtTheBall(std::int64_t p_time) {
  constexpr std::int64_t longestPass = 4000;  // milliseconds; then it has gone astray, or lies there
  const auto ball = _players->TryGetCurrentBall();
  // A ball off the pitch that is still about leaves the last holder in place; with no ball, or one
  // that is gone, nobody has it.
  if (!ball || !ball->IsOnPitch()) return ball && ball->IsAbout() ? _holder : std::string();
  float nearest = 1.5f;  // metres; a stick is that long
  // The last holder keeps the ball for just under four seconds after he was last near it. If that
  // was at 10'000, he still has it at 13'999 and nobody does at 14'000. The absolute value makes a
  // jump back in time count in the same way.
  std::string holder = std::abs(p_time - _atTheBallAt) < longestPass ? _holder : std::string();
  for (const auto& player : _players->PlayersOnPitch) {
    if (player->GetEntityType() == EntityType::Referee) continue;
    Vector3 way = ball->Object().Position() - player->Object().Position();
    // Height is left out, so a ball above a player's head is as near as one at his feet.
    way.y = 0;
    // The limit shrinks with each find, so the nearest wins. With players at 1.2 and 0.8 metres,
    // the first is taken and then gives way to the second; one at exactly 1.5 isn't near enough.
    // At equal distances the earlier in the list keeps it.
    if (way.Length() >= nearest) continue;
    nearest = way.Length();
    holder = player->PlayerId();
    _atTheBallAt = p_time;
  }
  return holder;
}

/// What stands in the frames and concerns everybody: the match's clock, and who has the ball.
void SportMode::OnFrame(const TrackingFrame& p_frame) {
  auto& clock = TwoTeamsMatchInfosController::Current().FormattedTime;
  // A frame without the clock empties the text. It is set only when it differs, not with every
  // frame.
  std::string time = p_frame.GetStructMetadata<std::string>("matchClock").value_or("");
  if (clock.Value() != time) clock.SetValue(std::move(time));

  const auto told = p_frame.GetStructMetadata<std::string>("ballHolder");
  // Once a frame has named a holder, this stays true until the next Init. From then on a frame
  // without the entry means that nobody has the ball, and distances are no longer asked.
  _isHolderTold |= told.has_value();  // some services never do
  const std::string holder = _isHolderTold ? told.value_or("") : WhoIsAtTheBall(p_frame.time);
  // A holder who isn't among the players yet isn't stored either, so the next frame that names him
  // tries again.
  if (holder == _holder || (!holder.empty() && !_players->TryGetPlayer(holder))) return;  // he comes with this frame
  _holder = holder;
  for (const auto& visualization : _persistent) visualization->ChangePlayerOwningBall(holder);

  const auto player = _players->TryGetPlayer(holder);
  const auto lineup = player ? TeamPlayers::TryGetLineup(*player) : nullptr;
  if (!lineup) return;  // while the ball is on its way, it still belongs to the last team
  const bool isHome = TwoTeamsStaticMatchInfosController::Current().IsHomeTeam(lineup->teamId);
  const TeamPossession team = isHome ? TeamPossession::Home : TeamPossession::Away;
  // Raised when the team changes, not the player. A pass from home to home raises nothing, nor
  // does a ball that is loose for a while and comes back to the same team.
  if (std::exchange(_possession, team) != team) BallTeamPossessionController::TeamPossessionChangedEvent().Raise(team);
}

// --- What it needs

void SportPostLoadingMatchController::OnLoadingDone(Callback<LoadingResult> p_callback,
                                                    Callback<> p_callbackNewDataReceived) {
  // The infos come last, when the database follows the match's clock: those from before are of the match's end, whose
  // card would flash.
  const auto follow = [this, p_callback, p_callbackNewDataReceived](LoadingResult p_result) {
    // A failure goes straight to the caller, and the infos aren't started.
    if (p_result != LoadingResult::Success) return p_callback(p_result);
    _infos.Start({*this, [p_callback, p_callbackNewDataReceived] {
                    // New data is announced before success, so whoever waits for the result finds
                    // the infos already there.
                    p_callbackNewDataReceived();
                    p_callback(LoadingResult::Success);
                  }});
  };
  Streams->OnLoadingDone({*this, follow}, p_callbackNewDataReceived);
}

void SportPostLoadingMatchController::ResetBeforeRetry() {
  // Undoes the loading from its end: the infos were started last and stop first, and the streams
  // are reset when the visualizations are gone.
  _infos.Stop();
  Builder<VisualizationsController>::Destroy(Instances::Match);
  Streams->ResetBeforeRetry();
}

}  // namespace orlax
