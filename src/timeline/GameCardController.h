#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/scene/Template.h"
#include "match_data/models/MatchInfosModels.h"
#include "match_data/models/PointModels.h"

namespace orlax {

class LayoutElement;
class PointController;

/// The photo of a side's player, or of both in doubles.
struct SidePhotos {
  // Set by the template
  Ref<Picture> _First, _Partner;

  void Show(const match::Contestant& p_side);

 private:
  std::array<std::string, 2> _shown;
};

/// What happened at a key point: shown in place of a card's statistics while only key points are listed.
class KeyMomentView final : public Component {
 public:
  Ref<Label> _Score, _Desc;  // below a title

  void SetInfos(const std::string& p_comment, const std::string& p_score);
};

/// One game of the timeline: who served, its score, its points, and two figures. A tap on its head opens or closes the
/// list of points.
///
/// While only key points are wanted, games without one go, the others open on theirs, and everything comes back as it
/// was afterwards.
class GameCardController : public Component {
 public:
  // Set by the template
  Template<PointController> _PointTemplate;
  Template<KeyMomentView> _KeyMomentTemplate;
  Ref<SceneObject> _Head;
  Ref<SceneObject> _PointsRoot;    // the rows, newest on top
  Ref<LayoutElement> _PointsRoom;  // the window that they are seen through
  Ref<SceneObject> _KeyMomentsRoot;
  std::array<Ref<SceneObject>, 2> _KeyMomentsColumns;  // of each side's serves; a tie-break has two
  Ref<CanvasGroup> _StatsCanvasGroup, _KeyMomentsCG;
  Ref<SceneObject> _StatsLine;  // where statistics have a line of their own, which a closed card doesn't keep free
  Ref<SceneObject> _BadgesRoot, _GameInProgress;
  Ref<Label> _ScoreSeparatorText;
  Ref<Graphic> _Arrow;  // faint while there are no points
  Ref<SceneObject> _BreakPointBadge, _SetPointBadge, _MatchPointBadge;

  static constexpr float RowHeight = 40, RowGap = 8;

  /// The first call makes the card's rows, later ones bring them up to date.
  void UpdateGameCard(const std::string& p_setId, const match::Game& p_game);
  /// Whether it is being played.
  void UpdateGameInProgress(bool p_inProgress);
  /// Whether the set still has this game.
  void SetActive(bool p_active);
  void OnExpandBtnClicked();

  void ApplyKeyPointsFilter(bool p_on, bool p_withAnim);
  bool HasKeyPoints() const;

  /// The row of the point that is being replayed, or the card itself while its rows are hidden; none for other games.
  Ref<SceneObject> GetCurrentReplayPlace() const;
  /// Its head and the rows that are listed, from the top down.
  std::vector<SceneObject*> PlacesInList() const;

 protected:
  static constexpr std::size_t LeastPointsForStats = 4;

  virtual void ShowPeople(const match::Game& p_game) = 0;
  virtual void ShowStats(const match::Game& p_game) = 0;

 private:
  static constexpr float AnimationSeconds = 0.3f;
  static constexpr float PointsFadeSeconds = 0.2f;

  int VisiblePointsCount() const;
  void ShowArrow();
  void RefreshActiveState() { Object().SetActive(_activeFromData && !_hiddenByFilter); }
  void ShowKeyMoments(bool p_withAnim);
  /// Opens or closes the list of points.
  void SetOpen(bool p_open, bool p_withAnim);
  void SetPointsHeight(float p_height);
  void TurnArrow(float p_degrees);

  std::string _setId;
  match::Game _game;
  std::map<int, Ref<PointController>> _points;  // by their numbers
  std::vector<Ref<KeyMomentView>> _keyMoments;
  bool _isOpen = false;
  bool _hadPoints = false;
  bool _hasStats = false;
  float _height = 0;     // of the list of points, as it is shown
  float _arrowTurn = 0;  // degrees
  Tween _move, _turn, _statsFade, _keyMomentsFade, _filterEnd;

  bool _activeFromData = true;
  bool _hiddenByFilter = false;
  bool _keyPointsFilterOn = false;
  bool _wasExpandedBeforeFilter = false;
};

/// A regular game, with the one who serves on his side.
class GameCardControllerClassic final : public GameCardController {
 public:
  Ref<SceneObject> _PlayerObj, _PlayerTexts, _StatsRoot;
  Ref<Picture> _PlayerIcon;
  Ref<Label> _PlayerName, _FastestServe, _GameDuration;

 private:
  void ShowPeople(const match::Game& p_game) override;
  void ShowStats(const match::Game& p_game) override;

  std::string _shownPlayer;
};

/// A tie-break, with both sides.
class GameCardControllerTiebreak final : public GameCardController {
 public:
  struct Side {
    SidePhotos _Photos;
    Ref<Label> _Name, _ServePointsWon;
  };
  Side _SideA, _SideB;

 private:
  void ShowPeople(const match::Game& p_game) override;
  void ShowStats(const match::Game& p_game) override;
};

/// Closes a set: its score and who has won it.
class EndOfSetCard final : public Component {
 public:
  Ref<Label> _ScoreSeparatorText, _SetWinnerText;
  SidePhotos _Photos;

  void ShowSet(const match::Set& p_set, const std::string& p_winner);
};

}  // namespace orlax
