/*
 * Runs the break screen with title, teams and score, and decides when it leaves. At half time it
 * looks for the start of the break among the match events and counts down fifteen minutes by the
 * match clock; other breaks stay for a fixed time. The remaining time, the number of players on
 * the pitch and the end of the opening animation together settle an early exit. Leaving goes
 * through Cancel to the controller, which calls HideAnim here, and that stops the running routine
 * and resets the time.
 */
#include "multisport/breaks/HalftimeBreakAnimation.h"

#include <algorithm>

#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/loop/Waits.h"
#include "foundation/Extensions.h"
#include "match_data/DataApiManager.h"
#include "match_data/models/MatchEventModels.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/data/TimestampedDataRetriever.h"
#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingPlayersController.h"
#include "ui_kit/AnimatorHelper.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/controls/LayoutGroupsHelper.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

using Period = match::MatchInfosModel;

// --- The title

namespace {

struct Title {
  std::string_view full, left, right;
};

Title TitleOf(int p_periodId) {
  switch (p_periodId) {
    case Period::PERIOD_ID_HALF_TIME:
      return {Period::HALF_TIME_FULL_TRANSLATION, Period::HALF_TIME_TRUNCATED_LEFT_TRANSLATION,
              Period::HALF_TIME_TRUNCATED_RIGHT_TRANSLATION};
    case Period::PERIOD_ID_BEFORE_OVERTIME:
    case Period::PERIOD_ID_HALF_TIME_OVERTIME:
      return {Period::EXTRA_TIME_FULL_TRANSLATION, Period::EXTRA_TIME_TRUNCATED_LEFT_TRANSLATION,
              Period::EXTRA_TIME_TRUNCATED_RIGHT_TRANSLATION};
    case Period::PERIOD_ID_BEFORE_PENALTY_SHOOTOUT:
      return {Period::PENALTIES_FULL_TRANSLATION, Period::PENALTIES_TRUNCATED_LEFT_TRANSLATION,
              Period::PENALTIES_TRUNCATED_RIGHT_TRANSLATION};
    // Full time, and also periods without a title of their own, such as the one before the match.
    default:
      return {Period::FULL_TIME_FULL_TRANSLATION, Period::FULL_TIME_TRUNCATED_LEFT_TRANSLATION,
              Period::FULL_TIME_TRUNCATED_RIGHT_TRANSLATION};
  }
}

void WriteAll(const std::vector<Ref<Label>>& p_labels, const std::string& p_text) {
  for (const auto& label : p_labels) Write(*label, p_text);
}

constexpr std::int64_t s_minute = 60'000, s_length = 15 * s_minute;
constexpr std::int64_t s_longest = 30 * s_minute;  // what began earlier is another break

}  // namespace

std::string PeriodName(int p_periodId) {
  // Relies on the numeric order of the ids. Outside this range the given id isn't looked up: the
  // name is that of the period the live match is in.
  if (p_periodId >= Period::PERIOD_ID_HALF_TIME && p_periodId <= Period::PERIOD_ID_FULL_TIME) {
    return Translate(TitleOf(p_periodId).full);
  }
  const auto* infos = TwoTeamsMatchInfosController::Current().MatchInfos();
  return infos ? infos->period.name : "";
}

std::string ShootoutScore() {
  const auto* infos = TwoTeamsMatchInfosController::Current().MatchInfos();
  if (!infos) return {};
  const std::string &home = infos->home.penaltyShootout.score, &away = infos->away.penaltyShootout.score;
  // One score alone isn't enough for a result, so both must be filled.
  if (home.empty() || away.empty()) return {};
  return Translate(Period::PENALTIES_FULL_TRANSLATION) + " " + home + " : " + away;
}

void MainBreakAnimController::SetTexts(const std::string& p_text) const {
  WriteAll(_Texts, p_text);
}

void MainBreakAnimController::SetTruncatedText(const std::string& p_left, const std::string& p_right) const {
  WriteAll(_TruncatedLeft, p_left);
  WriteAll(_TruncatedRight, p_right);
}

// --- The break

