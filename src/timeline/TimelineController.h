#pragma once

#include <string>

#include "foundation/QuillmarSingleton.h"
#include "tennis_experience/ITimelineController.h"
#include "timeline/TimelineInfosReception.h"

namespace orlax {

class TimelineSetSelectorController;
class TimelineView;
struct InternalDataModel;

/// Every point of the match: chooses the set that is shown, keeps the key points' filter, and hands the point that was
/// tapped on to be replayed.
class TimelineController final : public QuillmarSingleton<TimelineController>, public ITimelineController {
 public:
  // Set by the template
  Ref<TimelineInfosReception> _TimelineInfosReception;
  Ref<TimelineSetSelectorController> _TimelineSetSelectorController;
  Ref<TimelineView> _View;

  /// Whether key points exist as a feature; the remote configuration can switch them off.
  static bool KeyPointsFeature();

  void Init() override;
  bool KeyPointsFeatureEnabled() const override { return KeyPointsFeature(); }
  void SelectCurrentSet() override;
  void SelectSet(const std::string& p_setId) override { SelectSet(p_setId, false); }
  void OnPointClicked(const PointInfos& p_point);
  bool IsKeyPointsFilterOn() const { return _keyPointsFilterOn; }

  void GetFirstPointOfMatch(Callback<const std::optional<PointInfos>&> p_callback) override;
  std::optional<PointInfos> GetNextPoint(const PointInfos& p_point) const override;
  std::optional<PointInfos> GetPreviousPoint(const PointInfos& p_point) const override;
  bool IsFirstOfSet(const PointInfos& p_point) const override { return !GetPreviousPoint(p_point); }
  bool IsLastOfSet(const PointInfos& p_point) const override { return !GetNextPoint(p_point); }
  match::ScoreInSet GetScoreBefore(const PointInfos& p_point) const override;

  void Show(bool p_withAnim, bool p_withBackground, Callback<> p_callback) override;
  void Hide(bool p_withAnim, bool p_keepBackgroundAndCloseButton, Callback<> p_callback) override;
  void ShowHideBtn(bool p_show) override;
  void ScrollToPlayedPoint() override;
  void ScrollAllToTop() override;
  void BreakAnimationHandle(BreakStatus p_status) override;

 private:
  /// The panel slides out, changes the set and slides in; from the top also when it shows that set already.
  void SelectSet(const std::string& p_setId, bool p_fromTop);
  void ShowSet(const std::string& p_setId);
  void OnSetInfosReceived(const match::Set& p_set);
  void RefreshKeyPointsToggleVisibility();
  void OnKeyPointsFilterToggled(bool p_on);
  void OnInternalDataReceived(const InternalDataModel& p_data);
  Task<> FindFirstPoint(Callback<const std::optional<PointInfos>&> p_callback);

  std::string _currentSelectedSet;
  bool _keyPointsFilterOn = false;
  bool _replayModeToggleForced = false;  // once, for a match that was opened for its key points
};

}  // namespace orlax
