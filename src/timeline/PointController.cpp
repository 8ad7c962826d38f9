/*
 * Fills one row of a game's card from a point's data and hands a tap on it to the timeline.
 * UpdatePoint stores the point first, because the colours, the badges, the playing mark and the
 * tap all read it from there. The row is active only while two separate flags agree, one from the
 * match data and one from the key points' filter. The fades of the filter go through
 * SetFilteredOut too, and the synchro controller's events refresh the playing mark between
 * updates.
 */
#include "timeline/PointController.h"

#include <algorithm>
#include <tuple>

#include "app_shell/analytics/Analytics.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "timeline/TimelineController.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

namespace {

// The team named in the point decides. Without one, the server's id is looked up among side A's
// players, and with no match infos either the serve counts as side B's.
bool IsServedBySideA(const match::GamePoint& p_point) {
  if (!p_point.server.team.empty()) return p_point.server.team == "A";
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  return infos && infos->contestantA.HasPlayer(p_point.server.id);
}

/// The server's points, then the receiver's; in a tie-break those of side A and side B.
std::pair<std::string, std::string> PointsOf(const match::Game& p_game, const match::GamePoint& p_point) {
  const auto& [a, b] = std::tie(p_point.score.contestantA, p_point.score.contestantB);
  // In a regular game that B serves, A's 15 and B's 40 become 40 and 15. In a tie-break A's 3 and
  // B's 5 stay 3 and 5, whoever serves.
  return p_game.isTiebreak || IsServedBySideA(p_point) ? std::pair(a, b) : std::pair(b, a);
}

}  // namespace

void PointController::OnWake() {
  ShowPlaying();  // rows may be made, or wake, while their point plays
  const auto synchro = KrondoSynchroController::Instance();
  if (!synchro) return;
  synchro->SynchroModeChangedEvent.Add(*this, [this](SynchroMode) { ShowPlaying(); });
  synchro->ReplayPointChangedEvent.Add(*this, [this](const auto&) { ShowPlaying(); });
}

std::string PointController::ScoreOf(const match::Game& p_game, const match::GamePoint& p_point) {
  const auto [first, second] = PointsOf(p_game, p_point);
  // One empty half still gives a formatted score; only two empty ones count as none.
  return first.empty() && second.empty() ? "" : match::GameScore{first, second}.FormattedScore();
}

void PointController::UpdatePoint(const std::string& p_setId, const match::Game& p_game,
                                  const match::GamePoint& p_point) {
  _pointInfos = {p_setId, p_game.id, p_point};
  const auto [first, second] = PointsOf(p_game, p_point);
  Write(*_ServerScore, first);
  Write(*_ReceiverScore, second);
  _Dash->SetAlpha(first.empty() && second.empty() ? 0 : 1);
  // Both keep their room, so that scores stand in a line.
  const bool isServedByA = IsServedBySideA(p_point);
  _ServerServingIcon->SetAlpha(p_game.isTiebreak && isServedByA ? 1 : 0);
  _ReceiverServingIcon->SetAlpha(p_game.isTiebreak && !isServedByA ? 1 : 0);
  ShowChance(p_game);
  // A running fade owns the alpha, and writing it here would make the row jump halfway through.
  if (!_fade.IsPlaying()) _CanvasGroup->SetAlpha(InteractibilityAlpha());
  _CanvasGroup->SetInteractable(p_point.ReplayAvailable());
  ShowPlaying();
}

