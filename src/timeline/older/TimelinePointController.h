#pragma once

#include <optional>
#include <string>

#include "engine/animation/Tween.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "match_data/models/PointModels.h"
#include "timeline/older/TimelineFilters.h"
#include "ui_kit/kit/BadgeView.h"

namespace orlax {

/// A card of the strip: the score after a point, side A above side B, or the games after the last point of a game.
/// While its point is replayed, a line grows around it.
class TimelinePointController final : public Component {
 public:
  static constexpr float Width = 30;

  // Set by the template
  Ref<Label> _ScoreContestant1, _ScoreContestant2;
  Ref<Picture> _BackgroundCapsule;
  Ref<BadgeView> _StatusParent;
  Ref<Picture> _InnerBorder;  // the line around it
  Ref<Picture> _ColorCircle;  // who has won the game
  Ref<Picture> _BackgroundOrPlayerPic;
  Ref<Label> _TextGameResult;

  /// Shows a point. The one before it in the same set tells who has won it when the point itself doesn't.
  void InitWithData(const match::Point& p_point, const match::Point* p_previous);
  /// Shows the games after the last point of a game; highlighted at the end of a set.
  void InitSeparator(const match::Point& p_point, bool p_isHighlighted, const match::Point* p_previous);

  const match::Point& CurrentPoint() const { return _currentPoint; }
  /// Separators go with their set only.
  bool Passes(const TimelineFilters& p_filters) const;
  bool IsReplayed() const { return _progress.IsPlaying(); }

 private:
  void FollowReplay();
  void OnReplayPointChanged();

  match::Point _currentPoint;
  bool _isSeparator = false;
  PlayerSelected _winner = PlayerSelected::VS;
  TypePointFilter _pointType = TypePointFilter::All;
  Tween _progress;
};

}  // namespace orlax
