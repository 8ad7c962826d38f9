/*
 * Fills the cards of a timeline: that of a game with its rows of points, people, figures and key
 * moments, and that of a finished set. UpdateGameCard stores the game, matches the rows by point
 * number, and only then settles the height through SetOpen, or through ApplyKeyPointsFilter while
 * the filter is on. The height follows from what the rows say about their data, so they have to be
 * updated first. _wasExpandedBeforeFilter holds the state to which a card returns when the filter
 * goes. Running animations are killed before new ones start, so that none writes over a later
 * state.
 */
#include "timeline/GameCardController.h"

#include <algorithm>
#include <charconv>

#include "app_shell/analytics/Analytics.h"
#include "engine/interface/LayoutGroups.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tennis_experience/PlayerLooks.h"
#include "timeline/PointController.h"
#include "timeline/TimelineController.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/translations/TranslateNumber.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

namespace {

/// As the live infos know it.
match::Contestant SideOf(std::string_view p_team) {
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  // Without live infos the side is empty. Any team but "A", an empty one included, counts as B.
  if (!infos) return {};
  return p_team == "A" ? infos->contestantA : infos->contestantB;
}

/// Loads a photo when another person is to be seen.
void ShowPhoto(Picture& p_picture, std::string& p_shown, const std::string& p_playerId) {
  // An empty id leaves the former photo in place. The new id is noted before loading, so repeated
  // updates with the same person don't load again.
  if (p_playerId.empty() || p_shown == p_playerId) return;
  p_shown = p_playerId;
  ImageLoaderHelper::CreatePlayerImage(p_picture, p_playerId);
}

/// Beside a photo, which gives its room to a name of which a word would have to be broken otherwise.
void WriteName(Label& p_label, const std::string& p_name, SceneObject& p_photo) {
  // An unchanged name leaves the photo as it was decided before, which saves measuring at each
  // update.
  if (p_label.Text() == p_name) return;
  Write(p_label, p_name);
  const float room = p_label.GetComponent<LayoutElement>()->PreferredWidth();
  // Scales the measured widths down to the smallest font. With sizes from 20 to 40 it is 0.5, and
  // a word that measures 300 needs room for 150.
  const float smallest = p_label.Format().minSize / p_label.Format().maxSize;
  bool hasRoom = true;
  for (std::size_t start = 0, end = 0; start < p_name.size(); start = end) {
    // Cuts after each blank or hyphen: "Anna-Lena Meyer" gives "Anna-", "Lena " and "Meyer". For
    // the last word the search finds nothing, and the minimum makes the end that of the name.
    end = std::min(p_name.find_first_of(" -", start), p_name.size() - 1) + 1;
    // In "Meyer / Kurz" the first piece becomes "Meyer /". At the end of the name substr gives an
    // empty string, so nothing is added.
    if (p_name.substr(end, 1) == "/") ++end;  // stays on the line of the name before it
    hasRoom &= p_label.PreferredSizeOf(std::string_view(p_name).substr(start, end - start)).x * smallest <= room;
  }
  p_photo.SetActive(hasRoom);
}

}  // namespace

void SidePhotos::Show(const match::Contestant& p_side) {
  ShowPhoto(*_First, _shown[0], p_side.player1.id);
  ShowPhoto(*_Partner, _shown[1], p_side.player2.id);
  _Partner->Object().SetActive(IsPair(p_side));
}

void KeyMomentView::SetInfos(const std::string& p_comment, const std::string& p_score) {
  Write(*_Desc, p_comment);
  _Desc->Object().SetActive(!p_comment.empty());
  Write(*_Score, p_score);
}

