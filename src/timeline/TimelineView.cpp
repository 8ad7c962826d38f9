/*
 * Shows the timeline's panel and switches what is on it. Clicks on the open and close buttons go
 * to the UIManager, and the panel itself moves through Show and Hide. Both lead to Move, which
 * slides and fades the panel by a single share from 0 to 1. One content is shown at a time, and
 * among the set views just the selected one is active and receives a set's data, so a set is to be
 * selected before UpdateView.
 */
#include "timeline/TimelineView.h"

#include "app_shell/analytics/Analytics.h"
#include "tennis_experience/UIManager.h"
#include "timeline/TimelineSetView.h"
#include "timeline/ToggleController.h"
#include "ui_kit/controls/CustomHoverButton.h"
#include "ui_kit/kit/AttentionRing.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

void TimelineView::Init() {
  _OpenTimelineBtn->Clicked.Add(*this, &TimelineView::OnShowClicked);
  _CloseTimelineBtn->Clicked.Add(*this, &TimelineView::OnHideClicked);
  _KeyPointsToggle->ToggleValueChangedEvent.Add(*this, [this](bool p_on) { KeyPointsToggleValueChanged.Raise(p_on); });
  for (const auto& view : _SetViewObjects) {
    view->Init();
    view->Object().SetActive(false);
  }
  // An empty reference equals none of the three contents, so all of them are hidden.
  ShowOnly({});
  ShowBackground(false);
  Move(false, false, {});
  if (const auto ui = UIManager::Instance()) ui->UIModeChangedEvent.Add(*this, [this](UIMode) { ShowAttention(); });
  if (const auto resolution = ResolutionChecker::Instance()) {
    resolution->OnResolutionChanged.Add(*this, &TimelineView::OnResolutionChanged);
    // The event tells of later changes; the present state has to be applied by hand.
    OnResolutionChanged(resolution->CurrentState());
  }
}

// --- The panel

void TimelineView::Show(bool p_withAnim, Callback<> p_callback) {
  // Active before the slide starts, as Move switches the root off at the end of hiding.
  _ParentRoot->Object().SetActive(true);
  _OpenTimelineBtn->Object().SetActive(false);
  ShowBackground(true);
  Move(true, p_withAnim, std::move(p_callback));
}

void TimelineView::Hide(bool p_withAnim, bool p_comesBack, Callback<> p_callback) {
  // While it comes back with other content, the background and the close button stay and the open
  // button stays away, so nothing flickers between the two slides.
  _OpenTimelineBtn->Object().SetActive(!p_comesBack);
  ShowBackground(p_comesBack);
  // At share 0 there is nothing to slide out, so the animation is skipped and the callback runs
  // before Hide returns.
  Move(false, p_withAnim && _share > 0, std::move(p_callback));
}

void TimelineView::ShowBackground(bool p_show) {
  _Background->SetActive(p_show);
  _CloseTimelineBtn->Object().SetActive(p_show);
}

void TimelineView::Move(bool p_show, bool p_withAnim, Callback<> p_callback) {
  _move.Kill();
  _ParentCanvasGroup->SetInteractable(p_show);  // what leaves can't be tapped
  const auto end = [this, p_show, p_callback] {
    if (!p_show) _ParentRoot->Object().SetActive(false);
    if (p_callback) p_callback();
  };
  if (!p_withAnim) {
    SetShare(p_show ? 1 : 0);
    return end();
  }
  constexpr float Seconds = 0.3f;
  // Starts from the present share, so a panel caught halfway turns round without a jump: hidden at
  // 0.4, it goes from 0.4 to 0.
  _move = Tween::Run(*this, _share, p_show ? 1.0f : 0.0f, Seconds, [this](float p_share) { SetShare(p_share); });
  _move.With(p_show ? Ease::OutCubic : Ease::InCubic).OnDone(*this, end);
}

void TimelineView::SetShare(float p_share) {
  _share = p_share;
  // It leaves by a whole height of the screen's room, measured anew since the device may have been turned.
  const float way = _ParentRoot->Parent()->Height();
  // With a height of 800, share 0.25 puts it at -600, and share 1 at 0, its resting place.
  _ParentRoot->SetAnchoredPosition({_ParentRoot->AnchoredPosition().x, (p_share - 1) * way});
  _ParentCanvasGroup->SetAlpha(p_share);
}

void TimelineView::OnShowClicked() {
  // Asked before ShowAttention, which may switch the ring off. Once set, the flag stays for the
  // life of this view and keeps the ring quiet through later breaks.
  if (_OpenTimelineBtnAnimator->IsOn()) _timelineClickedDuringAnim = true;
  ShowAttention();
  Analytics::LogEvent("Quillmar_Show_Timeline");
  if (const auto ui = UIManager::Instance()) ui->OnTimelineShowHideClicked(true);
}

