#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/ScrollView.h"
#include "engine/scene/Template.h"
#include "timeline/older/TimelinePointController.h"

namespace orlax {

class CustomHoverButton;
class PointsReception;
class TimelineFiltersControllerUI;

/// The end of a set in the strip, with the number of the one that follows.
struct SetSeparatorController final : Component {
  Ref<Label> _SetNumberText;
};

/// The strip of the older timeline, oldest point on the left: cards, games and sets, the players' names before it, and
/// what the match has come to behind it.
///
/// It follows new points while it stands at its end, and stays where a finger left it. Filters are applied to a few
/// cards a frame; the latest ones win.
class TimelineControllerUI final : public Component {
 public:
  // Set by the template
  Template<TimelinePointController> _PointTemplate, _SeparatorTemplate;
  Template<SetSeparatorController> _SetSeparatorTemplate;
  Ref<SceneObject> _Parent;  // the cards
  Ref<ScrollView> _ScrollRect;
  Ref<Rectangle> _BottomRootParent;
  Ref<CanvasGroup> _TimelineCanvasGroup, _PointsPartRoot;
  Ref<SceneObject> _LoadingPointsPart;
  Ref<Label> _ContestantAName, _ContestantBName;
  Ref<Picture> _ContestantAImg, _ContestantBImg;
  Ref<Label> _StickedSetValue, _FiltersCount;
  Ref<SceneObject> _FiltersBtnsRoot, _ReplayBtnsRoot;
  Ref<CustomHoverButton> _PauseButton, _EndReplayButton, _BackToLiveBtn;
  Ref<CustomHoverButton> _OpenFiltersBtn, _ClearFiltersBtn, _StickedSetButton, _OpenCloseTimelineBtn;
  Ref<SceneObject> _PauseIcon, _PlayIcon, _ExpandIcon;
  Ref<SceneObject> _EndPartRoot, _EndTimelineTennisBall, _MatchWon;
  Ref<Picture> _WinnerImg, _VideoImage;
  Ref<CustomHoverButton> _VideoButton;
  Ref<TimelineFiltersControllerUI> _Filters;

  void Init(const Ref<PointsReception>& p_reception);
  void InstantiateTemplate(const match::Point& p_point);
  void OnApplyFilters(const TimelineFilters& p_filters);
  const TimelineFilters& AppliedFilters() const { return _filters; }

  bool IsTimelineVisible() const { return _isTimelineVisible; }
  void FadeInTimeline() { Slide(true); }
  void FadeOutTimeline() { Slide(false); }
  /// True hides it.
  void ShowHideTimeline(bool p_hide) { Slide(!p_hide); }

  void OnStep() override;

 private:
  struct Card {
    Ref<SceneObject> object;
    Ref<TimelinePointController> point;  // none for the end of a set
    int set = 0;
  };

  void AddSeparator(const match::Point& p_point, bool p_isHighlighted, const match::Point* p_previous);
  void Add(Card p_card);
  bool Passes(const Card& p_card) const;
  bool IsAtEnd(float p_within = TimelinePointController::Width) const;
  void Slide(bool p_in);
  void ShowStickedSet();
  void ShowEndOfMatch();
  void ShowReplay();
  void ShowReplayedCard();
  void OnClickPlayPause();

  Ref<PointsReception> _reception;
  std::vector<Card> _cards;
  std::map<int, std::map<int, match::Point>> _points;  // by set, then by number
  TimelineFilters _filters;
  std::size_t _filtered = 0;  // cards that show the present filters
  bool _isFilling = true;
  bool _followsEnd = true;
  bool _looksForReplay = false;
  bool _isTimelineVisible = false;
  std::string _shownWinner;
  Tween _slide;
};

}  // namespace orlax