void GameCardController::UpdateGameCard(const std::string& p_setId, const match::Game& p_game) {
  _setId = p_setId;
  _game = p_game;
  for (const auto& [number, point] : p_game.points) {
    auto place = _points.find(number);
    if (place == _points.end()) {
      // A point gets its row once it is over. A row that exists already is updated in any case.
      if (!point.IsOver()) continue;
      place = _points.emplace(number, _PointTemplate(_PointsRoot)).first;
      // A new row is placed last, which is right unless a point comes late: if 3 arrives after 1,
      // 2 and 4, it gets index 2 and pushes 4 back.
      if (std::next(place) != _points.end()) {
        place->second->Object().SetSiblingIndex(static_cast<int>(std::distance(_points.begin(), place)));
      }
    }
    PointController& row = *place->second;
    row.UpdatePoint(p_setId, p_game, point);
    row.SetActive(true);
    // A row that arrives under the filter has to obey it at once.
    if (_keyPointsFilterOn) row.SetFilteredOut(!point.isHotPoint);
  }
  for (const auto& [number, row] : _points) {
    // A point that has gone from the data only has its row switched off; the row serves again if
    // the number returns.
    if (!p_game.points.contains(number)) row->SetActive(false);
  }
  const bool hasPoints = std::ranges::any_of(_points, [](const auto& p_row) { return p_row.second->IsDataActive(); });
  // A card opens by itself when its first points arrive. After that, updates keep what the user
  // has chosen.
  const bool opens = hasPoints && !_hadPoints;
  _hadPoints = hasPoints;
  if (opens) _wasExpandedBeforeFilter = true;  // it may begin under the filter
  ShowArrow();

  Write(*_ScoreSeparatorText, p_game.FormattedScore());
  ShowPeople(p_game);
  ShowStats(p_game);
  // Has to be known before SetOpen below, which shows the line of the figures by it.
  _hasStats = p_game.points.size() >= LeastPointsForStats;
  _StatsCanvasGroup->Object().SetActive(_hasStats);
  _BreakPointBadge->SetActive(p_game.hasBreakPoint);
  _SetPointBadge->SetActive(p_game.hasSetPoint);
  _MatchPointBadge->SetActive(p_game.hasMatchPoint);
  if (_keyPointsFilterOn) {
    ApplyKeyPointsFilter(true, false);
  } else {
    SetOpen(hasPoints && (opens || _isOpen), false);
  }
}

void GameCardController::UpdateGameInProgress(bool p_inProgress) {
  _GameInProgress->SetActive(p_inProgress);
  // Goes by the stored game, so the badges are right only after UpdateGameCard has taken in the
  // new data.
  _BadgesRoot->SetActive(p_inProgress || _game.hasBreakPoint || _game.hasSetPoint || _game.hasMatchPoint);
}

void GameCardController::SetActive(bool p_active) {
  // Kept apart from _hiddenByFilter, so the filter can hide a card without losing what the data
  // says.
  _activeFromData = p_active;
  RefreshActiveState();
}

// --- The list of points

int GameCardController::VisiblePointsCount() const {
  // Goes by the data and not by what is visible: rows that are still fading out under the filter
  // no longer count, and the height moves to its final value straight away.
  return static_cast<int>(std::ranges::count_if(_points, [this](const auto& p_row) {
    return p_row.second->IsDataActive() && (!_keyPointsFilterOn || p_row.second->GamePoint().isHotPoint);
  }));
}

void GameCardController::ShowArrow() {
  _Arrow->Object().SetActive(!_keyPointsFilterOn);
  _Arrow->SetAlpha(_hadPoints ? 1 : 0.4f);
}

void GameCardController::OnExpandBtnClicked() {
  if (_keyPointsFilterOn || !_hadPoints) return;
  Analytics::LogEvent(_isOpen ? "Quillmar_Collapse_Card" : "Quillmar_Expand_Card");
  SetOpen(!_isOpen, true);
}

