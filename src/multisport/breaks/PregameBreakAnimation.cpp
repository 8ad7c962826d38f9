/*
 * Shows both teams before the match or after it, the period given to Init deciding which. Before
 * the match it writes the kickoff time and a score of 0 : 0, and both OnStep and changes of the
 * players on the pitch ask whether it is time to give way through Cancel. At full time ShowResult
 * fills in score, shootout and winner; it runs again on launch, on new match infos and on changed
 * teams, so it has to set both sides anew each time.
 */
#include "multisport/breaks/PregameBreakAnimation.h"

#include <optional>
#include <tuple>

#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/loop/Clock.h"
#include "foundation/Extensions.h"
#include "foundation/RoutineManager.h"
#include "match_data/receivers/MatchInfosController.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/breaks/HalftimeBreakAnimation.h"
#include "tracked_players/TrackingPlayersController.h"
#include "ui_kit/AnimatorHelper.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/styles/Styles.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

using Period = match::MatchInfosModel;

namespace {

/// On the watch of whoever looks at it: "8:45 PM". Empty for an unknown time.
std::string LocalTimeOf(std::int64_t p_unixMilliseconds) {
  if (p_unixMilliseconds <= 0) return {};
  // Unix time counts from midnight UTC, so after the offset the remainder of 1440 is the minute of
  // the local day: 5 gives "12:05 AM" and 725 gives "12:05 PM".
  const auto minutes =
      static_cast<int>((p_unixMilliseconds / 60'000 + Time::UtcOffsetMinutes(p_unixMilliseconds)) % 1440);
  const int hour = minutes / 60;
  return std::to_string(hour % 12 == 0 ? 12 : hour % 12) + ":" + ToDoubleDigitsFormat(minutes % 60) +
         (hour < 12 ? " AM" : " PM");
}

/// Some services tell it in one of the two documents only.
std::int64_t Kickoff() {
  const auto* live = TwoTeamsMatchInfosController::Current().MatchInfos();
  // The live infos win when they know the time; a result of 0 means that neither does.
  if (live && live->GetKickoff() > 0) return live->GetKickoff();
  const auto* infos = TwoTeamsStaticMatchInfosController::Current().MatchInfos();
  return infos ? infos->GetKickoff() : 0;
}

/// None while the infos name neither team as the winner.
std::optional<bool> HasHomeWon(const std::string& p_winner) {
  const auto& teams = TwoTeamsStaticMatchInfosController::Current();
  // An id of neither team counts as no winner; the comparison below would otherwise make the home
  // team the loser.
  if (p_winner.empty() || (p_winner != teams.HomeTeamId() && p_winner != teams.AwayTeamId())) return std::nullopt;
  return p_winner == teams.HomeTeamId();
}

}  // namespace

void PregameBreakAnimation::Init(const BreakAnimationsInitInfos& p_infos, BreakAnimations& p_controller,
                                 int p_periodId) {
  BreakAnimation::Init(p_infos, p_controller, p_periodId);
  auto& teams = TwoTeamsStaticMatchInfosController::Current();
  ImageLoaderHelper::CreateClubImage(*_LogoHome, true);
  ImageLoaderHelper::CreateClubImage(*_LogoAway, false);
  ShowTeams();
  teams.TeamsChanged.Add(*this, &PregameBreakAnimation::ShowTeams);
  // At full time ShowTeams may just have turned it on; LaunchAnim runs ShowResult again, which
  // decides it anew.
  _Shootout->Object().SetActive(false);
  if (p_periodId == Period::PERIOD_ID_PRE_GAME) {
    _Score->SetText("0 : 0");
    // Until the infos are there, 0 leaves the time empty; the handler below fills it in.
    Write(*_Time, LocalTimeOf(teams.MatchInfos() ? teams.MatchInfos()->GetKickoff() : 0));
    StaticMatchInfosController::OnMatchInfoChanged().Add(
        *this, [this](const auto& p_infos) { Write(*_Time, LocalTimeOf(p_infos.GetKickoff())); });
  } else if (p_periodId == Period::PERIOD_ID_FULL_TIME) {
    Write(*_Time, Translate(Period::END_PANEL_FULL_TIME));
    // The period comes before the last goal of the same document.
    TwoTeamsMatchInfosController::Current().OnMatchInfoChanged.Add(*this, [this](const auto&) { ShowResult(); });
  }
  if (const auto players = Builder<TrackingPlayersController>::GetInstance(p_infos.instanceId)) {
    players->PlayersOnPitch.OnChanged.Add(*this, &PregameBreakAnimation::OnPlayersOnPitchChanged);
  }
}

void PregameBreakAnimation::ShowTeams() {
  const auto& teams = TwoTeamsStaticMatchInfosController::Current();
  Write(*_NameHome, teams.HomeTeamShortName());
  Write(*_NameAway, teams.AwayTeamShortName());
  _BackgroundHome->SetColor(teams.Home.team);
  _BackgroundAway->SetColor(teams.Away.team);
  _NameHome->SetColor(InkOn(teams.Home.team));
  _NameAway->SetColor(InkOn(teams.Away.team));
  // The colours set above have just overwritten the paler name of a loser.
  if (PeriodId() == Period::PERIOD_ID_FULL_TIME) ShowResult();
}

void PregameBreakAnimation::LaunchAnim() {
  if (PeriodId() == Period::PERIOD_ID_FULL_TIME) ShowResult();
  _Animator->Play(ANIM_SHOW, true);
  // The check may call Cancel, so it isn't run in the middle of the launch.
  RoutineManager::Instance()->DelayAFrameOneCallOnly({*this, &PregameBreakAnimation::OnPlayersOnPitchChanged},
                                                     "PrePostGameAnim");
}

void PregameBreakAnimation::HideAnim() {
  _Animator->Play(ANIM_HIDE, true);  // it may end behind the statistics
}

void PregameBreakAnimation::ShowResult() {
  const auto& match = TwoTeamsMatchInfosController::Current();
  // The score doesn't need the infos, so it is written even when the rest can't be.
  _Score->SetText(std::to_string(match.ScoreHome.Value()) + " : " + std::to_string(match.ScoreAway.Value()));
  const auto* infos = match.MatchInfos();
  if (!infos) return;
  const std::string shootout = ShootoutScore();
  _Shootout->Object().SetActive(!shootout.empty());
  Write(*_Shootout, shootout);
  const std::optional<bool> hasHomeWon = HasHomeWon(infos->winner);
  const auto& teams = TwoTeamsStaticMatchInfosController::Current();
  constexpr float paleName = 0.25f, paleLogo = 0.6f;
  for (const auto& [isHome, name, logo, ground, color, shine] :
       {std::tuple(true, _NameHome, _LogoHome, _BackgroundHome, teams.Home.team, _HomeBackgroundWinner),
        std::tuple(false, _NameAway, _LogoAway, _BackgroundAway, teams.Away.team, _AwayBackgroundWinner)}) {
    // After a home win the home row compares equal and the away row differs, so away has lost;
    // without a winner neither has.
    const bool hasLost = hasHomeWon && *hasHomeWon != isHome;
    // The loser's ground is dark, whatever his team's colour.
    name->SetColor(hasLost ? Color(Paint::Ink).WithAlpha(paleName) : InkOn(color));
    logo->SetAlpha(hasLost ? paleLogo : 1);
    ground->SetSprite(!hasHomeWon ? Sprite() : hasLost ? _BackgroundLoser : shine);
  }
}

void PregameBreakAnimation::OnPlayersOnPitchChanged() {
  constexpr std::int64_t early = 180'000;  // milliseconds before the kickoff
  // Half is rounded down: 11 players need 5 on the pitch.
  if (PeriodId() == Period::PERIOD_ID_FULL_TIME || Infos().PlayersOnPitch() < Infos().players / 2) return;
  // A kickoff 170,000 ms away ends the screen, one 180,000 ms away doesn't yet; past the kickoff
  // the difference is negative and ends it too. An unknown time on either side keeps it.
  if (MatchTime() > 0 && Kickoff() > 0 && Kickoff() - MatchTime() < early) Cancel();
}

}  // namespace orlax
