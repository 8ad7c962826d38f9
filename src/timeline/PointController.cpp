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

bool IsServedBySideA(const match::GamePoint& p_point) {
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  return infos && p_point.server.id == infos->contestantA.player1.id;
}

}  // namespace

void PointController::OnWake() {
  // Rows of the replayed point are marked from the start, since they may be made while it plays.
  const auto synchro = KrondoSynchroController::Instance();
  if (!synchro) return;
  synchro->SynchroModeChangedEvent.Add(*this, [this](SynchroMode) { ShowPlaying(); });
  synchro->ReplayPointChangedEvent.Add(*this, [this](const auto&) { ShowPlaying(); });
}

std::string PointController::ScoreOf(const match::Game& p_game, const match::GamePoint& p_point) {
  const bool isAFirst = p_game.isTiebreak || IsServedBySideA(p_point);
  const auto& [a, b] = std::tie(p_point.score.contestantA, p_point.score.contestantB);
  if (a.empty() && b.empty()) return {};
  return isAFirst ? a + " – " + b : b + " – " + a;
}

void PointController::ShowPoint(const std::string& p_setId, const match::Game& p_game,
                                const match::GamePoint& p_point) {
  _pointInfos = {p_setId, p_game.id, p_point};
  Write(*_Score, ScoreOf(p_game, p_point));
  _ServerServingIcon->SetActive(p_game.isTiebreak && IsServedBySideA(p_point));
  _ReceiverServingIcon->SetActive(p_game.isTiebreak && !IsServedBySideA(p_point));
  ShowChance(p_game);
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
  const bool isFirst = isMatchOrSetPoint && (point.opportunityContestant == "A") == isAFirst;
  (isFirst ? _ServerBadgeController : _ReceiverBadgeController)->Show(chance->name, chance->color);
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
  _fade.Kill();
  _filteredOut = p_filteredOut;
  _CanvasGroup->SetAlpha(InteractibilityAlpha());
  RefreshActiveState();
}

void PointController::FadeOutAndFilter(float p_seconds) {
  _fade.Kill();
  _fade = Tween::To(*_CanvasGroup, Animated::Alpha, 0, p_seconds).With(Ease::Linear).OnDone(*this, [this] {
    SetFilteredOut(true);
  });
}

void PointController::ShowAndFadeIn(float p_seconds) {
  const bool wasShown = Object().IsActiveSelf();
  SetFilteredOut(false);
  if (!wasShown) _CanvasGroup->SetAlpha(0);
  _fade = Tween::To(*_CanvasGroup, Animated::Alpha, InteractibilityAlpha(), p_seconds).With(Ease::Linear);
}

}  // namespace orlax
