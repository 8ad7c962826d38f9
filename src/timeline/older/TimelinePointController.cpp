/*
 * Fills a card with either a point or the games after one, decides whether it passes the filters,
 * and draws the line that grows during a replay. InitWithData and InitSeparator both store the
 * point and work out its winner, which Passes later compares with the chosen player. Only
 * InitWithData goes on to FollowReplay, so separators never react to a replay. From there on the
 * synchro's events drive the card: a change of mode or point restarts the line, pause and resume
 * act on its tween.
 */
#include "timeline/older/TimelinePointController.h"

#include "match_data/receivers/MatchInfosController.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

namespace {

// Sets count from 1 and the list from 0. A set that isn't in the list yet gives "0"; so does set
// 0, whose index wraps round to a huge number.
std::string Games(const match::Point& p_point, const match::Score& p_side) {
  const auto set = static_cast<std::size_t>(p_point.set - 1);
  return set < p_side.set.size() ? p_side.set[set].games : "0";
}
std::string GetScoreA(const match::Point& p_point) {
  return Games(p_point, p_point.score.after.contestantA);
}
std::string GetScoreB(const match::Point& p_point) {
  return Games(p_point, p_point.score.after.contestantB);
}

/// Some points only tell by the games after them who has won.
PlayerSelected WinnerOf(const match::Point& p_point, const match::Point* p_previous) {
  // A winner given by the point itself comes first. Otherwise the games are compared with those of
  // the point before: from 2-1 to 3-1 A's games have changed, so A has won, and if they are the
  // same it was B. Without a point before, only 1-0 and 0-1 tell; the rest stays VS.
  const auto player = [](bool p_isA) { return p_isA ? PlayerSelected::PlayerA : PlayerSelected::PlayerB; };
  if (!p_point.winner.empty()) return player(p_point.winner == "A");
  if (p_previous) return player(GetScoreA(p_point) != GetScoreA(*p_previous));
  const std::string games = GetScoreA(p_point) + "-" + GetScoreB(p_point);
  return games == "1-0" || games == "0-1" ? player(games == "1-0") : PlayerSelected::VS;
}

constexpr float s_loser = 0.5f;

}  // namespace

void TimelinePointController::InitWithData(const match::Point& p_point, const match::Point* p_previous) {
  _currentPoint = p_point;
  std::string a = p_point.score.after.contestantA.point, b = p_point.score.after.contestantB.point;
  // The side that faces an advantage shows 40, whatever the data holds for it.
  if (a == "AD") b = "40";
  if (b == "AD") a = "40";
  const bool endsGame = a.empty() && b.empty();
  // In the middle of a game, a point without a winner of its own stays VS, and a filter on either
  // player then hides it.
  if (endsGame || !p_point.winner.empty()) _winner = WinnerOf(p_point, p_previous);
  // Two empty scores mean that the game is over: WIN goes to the winner's side and the other stays
  // empty. With VS both stay empty.
  if (endsGame) (_winner == PlayerSelected::PlayerA ? a : b) = _winner == PlayerSelected::VS ? "" : "WIN";
  Write(*_ScoreContestant1, a);
  Write(*_ScoreContestant2, b);
  if (_winner == PlayerSelected::PlayerB) _ScoreContestant1->SetAlpha(s_loser);
  if (_winner == PlayerSelected::PlayerA) _ScoreContestant2->SetAlpha(s_loser);

  constexpr TypePointFilter types[] = {TypePointFilter::All,           TypePointFilter::Aces,
                                       TypePointFilter::WinningPoints, TypePointFilter::DirectFaults,
                                       TypePointFilter::All,           TypePointFilter::DoubleFaults};
  const int result = p_point.result.id;
  // The result's id is the index here: 3 gives DirectFaults. Ids 0 and 4, and those outside the
  // table, leave All, so the filters on aces, winning points and faults pass over such a point.
  if (result >= 0 && result < static_cast<int>(std::size(types))) _pointType = types[result];

  // There is room for one badge, so the order decides: a point that is both match point and set
  // point shows the first.
  if (p_point.IsMatchPoint()) {
    _StatusParent->Show("Timeline_Badge_MP", Paint::MatchPoint);
  } else if (p_point.IsSetPoint()) {
    _StatusParent->Show("Timeline_Badge_SP", Paint::SetPoint);
  } else if (p_point.IsBreakPoint()) {
    _StatusParent->Show("Timeline_Badge_BP", Paint::BreakPoint);
  }
  if (p_point.IsMatchPoint() || p_point.IsSetPoint() || p_point.IsBreakPoint()) {
    _BackgroundCapsule->SetColor(Paint::KeyPoint);
  }
  FollowReplay();
}

