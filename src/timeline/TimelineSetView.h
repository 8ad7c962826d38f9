#pragma once

#include <map>
#include <string>

#include "engine/animation/Tween.h"
#include "engine/interface/ScrollView.h"
#include "engine/scene/Template.h"
#include "match_data/models/PointModels.h"

namespace orlax {

class EndOfSetCard;
class GameCardController;
class GameCardControllerClassic;
class GameCardControllerTiebreak;
struct InternalDataModel;

/// The games of one set in a list, newest on top.
///
/// What somebody reads keeps its place while points arrive above it; who looks at the top sees them push in.
class TimelineSetView final : public Component {
 public:
  // Set by the template
  std::string SetId;
  Ref<SceneObject> _Content;
  Ref<ScrollView> _ScrollRect;
  Template<GameCardControllerClassic> _GameCardTemplate;
  Template<GameCardControllerTiebreak> _TiebreakGameCardTemplate;
  Template<EndOfSetCard> _EndOfSetTemplate;
  Ref<SceneObject> _NoKeyPoints;  // says why the filter leaves nothing
  Ref<SceneObject> _ActivatedRoot, _DeactivatedRoot;

  void Init();
  void SetInfos(const match::Set& p_set);
  void ApplyKeyPointsFilter(bool p_on, bool p_withAnim);
  void ScrollToTop();
  /// Brings the point that is being replayed into the middle, as soon as it has a row.
  void ScrollToPlayedPoint();

  /// Its set may have been chosen while the panel was away.
  void OnEnable() override { TryScrollToPlayedPoint(); }

 private:
  void CheckForSetDeactivation(const InternalDataModel& p_data);
  void ShowGameInProgress();
  void ShowEndOfSet();
  void TryScrollToPlayedPoint();
  /// The first thing in sight that stays with the filter; none at the list's top.
  Ref<SceneObject> FirstInSight() const;
  float DistanceFromTop(const SceneObject& p_place) const;
  /// Moves the list until something is that far from the window's top again.
  void KeepPlace(const Ref<SceneObject>& p_place, float p_distance);

  std::map<int, Ref<GameCardController>> _cards;  // by the games' numbers
  Ref<EndOfSetCard> _endOfSetCard;
  match::Set _set;
  bool _keyPointsFilterOn = false;
  bool _scrollToPlayedPointAsked = false;
  Tween _scroll;
};

}  // namespace orlax