// Also used to correct the height of a card that stays open, for instance after a new point.
void GameCardController::SetOpen(bool p_open, bool p_withAnim) {
  _isOpen = p_open;
  _move.Kill();
  _turn.Kill();
  _statsFade.Kill();
  const int rows = VisiblePointsCount();
  // There is no gap after the last row: with rows of 60 and gaps of 8, three rows take 3 * 68 - 8
  // = 196.
  const float height = p_open && rows > 0 ? static_cast<float>(rows) * (RowHeight + RowGap) - RowGap : 0;
  // Follows the height and not the flag, so a card that is open without any row keeps its arrow
  // unturned.
  const float arrow = height > 0 ? 180 : 0;
  const float statsAlpha = p_open && !_keyPointsFilterOn ? 1 : 0;
  if (_StatsLine) _StatsLine->SetActive(statsAlpha > 0 && _hasStats);  // at once: the list below moves fastest then
  if (!p_withAnim) {
    _StatsCanvasGroup->SetAlpha(statsAlpha);
    TurnArrow(arrow);
    return SetPointsHeight(height);
  }
  // Long lists get more time to open, 30 rows at least 1.5 seconds; closing takes the same time
  // for any length.
  const float seconds = p_open ? std::max(AnimationSeconds, static_cast<float>(rows) * 0.05f) : AnimationSeconds;
  // Starts from the present height, so a click in the middle of a move turns it round without a
  // jump.
  _move = Tween::Run(*this, _height, height, seconds, [this](float p_height) {
            SetPointsHeight(p_height);
          }).With(Ease::OutCubic);
  _turn = Tween::Run(*this, _arrowTurn, arrow, AnimationSeconds, &GameCardController::TurnArrow).With(Ease::InOutCubic);
  _statsFade = Tween::To(*_StatsCanvasGroup, Animated::Alpha, statsAlpha, AnimationSeconds).With(Ease::OutCubic);
}

void GameCardController::SetPointsHeight(float p_height) {
  _height = p_height;
  _PointsRoom->SetMinHeight(p_height);
  _PointsRoom->SetPreferredHeight(p_height);
  _PointsRoom->Object().SetActive(p_height > 0);
}

void GameCardController::TurnArrow(float p_degrees) {
  _arrowTurn = p_degrees;
  _Arrow->Object().SetLocalEulerAngles({0, 0, p_degrees});
}

Ref<SceneObject> GameCardController::GetCurrentReplayPlace() const {
  for (const auto& [number, row] : _points) {
    if (!row->IsCurrentReplayPoint()) continue;
    // While the card is closed or the row is hidden, the card itself stands in for the row. If no
    // row is being replayed, the result is empty.
    return _isOpen && row->Object().IsActive() ? row->Object() : Object();
  }
  return {};
}

std::vector<SceneObject*> GameCardController::PlacesInList() const {
  std::vector<SceneObject*> places{&*_Head};
  if (_isOpen) {
    // The points are kept in rising order, while the list has the latest on top.
    for (auto row = _points.rbegin(); row != _points.rend(); ++row) {
      if (row->second->Object().IsActive()) places.push_back(&row->second->Object());
    }
  }
  return places;
}

// --- Key points

bool GameCardController::HasKeyPoints() const {
  return TimelineController::KeyPointsFeature() &&
         std::ranges::any_of(_game.points, [](const auto& p_point) { return IsKeyPoint(p_point.second); });
}

