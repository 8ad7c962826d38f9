/*
 * Lists the games of one set as cards and keeps the list steady while they change. SetInfos takes
 * in a whole set, makes or updates a card for each game, and then brings the game in progress, the
 * end-of-set card and the filter up to date. News of the match repeats the parts that depend on
 * it. Scrolling works through distances from the window's top, and one shared tween carries both
 * the filter's movement and the way to a replayed point, so that starting one ends the other.
 */
#include "timeline/TimelineSetView.h"

#include <algorithm>

#include "app_shell/config/InternalDataManager.h"
#include "match_data/receivers/MatchInfosController.h"
#include "timeline/GameCardController.h"
#include "ui_kit/controls/LayoutGroupsHelper.h"

namespace orlax {

void TimelineSetView::Init() {
  const auto switches = InternalDataManager::Instance();
  if (switches) {
    switches->OnInternalDataChanged.Add(*this, &TimelineSetView::CheckForSetDeactivation);
    CheckForSetDeactivation(switches->InternalData());
  }
  // Who has won the match may come later than the set that decided it.
  TennisMatchInfosController::OnMatchInfoChanged().Add(*this, [this](const auto&) {
    ShowGameInProgress();
    ShowEndOfSet();
  });
}

void TimelineSetView::CheckForSetDeactivation(const InternalDataModel& p_data) {
  const bool isOff = p_data.IsFeatureDeactivated(InternalDataModel::FromSetIdToFeatureId(SetId));
  _ActivatedRoot->SetActive(!isOff);
  _DeactivatedRoot->SetActive(isOff);
}

void TimelineSetView::SetInfos(const match::Set& p_set) {
  // Measured before any card changes, since the distance is what KeepPlace restores once the new
  // cards have pushed the list about.
  const Ref<SceneObject> read = FirstInSight();
  const float distance = read ? DistanceFromTop(*read) : 0;

  _set = p_set;
  for (const auto& [number, game] : p_set.games) {
    auto place = _cards.find(number);
    if (place == _cards.end()) {
      const Ref<GameCardController> card = game.isTiebreak
                                               ? Ref<GameCardController>(_TiebreakGameCardTemplate(_Content))
                                               : Ref<GameCardController>(_GameCardTemplate(_Content));
      place = _cards.emplace(number, card).first;
      // The map is sorted by number, so a late game finds its place: with cards for 1 and 3, game
      // 2 gets index 1 and card 3 moves to 2.
      card->Object().SetSiblingIndex(static_cast<int>(std::distance(_cards.begin(), place)));
    }
    place->second->UpdateGameCard(p_set.id, game);
    place->second->SetActive(true);
  }
  for (const auto& [number, card] : _cards) {
    // The card of a game that is no longer told is hidden but kept, and shown again if the game
    // returns.
    if (!p_set.games.contains(number)) card->SetActive(false);
  }
  ShowGameInProgress();
  ShowEndOfSet();
  // Cards made just now haven't heard of the filter yet.
  if (_keyPointsFilterOn) ApplyKeyPointsFilter(true, false);

  if (read) KeepPlace(read, distance);
  TryScrollToPlayedPoint();
}

void TimelineSetView::ShowGameInProgress() {
  const auto* match = TennisMatchInfosController::TennisMatchInfos();
  const bool isOver = match && match->IsMatchOver();  // a game that somebody gave up is never told as finished
  for (const auto& [number, game] : _set.games) {
    // Relies on each game in _set having a card; at() would throw otherwise. SetInfos therefore
    // makes the cards before it calls this.
    _cards.at(number)->UpdateGameInProgress(!isOver && _set.gameInProgress == game.id);
  }
}

void TimelineSetView::ShowEndOfSet() {
  const bool hasKeyPoints =
      std::ranges::any_of(_cards, [](const auto& p_card) { return p_card.second->HasKeyPoints(); });
  _NoKeyPoints->SetActive(_keyPointsFilterOn && !hasKeyPoints);
  const auto* match = TennisMatchInfosController::TennisMatchInfos();
  // The set's own winner goes first; the match is asked when the set names none.
  const std::string winner = _set.winner.empty() && match ? match->WinnerOfSet(_set.id) : _set.winner;
  // A winner alone isn't enough for the card: at least one side needs a score to show.
  const bool isOver = !winner.empty() && (!_set.score.contestantA.empty() || !_set.score.contestantB.empty());
  if (isOver) {
    if (!_endOfSetCard) _endOfSetCard = _EndOfSetTemplate(_Content);
    _endOfSetCard->ShowSet(_set, winner);
  }
  if (_endOfSetCard) _endOfSetCard->Object().SetActive(isOver && (!_keyPointsFilterOn || hasKeyPoints));
}

void TimelineSetView::ApplyKeyPointsFilter(bool p_on, bool p_withAnim) {
  _keyPointsFilterOn = p_on;
  Ref<SceneObject> read;
  float distance = 0;
  // From the newest game down, looks for the first card head that is not above the window's top
  // and that the new filter leaves in place. Without animation the loop doesn't run, so nothing is
  // held.
  for (auto card = _cards.rbegin(); p_withAnim && card != _cards.rend() && !read; ++card) {
    const Ref<SceneObject> head = card->second->_Head;
    const bool stays = card->second->Object().IsActive() && (!p_on || card->second->HasKeyPoints());
    if (!stays || DistanceFromTop(*head) < 0) continue;
    read = head;
    distance = DistanceFromTop(*head);
  }
  for (const auto& [number, card] : _cards) card->ApplyKeyPointsFilter(p_on, p_withAnim);
  ShowEndOfSet();
  if (!read) return;
  // Cards above it open and close meanwhile.
  constexpr float Seconds = 0.35f;
  _scroll.Kill();
  // Repeated at each step of the tween, because the heights above the held card keep changing.
  _scroll = Tween::Run(*this, 0, 1, Seconds, [this, read, distance](float) { KeepPlace(read, distance); });
}

// --- The list under a finger

float TimelineSetView::DistanceFromTop(const SceneObject& p_place) const {
  const Rectangle& window = *_ScrollRect->Object().FindComponent<Rectangle>();
  const Rectangle& place = *p_place.FindComponent<Rectangle>();
  const Vector3 top = place.Object().ToWorld({0, place.Area().Max().y, 0});
  return window.Area().Max().y - window.Object().ToLocal(top).y;
}

Ref<SceneObject> TimelineSetView::FirstInSight() const {
  const Ref<Rectangle> content = _ScrollRect->Content();
  constexpr float AtTop = 4;
  // Within 4 units of the top nothing is held, which lets new points push in.
  if (!Object().IsActive() || content->AnchoredPosition().y < AtTop) return {};
  for (auto card = _cards.rbegin(); card != _cards.rend(); ++card) {
    if (!card->second->Object().IsActive()) continue;
    for (SceneObject* place : card->second->PlacesInList()) {
      if (DistanceFromTop(*place) >= 0) return *place;
    }
  }
  return {};
}

void TimelineSetView::KeepPlace(const Ref<SceneObject>& p_place, float p_distance) {
  if (!p_place || !p_place->IsActive()) return;
  // Distances are right only after the layout has taken in the changed cards. A row that was at 50
  // and now lies at 130 then shifts the list by 80.
  RefreshLayout(*_Content);
  _ScrollRect->Shift({0, DistanceFromTop(*p_place) - p_distance});
}

void TimelineSetView::ScrollToTop() {
  // A request still waiting would otherwise pull the list away from the top at the next SetInfos
  // or when the view is enabled.
  _scrollToPlayedPointAsked = false;
  _scroll.Kill();
  _ScrollRect->StopMovement();
  _ScrollRect->SetNormalizedPosition(Axis::Vertical, 1);
}

void TimelineSetView::ScrollToPlayedPoint() {
  _scrollToPlayedPointAsked = true;
  TryScrollToPlayedPoint();
}

void TimelineSetView::TryScrollToPlayedPoint() {
  // The request outlives a failed try: it is cleared only once a card has a row for the replayed
  // point, or by ScrollToTop.
  if (!_scrollToPlayedPointAsked || !Object().IsActive()) return;
  Ref<SceneObject> played;
  for (const auto& [number, card] : _cards) {
    if (!played && card->Object().IsActive()) played = card->GetCurrentReplayPlace();
  }
  if (!played) return;
  _scrollToPlayedPointAsked = false;
  const auto follow = [this, played](float) {
    // A finger on the list takes over, and the tween doesn't resume afterwards.
    if (!played || _ScrollRect->IsDragging()) return _scroll.Kill();
    RefreshLayout(*_Content);
    const Rectangle& window = *_ScrollRect->Object().FindComponent<Rectangle>();
    const float room = _ScrollRect->Content()->Height() - window.Height();
    // A list that fits has nowhere to scroll to, and the division below needs a room above zero.
    if (room <= 0) return;
    const float middle = (window.Height() - played->FindComponent<Rectangle>()->Height()) / 2;
    // With a window of 600 and a row of 100, middle is 250. A list moved by 300 with the row at
    // 400 gives an offset of 450; in a room of 900 that is 0.5 from the top. The position counts
    // from the bottom, hence the 1 minus.
    const float offset = _ScrollRect->Content()->AnchoredPosition().y + DistanceFromTop(*played) - middle;
    _ScrollRect->StopMovement();
    _ScrollRect->SetNormalizedPosition(Axis::Vertical, 1 - Clamp01(offset / room));
  };
  constexpr float Seconds = 0.5f;  // while the panel slides in and its cards settle
  _scroll.Kill();
  _scroll = Tween::Run(*this, 0, 1, Seconds, follow);
}

}  // namespace orlax