void PointController::ShowChance(const match::Game& p_game) {
  const match::GamePoint& point = GamePoint();
  const bool isKeyPoint = TimelineController::KeyPointsFeature() && point.isHotPoint;
  _Background->SetColor(isKeyPoint ? Paint::KeyPoint : Paint::Raised);
  _KeyPointIcon->SetActive(isKeyPoint);

  struct Chance {
    bool isOne;
    TextKey name;
    Paint color;
  };
  // The order is the precedence: a point that is both match and set point gets the match badge
  // alone.
  const Chance chances[] = {{point.isMatchPoint, "Timeline_Badge_MP", Paint::MatchPoint},
                            {point.isSetPoint, "Timeline_Badge_SP", Paint::SetPoint},
                            {point.isBreakPoint, "Timeline_Badge_BP", Paint::BreakPoint}};
  const auto chance = std::ranges::find_if(chances, &Chance::isOne);
  const bool hasOne = !point.opportunityContestant.empty() && chance != std::end(chances);
  _Gradient->Object().SetActive(hasOne);
  _ServerBadgeController->Hide();
  _ReceiverBadgeController->Hide();
  if (!hasOne) return;

  // Break points are the receiver's. The others stand with the side that has them, which is first when it serves.
  const bool isAFirst = p_game.isTiebreak || IsServedBySideA(point);
  const bool isMatchOrSetPoint = point.isMatchPoint || point.isSetPoint;
  // If B serves a regular game and has a set point, isAFirst is false and so is the comparison
  // with "A", which makes B first. A break point fails the first condition and always goes second.
  const bool isFirst = isMatchOrSetPoint && (point.opportunityContestant == "A") == isAFirst;
  (isFirst ? _ServerBadgeController : _ReceiverBadgeController)->Show(chance->name, chance->color);
  // Pivot and anchor share the holder's edge, 0 for left and 1 for right, so the 4 units of offset
  // point inwards on both sides and the opaque end of the gradient lies at that edge.
  const float side = isFirst ? 0.0f : 1.0f;
  Rectangle& field = _Gradient->GetRectangle();
  field.SetPivot({side, 0.5f});
  field.SetAnchors({side, 0.5f});
  field.SetAnchoredPosition({isFirst ? 4.0f : -4.0f, 0});
  const Color color = chance->color;
  const Color clear = color.WithAlpha(0);
  _Gradient->SetGradient(isFirst ? Gradient(color.WithAlpha(0.55f), clear) : Gradient(clear, color.WithAlpha(0.55f)));
}

void PointController::OnClick() {
  Analytics::LogEvent("Quillmar_Watch_Replay");
  if (TimelineController::KeyPointsFeature() && GamePoint().isHotPoint) {
    Analytics::LogEvent("Quillmar_Clicked_KeyPoints");
  }
  if (const auto timeline = TimelineController::Instance()) timeline->OnPointClicked(_pointInfos);
}

bool PointController::IsCurrentReplayPoint() const {
  const auto synchro = KrondoSynchroController::Instance();
  // Points are compared by start time, not by id. A start of zero never matches, so points without
  // a time can't be taken for one another.
  const std::int64_t start = GamePoint().StartTimestampWithOffset();
  return start > 0 && synchro && synchro->CurrentSynchroMode() == SynchroMode::ReplayPoint &&
         synchro->CurrentReplayPoint() && synchro->CurrentReplayPoint()->StartTimestampWithOffset() == start;
}

void PointController::ShowPlaying() {
  const bool isPlaying = IsCurrentReplayPoint();
  _PlayingRoot->SetActive(isPlaying);
  _NotPlayingRoot->SetActive(!isPlaying);
}

void PointController::SetActive(bool p_active) {
  _activeFromData = p_active;
  RefreshActiveState();
}

void PointController::SetFilteredOut(bool p_filteredOut) {
  // Stopped first, or a fade under way would go on changing the alpha that is set below.
  _fade.Kill();
  _filteredOut = p_filteredOut;
  _CanvasGroup->SetAlpha(InteractibilityAlpha());
  RefreshActiveState();
}

void PointController::FadeOutAndFilter(float p_seconds) {
  _fade.Kill();
  // The row stays active until the fade has ended. SetFilteredOut then hides it and puts back its
  // resting alpha, so it isn't left transparent for its next showing.
  _fade = Tween::To(*_CanvasGroup, Animated::Alpha, 0, p_seconds).With(Ease::Linear).OnDone(*this, [this] {
    SetFilteredOut(true);
  });
}

void PointController::ShowAndFadeIn(float p_seconds) {
  // Read before SetFilteredOut, which may activate the row. Only a row that was hidden starts from
  // 0; one already active keeps the resting alpha it has just been given.
  const bool wasShown = Object().IsActiveSelf();
  SetFilteredOut(false);
  if (!wasShown) _CanvasGroup->SetAlpha(0);
  _fade = Tween::To(*_CanvasGroup, Animated::Alpha, InteractibilityAlpha(), p_seconds).With(Ease::Linear);
}

}  // namespace orlax