void HalftimeBreakAnimation::Init(const BreakAnimationsInitInfos& p_infos, BreakAnimations& p_controller,
                                  int p_periodId) {
  BreakAnimation::Init(p_infos, p_controller, p_periodId);
  ImageLoaderHelper::CreateClubImage(*_HomeLogo, true);
  ImageLoaderHelper::CreateClubImage(*_AwayLogo, false);
  ShowTeams();
  TwoTeamsStaticMatchInfosController::Current().TeamsChanged.Add(*this, &HalftimeBreakAnimation::ShowTeams);
  if (_RestartSoon) Write(*_RestartSoon, Translate(ANIMATIONS_GAME_WILL_START_SOON_TRANSLATION));
  auto& match = TwoTeamsMatchInfosController::Current();
  for (auto* score : {&match.ScoreHome, &match.ScoreAway}) {
    score->OnValueChanged.AddListener(*this, &HalftimeBreakAnimation::OnScoreChanged);
  }
  // The arguments are ignored and both scores read afresh; this call fills the label before the
  // first change.
  OnScoreChanged(0, 0);
  if (const auto players = Builder<TrackingPlayersController>::GetInstance(p_infos.instanceId)) {
    players->PlayersOnPitch.OnChanged.Add(*this, &HalftimeBreakAnimation::OnPlayersOnPitchChanged);
  }
}

void HalftimeBreakAnimation::ShowTeams() {
  const auto& teams = TwoTeamsStaticMatchInfosController::Current();
  Write(*_HomeName, teams.HomeTeamShortName());
  Write(*_AwayName, teams.AwayTeamShortName());
  _GlowHome->SetColor(teams.Home.team);
  _GlowAway->SetColor(teams.Away.team);
}

void HalftimeBreakAnimation::OnScoreChanged(const int&, const int&) {
  const auto& match = TwoTeamsMatchInfosController::Current();
  _Score->SetText(std::to_string(match.ScoreHome.Value()) + " : " + std::to_string(match.ScoreAway.Value()));
  _LayoutGroupsHelper->Refresh();
}

void HalftimeBreakAnimation::LaunchAnim() {
  constexpr float longest = 30;  // seconds, where no clock tells when it is over
  // Behind the statistics nothing plays, and so nothing tells its end.
  _checkPlayersOnPitch = !_AnimatorHelperHalfTime->Object().IsActive();
  ShowTitle();
  if (_TimerRoot) _TimerRoot->SetActive(false);
  _RestartSoonRoot->SetActive(PeriodId() == Period::PERIOD_ID_PRE_GAME);
  _countDownRoutine.Cancel();
  // Only half time has a clock. For the others _timeLeft stays unknown, so MayLeave remains false
  // and LeaveAfter alone ends them.
  _countDownRoutine = PeriodId() == Period::PERIOD_ID_HALF_TIME ? CountDown() : LeaveAfter(longest);
  _animLaunched = true;
  _AnimatorHelperHalfTime->Play(ANIM_NAME_HALF_TIME, true, {*this, [this] {
                                                              _checkPlayersOnPitch = true;
                                                              // Players may have come back while the check was
                                                              // off, and no further change need follow, so it is
                                                              // made up for here.
                                                              OnPlayersOnPitchChanged();
                                                            }});
}

void HalftimeBreakAnimation::ShowTitle() {
  if (PeriodId() == Period::PERIOD_ID_OTHER_BREAK) {
    const std::string name = PeriodName(PeriodId());
    _MainBreakAnimController->SetTexts(name);
    _MainBreakAnimController->SetTruncatedText(name, name);
    return;
  }
  const Title title = TitleOf(PeriodId());
  _MainBreakAnimController->SetTexts(Translate(title.full));
  _MainBreakAnimController->SetTruncatedText(Translate(title.left), Translate(title.right));
}

void HalftimeBreakAnimation::HideAnim() {
  // The controller may hide an animation that never started; then there is nothing to play out.
  if (!_animLaunched) return;
  _countDownRoutine.Cancel();
  // A leftover 0 from the last countdown would let the next break leave as soon as enough players
  // are on the pitch.
  _timeLeft = s_unknown;
  _AnimatorHelperHalfTime->Play(ANIM_NAME_END, true);  // it may end behind the statistics
}

Task<> HalftimeBreakAnimation::LeaveAfter(float p_seconds) {
  co_await Seconds(p_seconds);
  // Nobody knows how long this one is.
  const auto isSomebodyThere = [this] { return Infos().PlayersOnPitch() > 0; };
  if (PeriodId() == Period::PERIOD_ID_OTHER_BREAK) co_await Until(isSomebodyThere);
  // Cancel leads back through HideAnim, which cancels this very routine, so nothing may come after
  // it.
  Cancel();
}

// --- When it goes on

