#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "tennis_experience/Modes.h"
#include "ui_kit/controls/ResolutionChecker.h"

namespace orlax {

class AttentionRing;
class CustomHoverButton;
class TimelineSetView;
class ToggleController;

/// The panel of the timeline, which slides up from below, with the button that opens it.
class TimelineView final : public Component {
 public:
  // Set by the template
  Ref<Rectangle> _ParentRoot;  // slides
  Ref<CanvasGroup> _ParentCanvasGroup;
  Ref<SceneObject> _Background;  // stays with the close button while another set slides in
  Ref<CustomHoverButton> _OpenTimelineBtn, _CloseTimelineBtn;
  Ref<CanvasGroup> _OpenCloseBtnsCanvasGroup;
  Ref<AttentionRing> _OpenTimelineBtnAnimator;
  Ref<ToggleController> _KeyPointsToggle;
  Ref<SceneObject> _KeyPointsToggleParent;
  Ref<Label> _KeyPointsToggleText;                        // where the screen has room
  Ref<SceneObject> _Loading, _Placeholder, _SetViewRoot;  // one of them is to be seen
  Ref<Label> _PlaceholderTextDesc;
  Ref<SceneObject> _ActivatedRoot, _DeactivatedRoot;
  std::vector<Ref<TimelineSetView>> _SetViewObjects;

  Event<bool> KeyPointsToggleValueChanged;

  void Init();
  void Show(bool p_withAnim, Callback<> p_callback = {});
  /// What is hidden already calls back at once. It comes back soon when it only changes what it shows.
  void Hide(bool p_withAnim, bool p_comesBack, Callback<> p_callback = {});
  void ShowHideBtn(bool p_show);

  void ShowLoading() { ShowOnly(_Loading); }
  void ShowMatchPlaceholder();
  void ShowSetPlaceholder();
  void UpdateView(const match::Set& p_set);
  void SetSelectedSet(const std::string& p_setId);
  void SetDeactivated(bool p_deactivated);

  void SetKeyPointsToggleVisible(bool p_visible);
  void SetKeyPointsToggleOn(bool p_on, bool p_notify);
  void ApplyKeyPointsFilter(bool p_on, bool p_withAnim);
  void ScrollToPlayedPoint();
  void ScrollAllToTop();
  void BreakAnimationHandle(BreakStatus p_status);

 private:
  void ShowOnly(const Ref<SceneObject>& p_content);
  void Move(bool p_show, bool p_withAnim, Callback<> p_callback);
  void ShowBackground(bool p_show);
  /// How far it has slid in.
  void SetShare(float p_share);
  void OnShowClicked();
  void OnHideClicked();
  void OnResolutionChanged(ScreenState p_state);
  void ShowAttention();

  Ref<TimelineSetView> _selectedSetView;
  float _share = 0;
  Tween _move, _fadeTweenBtn;
  BreakStatus _breakStatus = BreakStatus::None;
  bool _timelineClickedDuringAnim = false;
};

}  // namespace orlax
