#pragma once

#include <optional>
#include <string>

#include "engine/core/Callback.h"
#include "engine/core/Event.h"
#include "tennis_experience/Modes.h"

namespace orlax {

/// The list of all points, as the rest of the tennis experience uses it. The timeline fills it in.
///
/// A point's neighbours are those of its set that can be replayed; with the key points' filter on, key points only.
class ITimelineController {
 public:
  virtual ~ITimelineController() = default;
  virtual void Init() = 0;

  /// Whether there are key points at all.
  virtual bool KeyPointsFeatureEnabled() const = 0;
  /// Shows the set that is being played, or another one.
  virtual void SelectCurrentSet() = 0;
  virtual void SelectSet(const std::string& p_setId) = 0;
  /// Answers with none when set 1 has no point to replay.
  virtual void GetFirstPointOfMatch(Callback<const std::optional<PointInfos>&> p_callback) = 0;
  virtual std::optional<PointInfos> GetNextPoint(const PointInfos& p_point) const = 0;
  virtual std::optional<PointInfos> GetPreviousPoint(const PointInfos& p_point) const = 0;
  virtual bool IsFirstOfSet(const PointInfos& p_point) const = 0;
  virtual bool IsLastOfSet(const PointInfos& p_point) const = 0;
  /// Of its set, when the point began.
  virtual match::ScoreInSet GetScoreBefore(const PointInfos& p_point) const = 0;
  /// A point may have other neighbours now: others came, or the filter changed.
  Event<> NeighboursChanged;

  // --- Its panel

  virtual void Show(bool p_withAnim, bool p_withBackground, Callback<> p_callback = {}) = 0;
  virtual void Hide(bool p_withAnim, bool p_keepBackgroundAndCloseButton, Callback<> p_callback = {}) = 0;
  /// The button that opens and closes it.
  virtual void ShowHideBtn(bool p_show) = 0;
  virtual void ScrollToPlayedPoint() = 0;
  virtual void ScrollAllToTop() = 0;
  /// Draws attention to the button while a break is on, until it has been used.
  virtual void BreakAnimationHandle(BreakStatus p_status) = 0;
};

}  // namespace orlax