Task<std::optional<std::int64_t>> HalftimeBreakAnimation::ReadStart() {
  constexpr int startOfPeriod = 17;
  const ReadOptions onlyStarts{.dataApiId = Infos().databaseApi,
                               .filters = {{.Name = "type.id", .Value = startOfPeriod}}};
  const auto events = co_await ReadUntilAnswered<std::vector<match::MatchEvent>>("events", onlyStarts);
  // A match time of 0 means there is no clock yet, and the time window below would be meaningless.
  co_await Until([this] { return MatchTime() > 0; });
  // Event times run on another scale; this offset brings them to the match clock.
  const std::int64_t toMatchTime = TimestampedDataToMatchTime(Infos().synchroController);
  std::optional<std::int64_t> start;
  // A failed read gives an empty list and so no start.
  for (const match::MatchEvent& event : events ? *events : std::vector<match::MatchEvent>()) {
    // Some services file it under the first period. Where that means the kickoff, it is too long ago for a clock.
    const bool isOfFirst = event.period.id == Period::PERIOD_ID_FIRST_PERIOD;
    if (event.period.id != PeriodId() && !isOfFirst) continue;  // halves and quarters have theirs, too
    const std::int64_t time = event.timestamp.ToMilliseconds() + toMatchTime;
    // At match time 50:00 an event filed under the first period must be later than 35:00, which
    // drops a kickoff at 0:00 but keeps a break begun at 47:00. One filed under this break may go
    // back to 20:00.
    const std::int64_t earliest = MatchTime() - (isOfFirst ? s_length : s_longest);
    // A recording also knows of later breaks. The present one may be filed shortly after its whistle.
    if (time > earliest && time <= MatchTime() + s_minute) start = std::max(start.value_or(0), time);
  }
  co_return start;
}

Task<> HalftimeBreakAnimation::CountDown() {
  if (!DataApiManager::Instance()) co_return;  // where the screen is shown without a match
  const auto start = co_await ReadStart();
  // With no start or no timer, the players alone tell the end. _timeLeft is still unknown here, so
  // the change handler can't cut in and this routine watches them itself.
  if (!start || !_TimerRoot) {
    // They walk off first.
    const auto areSomeAway = [this] { return !AreNearlyAllThere(); };
    co_await Until(areSomeAway);
    const auto areBack = [this] { return _checkPlayersOnPitch && AreNearlyAllThere(); };
    co_await Until(areBack);
    Cancel();
    co_return;
  }
  _TimerRoot->SetActive(true);
  // Worked out from the match clock each time, not counted down, so it follows the clock when that
  // jumps. A break begun at 47:00 has 12:00 left at 50:00. Below one second the label would read
  // 00:00, so the loop ends.
  while ((_timeLeft = *start + s_length - MatchTime()) >= 1000) {
    ShowTimeLeft();
    co_await Seconds(0.2f);
    // Asked on each round because dropping under three minutes changes no player count and so
    // raises no event.
    if (!MayLeave()) continue;
    Cancel();
    co_return;
  }
  // From here the time condition of MayLeave holds for good, and the screen stays until enough
  // players are back.
  _timeLeft = 0;
  _TimerRoot->SetActive(false);
  _RestartSoonRoot->SetActive(true);
  OnPlayersOnPitchChanged();  // who opens the match late may find them all there
}

void HalftimeBreakAnimation::ShowTimeLeft() {
  // A start may lie up to a minute ahead, which would give 16:00; the cap holds it at 15:00. For
  // 184500 ms the label reads 03:04.
  const int seconds = static_cast<int>(std::min(_timeLeft, s_length) / 1000);
  _Timer->SetText(ToDoubleDigitsFormat(seconds / 60) + ":" + ToDoubleDigitsFormat(seconds % 60));
}

bool HalftimeBreakAnimation::AreNearlyAllThere() const {
  // Multiplied before dividing, as 5 / 6 alone is 0 in integers. Of 22 players 18 are enough, of
  // 10 it takes 8.
  return Infos().PlayersOnPitch() >= Infos().players * 5 / 6;
}

bool HalftimeBreakAnimation::MayLeave() const {
  // Players warming up early in the break don't end it: less than three minutes must be left. The
  // unknown time is the largest value there is, so it never passes.
  return _checkPlayersOnPitch && _timeLeft < 3 * s_minute && AreNearlyAllThere();
}

void HalftimeBreakAnimation::OnPlayersOnPitchChanged() {
  if (MayLeave()) Cancel();
}

}  // namespace orlax