void GameCardController::ApplyKeyPointsFilter(bool p_on, bool p_withAnim) {
  // Only on the change from off to on. UpdateGameCard calls this again under the filter, when
  // _isOpen already is the filter's own state.
  if (p_on && !_keyPointsFilterOn) _wasExpandedBeforeFilter = _isOpen;
  // Set before the calls below, as ShowArrow, ShowKeyMoments and the row count in SetOpen read it.
  _keyPointsFilterOn = p_on;
  // A pending end belongs to the former choice and would hide the card or bring back rows after
  // the user has changed his mind.
  _filterEnd.Kill();
  const bool fades = p_withAnim && _isOpen;
  for (const auto& [number, row] : _points) {
    const bool isOut = p_on && !row->GamePoint().isHotPoint;
    if (isOut && fades) {
      row->FadeOutAndFilter(PointsFadeSeconds);
    } else if (!p_on && p_withAnim) {
      // If the card is going to close, the rows stay filtered out for now; the sequence at the end
      // brings them back.
      if (_wasExpandedBeforeFilter) row->ShowAndFadeIn(AnimationSeconds);
    } else {
      row->SetFilteredOut(isOut);
    }
  }
  ShowArrow();
  // A card without key points vanishes at once only if nothing is fading; otherwise the sequence
  // below hides it when its rows are gone.
  _hiddenByFilter = p_on && !HasKeyPoints() && !fades;
  RefreshActiveState();
  if (p_on && !HasKeyPoints()) {
    if (!fades) return SetOpen(false, false);
    _filterEnd = Sequence().Wait(PointsFadeSeconds).Call(*this, [this] {
      _hiddenByFilter = true;
      SetOpen(false, false);
      RefreshActiveState();
    });
    return;
  }
  ShowKeyMoments(p_withAnim);
  // Under the filter a card with key points opens even if it was closed before; without the filter
  // it returns to its former state.
  SetOpen(_hadPoints && (p_on || _wasExpandedBeforeFilter), p_withAnim);
  if (p_on || !p_withAnim || _wasExpandedBeforeFilter) return;
  // The card closes on its key points; the others come back unseen.
  _filterEnd = Sequence().Wait(AnimationSeconds).Call(*this, [this] {
    for (const auto& [number, row] : _points) row->SetFilteredOut(false);
  });
}

void GameCardController::ShowKeyMoments(bool p_withAnim) {
  _keyMomentsFade.Kill();
  // A tie-break's figures come in their place at once, and the points of an open card. A closed card shrinks.
  const bool fadesOut = !_keyPointsFilterOn && p_withAnim && !_game.isTiebreak;
  auto& room = _KeyMomentsRoot->GetOrAddComponent<LayoutElement>();
  room.SetIgnoresLayout(fadesOut && _wasExpandedBeforeFilter);
  const auto setHeight = [&room](float p_height) {
    room.SetMinHeight(p_height);
    room.SetPreferredHeight(p_height);
  };
  // Takes back the height that a shrinking, finished or broken off, has left behind; it would
  // falsify the one that is measured below.
  setHeight(-1);
  if (fadesOut) {
    const float height = _KeyMomentsRoot->FindComponent<Rectangle>()->Height();
    _keyMomentsFade = Sequence()
                          .Append(Tween::To(*_KeyMomentsCG, Animated::Alpha, 0, AnimationSeconds))
                          .Join(Tween::Run(*this, height, 0.0f, AnimationSeconds, setHeight).With(Ease::InOutCubic))
                          .Call(*this, [this] { _KeyMomentsRoot->SetActive(false); });
    return;
  }
  _KeyMomentsRoot->SetActive(_keyPointsFilterOn);
  if (!_keyPointsFilterOn) return;
  std::size_t shown = 0;
  for (auto entry = _game.points.rbegin(); entry != _game.points.rend(); ++entry) {
    const match::GamePoint& point = entry->second;
    if (!IsKeyPoint(point)) continue;
    SceneObject& column = *_KeyMomentsColumns[point.server.team == "B" ? 1 : 0];
    // The views are used again from one call to the next, and a new one is made only when they run
    // out. Those left over are switched off after the loop.
    if (shown == _keyMoments.size()) _keyMoments.emplace_back(_KeyMomentTemplate(column));
    KeyMomentView& moment = *_keyMoments[shown++];
    // A view used again may come from the other column. Moving it to the end there keeps the
    // latest key moment on top.
    moment.Object().SetParent(&column);
    moment.Object().SetSiblingIndex(column.ChildCount() - 1);
    moment.SetInfos(point.insight, PointController::ScoreOf(_game, point));
    moment.Object().SetActive(true);
  }
  for (; shown < _keyMoments.size(); ++shown) _keyMoments[shown]->Object().SetActive(false);
  // An earlier fade may have left the group transparent, and without animation nothing else would
  // bring it back.
  _KeyMomentsCG->SetAlpha(1);
  if (p_withAnim) _keyMomentsFade = Tween::To(*_KeyMomentsCG, Animated::Alpha, 1, AnimationSeconds).From(0);
}