void TimelineView::OnHideClicked() {
  Analytics::LogEvent("Quillmar_Hide_Timeline");
  if (const auto ui = UIManager::Instance()) ui->OnTimelineShowHideClicked(false);
}

void TimelineView::ShowHideBtn(bool p_show) {
  constexpr float Seconds = 0.3f;
  _fadeTweenBtn.Kill();
  // Needed in both directions: a fade out must be seen too, and the buttons are switched off only
  // at its end. Taps are refused from the start of it.
  _OpenCloseBtnsCanvasGroup->Object().SetActive(true);
  _OpenCloseBtnsCanvasGroup->SetInteractable(p_show);
  _fadeTweenBtn = Tween::To(*_OpenCloseBtnsCanvasGroup, Animated::Alpha, p_show ? 1.0f : 0.0f, Seconds)
                      .With(Ease::Linear)
                      .OnDone(*this, [this, p_show] { _OpenCloseBtnsCanvasGroup->Object().SetActive(p_show); });
}

// --- What is on it

void TimelineView::ShowOnly(const Ref<SceneObject>& p_content) {
  for (const auto& content : {_Loading, _Placeholder, _SetViewRoot}) content->SetActive(content == p_content);
}

void TimelineView::ShowMatchPlaceholder() {
  Kit::Translate(*_PlaceholderTextDesc, "Timeline_Placeholder_Desc_Match");
  ShowOnly(_Placeholder);
}

void TimelineView::ShowSetPlaceholder() {
  Kit::Translate(*_PlaceholderTextDesc, "Timeline_Placeholder_Desc_Set");
  ShowOnly(_Placeholder);
}

void TimelineView::UpdateView(const match::Set& p_set) {
  ShowOnly(_SetViewRoot);
  // With no view selected the data is dropped, not kept for a later choice.
  if (_selectedSetView) _selectedSetView->SetInfos(p_set);
}

void TimelineView::SetSelectedSet(const std::string& p_setId) {
  // Choosing the same set again keeps its scroll position.
  if (_selectedSetView && _selectedSetView->SetId == p_setId) return;
  for (const auto& view : _SetViewObjects) {
    const bool isSelected = view->SetId == p_setId;
    // The view that is left goes back to its top, which also withdraws a scroll it was still
    // waiting to make.
    if (!isSelected && view == _selectedSetView) view->ScrollToTop();
    view->Object().SetActive(isSelected);
  }
  const auto selected =
      std::ranges::find_if(_SetViewObjects, [&](const auto& p_view) { return p_view->SetId == p_setId; });
  // An id that no view has leaves every view hidden and none selected.
  _selectedSetView = selected == _SetViewObjects.end() ? Ref<TimelineSetView>() : *selected;
}

void TimelineView::SetDeactivated(bool p_deactivated) {
  _ActivatedRoot->SetActive(!p_deactivated);
  _DeactivatedRoot->SetActive(p_deactivated);
}

void TimelineView::SetKeyPointsToggleVisible(bool p_visible) {
  _KeyPointsToggleParent->SetActive(p_visible);
}

void TimelineView::OnResolutionChanged(ScreenState p_state) {
  _KeyPointsToggleText->Object().SetActive(p_state == ScreenState::Medium || p_state == ScreenState::Big);
}

void TimelineView::SetKeyPointsToggleOn(bool p_on, bool p_notify) {
  _KeyPointsToggle->SetIsOn(p_on, p_notify);
}

void TimelineView::ApplyKeyPointsFilter(bool p_on, bool p_withAnim) {
  for (const auto& view : _SetViewObjects) {
    // Each view takes the filter, so a change of set finds it in the same state; movement is spent
    // on the selected one alone.
    view->ApplyKeyPointsFilter(p_on, p_withAnim && view == _selectedSetView);
  }
}

void TimelineView::ScrollToPlayedPoint() {
  // Views that are hidden or lack the row keep the request until they can answer it.
  for (const auto& view : _SetViewObjects) view->ScrollToPlayedPoint();
}

void TimelineView::ScrollAllToTop() {
  for (const auto& view : _SetViewObjects) view->ScrollToTop();
}

// --- The button's call for attention

void TimelineView::BreakAnimationHandle(BreakStatus p_status) {
  // Kept because a change of the UI mode asks ShowAttention again without naming a status.
  _breakStatus = p_status;
  ShowAttention();
}

void TimelineView::ShowAttention() {
  const auto ui = UIManager::Instance();
  const bool isMain = ui && ui->CurrentUIMode() == UIMode::Main;
  // The ring runs in the main mode, during a break, and until somebody has clicked the button
  // while it ran.
  _OpenTimelineBtnAnimator->SetOn(isMain && _breakStatus != BreakStatus::None && !_timelineClickedDuringAnim);
}

}  // namespace orlax