void TimelinePointController::InitSeparator(const match::Point& p_point, bool p_isHighlighted,
                                            const match::Point* p_previous) {
  _isSeparator = true;
  _currentPoint = p_point;
  _winner = WinnerOf(p_point, p_previous);
  const bool isA = _winner == PlayerSelected::PlayerA;
  const Color side = isA ? Paint::PlayerA : _winner == PlayerSelected::PlayerB ? Paint::PlayerB : Paint::Ink;
  Write(*_ScoreContestant1, GetScoreA(p_point));
  Write(*_ScoreContestant2, GetScoreB(p_point));
  const auto* match = TennisStaticMatchInfosController::TennisMatchInfos();
  if (match && _winner != PlayerSelected::VS) {
    const match::Contestant& winner = isA ? match->contestantA : match->contestantB;
    ImageLoaderHelper::CreatePlayerImage(*_BackgroundOrPlayerPic, winner.player1.id);
  }
  // Without a value the label keeps the text it has; unknown is not taken for "holds".
  if (p_point.isBreakPoint) _TextGameResult->SetText(*p_point.isBreakPoint ? "breaks" : "holds");

  // Figures are in Ink only on a capsule in A's colour, and in OnAccent on the others. The loser's
  // are fainter; with VS both are at full strength.
  const Color ink = p_isHighlighted && isA ? Paint::Ink : Paint::OnAccent;
  _ScoreContestant1->SetColor(ink.WithAlpha(_winner == PlayerSelected::PlayerB ? 0.6f : 1));
  _ScoreContestant2->SetColor(ink.WithAlpha(isA ? 0.6f : 1));
  _BackgroundCapsule->SetColor(p_isHighlighted ? side : Paint::Ink);
  _ColorCircle->Object().SetActive(_winner != PlayerSelected::VS);
  // Circle and capsule swap their colours with the highlight, so that the circle stands out from
  // its ground.
  _ColorCircle->SetColor(p_isHighlighted ? Paint::Ink : side);
  const float height = isA ? 0.72f : 0.28f;  // beside the winner's games
  _ColorCircle->GetRectangle().SetAnchors({0, height});
}

bool TimelinePointController::Passes(const TimelineFilters& p_filters) const {
  if (p_filters.Set != FilterSetId::All && static_cast<int>(p_filters.Set) != _currentPoint.set) return false;
  if (_isSeparator) return true;
  if (p_filters.Player != PlayerSelected::VS && p_filters.Player != _winner) return false;
  switch (p_filters.TypePoint) {
    case TypePointFilter::All:
      return true;
    case TypePointFilter::SetPoints:
      // Asks the point and not _pointType, since an ace can be a set point or break point as well.
      return _currentPoint.IsSetPoint();
    case TypePointFilter::BreakPoints:
      return _currentPoint.IsBreakPoint();
    default:
      return p_filters.TypePoint == _pointType;
  }
}

// --- The replay's progress

void TimelinePointController::FollowReplay() {
  const auto synchro = KrondoSynchroController::Instance();
  if (!synchro) return;
  synchro->SynchroModeChangedEvent.Add(*this, [this](SynchroMode) { OnReplayPointChanged(); });
  synchro->ReplayPointChangedEvent.Add(*this, [this](const auto&) { OnReplayPointChanged(); });
  synchro->PauseReplayEvent.Add(*this, [this] { _progress.Pause(); });
  synchro->ResumeReplayEvent.Add(*this, [this] { _progress.Play(); });
}

void TimelinePointController::OnReplayPointChanged() {
  // Ends the former run first, or it would go on filling the line and hide it when done, in the
  // middle of a new replay.
  _progress.Kill();
  const auto synchro = KrondoSynchroController::Instance();
  const auto& replayed = synchro->CurrentReplayPoint();
  // The point that is replayed comes from another list, where it has another id.
  const bool isIt = synchro->CurrentSynchroMode() == SynchroMode::ReplayPoint && replayed && _currentPoint.start &&
                    replayed->start.timestamp == _currentPoint.start->timestamp;
  _InnerBorder->Object().SetActive(isIt);
  if (!isIt) return;
  const auto seconds = static_cast<float>(_currentPoint.Replay().Duration() / 1000);
  _progress = Tween::Run(*this, 0, 1, seconds, [this](float p_share) { _InnerBorder->SetFillAmount(p_share); });
  // Linear, so that the filled part of the line equals the part of the replay that has passed.
  _progress.With(Ease::Linear).OnDone(*this, [this] { _InnerBorder->Object().SetActive(false); });
}

}  // namespace orlax