// --- Who plays, and the figures

void GameCardControllerClassic::ShowPeople(const match::Game& p_game) {
  const std::string& team = p_game.server.team;
  _PlayerObj->SetActive(!team.empty());
  if (team.empty()) return;
  const match::Contestant side = SideOf(team);
  // Falls back to the first player if it isn't a pair or the id isn't the partner's, so the name
  // isn't left empty for an unknown id.
  const bool isPartner = IsPair(side) && side.player2.id == p_game.server.id;
  WriteName(*_PlayerName, (isPartner ? side.player2 : side.player1).name, _PlayerIcon->Object());
  ShowPhoto(*_PlayerIcon, _shownPlayer, p_game.server.id);
  // The one who serves stands on his own side, the photo outside.
  const bool isLeft = team == "A";
  _PlayerObj->SetSiblingIndex(isLeft ? 0 : 2);
  _StatsRoot->SetSiblingIndex(isLeft ? 2 : 0);
  _PlayerTexts->SetSiblingIndex(isLeft ? 1 : 0);
  for (const Ref<Label>& text : _PlayerTexts->GetComponentsInTree<Label>(true)) {
    text->SetAlignment({TextRow::Top, isLeft ? TextColumn::Left : TextColumn::Right});
  }
  _StatsRoot->GetComponent<LinearGroup>()->SetChildAlignment(isLeft ? ChildAlignment::MiddleRight
                                                                    : ChildAlignment::MiddleLeft);
}

void GameCardControllerClassic::ShowStats(const match::Game& p_game) {
  char speed[32];
  // to_chars writes no closing null, so the string is built from the returned end. It also ignores
  // the locale: the decimal sign is a point everywhere.
  char* end = std::to_chars(std::begin(speed), std::end(speed), p_game.fastestServe).ptr;
  Write(*_FastestServe, std::string(speed, end) + TranslateUnit(" mph"));
  // Some services tell it only once the game is over.
  _GameDuration->Object().Parent()->SetActive(!p_game.duration.empty());
  Write(*_GameDuration, p_game.duration + TranslateUnit(" min"));
}

void GameCardControllerTiebreak::ShowPeople(const match::Game&) {
  for (const auto& [side, team] : {std::pair(&_SideA, "A"), std::pair(&_SideB, "B")}) {
    const match::Contestant people = SideOf(team);
    // Hands over the parent of the photos, so a name that needs the room hides both of a pair,
    // while Show only decides about the partner within it.
    WriteName(*side->_Name, NamesOf(people), *side->_Photos._First->Object().Parent());
    side->_Photos.Show(people);
  }
}

void GameCardControllerTiebreak::ShowStats(const match::Game& p_game) {
  const std::string &a = p_game.servePointWon.contestantA, &b = p_game.servePointWon.contestantB;
  // A count that hasn't been delivered reads as zero instead of leaving a gap.
  Write(*_SideA._ServePointsWon, a.empty() ? "0" : a);
  Write(*_SideB._ServePointsWon, b.empty() ? "0" : b);
}

void EndOfSetCard::ShowSet(const match::Set& p_set, const std::string& p_winner) {
  Write(*_ScoreSeparatorText, p_set.score.FormattedScore());
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  // Who has won the last set may have given up in the next one.
  const bool isMatchWon =
      p_set.id == "5" || (infos && infos->Winner() == p_winner && infos->GetCurrentSetNumber() == p_set.id);
  const match::Contestant winner = SideOf(p_winner);
  // Completes the key of the translation, as in "Timeline_Winner_Match" or "Timeline_Winner_Set2";
  // a pair has keys of its own.
  const std::string what = isMatchWon ? "Match" : "Set" + p_set.id;
  std::string text = Translate("Timeline_Winner_" + what, {}, false);
  if (IsPair(winner)) text = Translate("Timeline_Winners_" + what, text, false);
  Write(*_SetWinnerText, WithNames(text, NamesOf(winner)));
  _Photos.Show(winner);
}

}  // namespace orlax
