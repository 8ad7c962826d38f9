/*
 * Joins the reception of sets, the set selector and the view, and answers questions about which
 * point comes before or after another. A chosen set goes through ShowSet to the reception, whose
 * answer returns through OnSetInfosReceived and fills the view or picks a placeholder. The key
 * points' filter is kept here: it changes both what the view lists and which neighbours are found,
 * so NeighboursChanged is raised after a toggle and after each set that arrives. Init has to run
 * first, since it connects these parts.
 */
#include "timeline/TimelineController.h"

#include <algorithm>

#include "app_shell/MatchData.h"
#include "app_shell/analytics/Analytics.h"
#include "app_shell/config/InternalDataManager.h"
#include "app_shell/config/RemoteConfig.h"
#include "engine/loop/Waits.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "tennis_experience/TrackingConstructor.h"
#include "tennis_experience/UIManager.h"
#include "timeline/TimelineSetSelectorController.h"
#include "timeline/TimelineView.h"

namespace orlax {

namespace {

constexpr const char* s_firstSet = "1";

bool IsOpenedForKeyPoints() {
  return MatchData::Current().PointsReplayModeId == "KeyPoints";
}

// Falls back to the first set when there are no match infos, or when the selector has no number
// for the set they name.
std::string CurrentSet() {
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  const std::string set = infos ? infos->GetCurrentSetNumber() : s_firstSet;
  return TimelineSetSelectorController::NumberOf(set) ? set : s_firstSet;
}

}  // namespace

bool TimelineController::KeyPointsFeature() {
  return !RemoteConfig::Current().Modules.hideToggleZorvik;
}

void TimelineController::Init() {
  _TimelineInfosReception->Init({*this, &TimelineController::OnSetInfosReceived});
  const auto streams = Builder<TrackingConstructor>::GetInstance(Instances::Match);
  // Handed over before any set is asked for here, so that points are marked against the recording
  // from the first document on. Without a recording they all count as recorded.
  if (streams && streams->Rally().Recording()) _TimelineInfosReception->SetRecording(*streams->Rally().Recording());
  _TimelineInfosReception->SetReceived.Add(*this, [this] {
    RefreshKeyPointsToggleVisibility();  // the first key point may be in a set that isn't shown
    NeighboursChanged.Raise();
  });
  _TimelineSetSelectorController->Init();
  _TimelineSetSelectorController->SetSelected.Add(*this,
                                                  [this](const std::string& p_setId) { SelectSet(p_setId, true); });
  _View->Init();
  // Connected before the refresh below, which may switch the toggle on by itself.
  _View->KeyPointsToggleValueChanged.Add(*this, &TimelineController::OnKeyPointsFilterToggled);
  RefreshKeyPointsToggleVisibility();
  if (const auto switches = InternalDataManager::Instance()) {
    // The present switches are applied at once; the event brings later changes.
    OnInternalDataReceived(switches->InternalData());
    switches->OnInternalDataChanged.Add(*this, &TimelineController::OnInternalDataReceived);
  }
}

void TimelineController::OnInternalDataReceived(const InternalDataModel& p_data) {
  _View->SetDeactivated(p_data.IsFeatureDeactivated(InternalDataModel::Timeline));
}

// --- The set that is shown

void TimelineController::SelectCurrentSet() {
  SelectSet(CurrentSet());
}

void TimelineController::SelectSet(const std::string& p_setId, bool p_fromTop) {
  // The set changes in the callback of Hide, while the panel is away, so the exchange of content
  // isn't seen. The id is captured by value because the callback may outlive the caller's string.
  _View->Hide(true, true, {*this, [this, p_setId, p_fromTop] {
                             if (p_fromTop) _View->ScrollAllToTop();
                             ShowSet(p_setId);
                             _View->Show(true);
                           }});
}

void TimelineController::ShowSet(const std::string& p_setId) {
  // Stored before ListenToSet, which can call OnSetInfosReceived before it returns, and that
  // compares against this id.
  _currentSelectedSet = p_setId;
  _TimelineSetSelectorController->SetSelectedSet(p_setId);
  _View->SetSelectedSet(p_setId);
  if (!_TimelineInfosReception->FindSet(p_setId)) {
    _View->ShowLoading();
    _TimelineSetSelectorController->SetActive(true);
  }
  _TimelineInfosReception->ListenToSet(p_setId);
}

void TimelineController::OnSetInfosReceived(const match::Set& p_set) {
  // No games in set "1" means that the match hasn't begun, so the selector goes and the match
  // placeholder comes. No games in set "2" only means that this set hasn't begun, and the selector
  // stays.
  const bool isBeforeMatch = p_set.games.empty() && _currentSelectedSet == s_firstSet;
  _TimelineSetSelectorController->SetActive(!isBeforeMatch);
  if (!p_set.games.empty()) {
    _View->UpdateView(p_set);
  } else if (isBeforeMatch) {
    _View->ShowMatchPlaceholder();
  } else {
    _View->ShowSetPlaceholder();
  }
}

// --- Key points

void TimelineController::RefreshKeyPointsToggleVisibility() {
  const bool hasKeyPoints = KeyPointsFeature() && _TimelineInfosReception->HasAnyKeyPoint();
  _View->SetKeyPointsToggleVisible(hasKeyPoints);
  if (hasKeyPoints && !_replayModeToggleForced && IsOpenedForKeyPoints()) {
    // Marked as done because this runs again with every set that arrives; otherwise a user who
    // switched the toggle off would find it on again.
    _replayModeToggleForced = true;
    _View->SetKeyPointsToggleOn(true, true);
  } else if (!hasKeyPoints && _keyPointsFilterOn) {
    // With no key points left, the filter would leave nothing to list or to step to, so flag,
    // toggle and view are all reset, without animation. When a set's arrival led here, the caller
    // raises NeighboursChanged afterwards.
    _keyPointsFilterOn = false;
    _View->SetKeyPointsToggleOn(false, false);
    _View->ApplyKeyPointsFilter(false, false);
  }
}

void TimelineController::OnKeyPointsFilterToggled(bool p_on) {
  // Set before the event, so that listeners asking for the next or previous point already get the
  // new filter's answer.
  _keyPointsFilterOn = p_on;
  _View->ApplyKeyPointsFilter(p_on, true);
  NeighboursChanged.Raise();
  Analytics::LogEvent("Quillmar_Toggle_KeyPoints", {{"State", p_on ? "On" : "Off"}});
}

// --- Points to replay

void TimelineController::OnPointClicked(const PointInfos& p_point) {
  if (const auto ui = UIManager::Instance()) ui->OnPointClicked(p_point);
}

void TimelineController::GetFirstPointOfMatch(Callback<const std::optional<PointInfos>&> p_callback) {
  ShowSet(s_firstSet);
  FindFirstPoint(std::move(p_callback));
}

Task<> TimelineController::FindFirstPoint(Callback<const std::optional<PointInfos>&> p_callback) {
  // Key points may begin in a later set; all points begin in the first, whichever is looked at meanwhile.
  const int last = IsOpenedForKeyPoints() ? TimelineSetSelectorController::NumberOf(CurrentSet()) : 1;
  for (int number = 1; number <= last; ++number) {
    const std::string set = std::to_string(number);
    // Listens without making the set the shown one, so the search doesn't disturb the view.
    _TimelineInfosReception->StartListeningToSet(set);
    // Each set is awaited before the next is tried, or a quick answer from a later set could win
    // over an earlier point.
    co_await Until([&] { return _TimelineInfosReception->HasAnswered(set); });
    if (const auto point = _TimelineInfosReception->GetFirstPoint(set, IsOpenedForKeyPoints())) {
      p_callback(point);
      co_return;
    }
  }
  // No key point was found in any set, so the first replayable point of the first set has to do.
  // The callback gets an empty value if there is none.
  p_callback(_TimelineInfosReception->GetFirstPoint(s_firstSet, false));
}

std::optional<PointInfos> TimelineController::GetNextPoint(const PointInfos& p_point) const {
  // Follows the toggle as it stands now and stays within the point's own set; the result is empty
  // at its end.
  return _TimelineInfosReception->GetNextPoint(p_point, _keyPointsFilterOn);
}

std::optional<PointInfos> TimelineController::GetPreviousPoint(const PointInfos& p_point) const {
  return _TimelineInfosReception->GetPreviousPoint(p_point, _keyPointsFilterOn);
}

match::ScoreInSet TimelineController::GetScoreBefore(const PointInfos& p_point) const {
  const match::Set* set = _TimelineInfosReception->FindSet(p_point.SetId);
  // A set that isn't known gives a default score.
  return set ? set->ScoreBefore(p_point.GameId, p_point.GamePoint.id) : match::ScoreInSet();
}

// --- The panel

void TimelineController::Show(bool p_withAnim, bool, Callback<> p_callback) {
  _View->Show(p_withAnim, std::move(p_callback));
}

void TimelineController::Hide(bool p_withAnim, bool p_keepBackgroundAndCloseButton, Callback<> p_callback) {
  _View->Hide(p_withAnim, p_keepBackgroundAndCloseButton, std::move(p_callback));
}

void TimelineController::ShowHideBtn(bool p_show) {
  _View->ShowHideBtn(p_show);
}

void TimelineController::ScrollToPlayedPoint() {
  _View->ScrollToPlayedPoint();
}

void TimelineController::ScrollAllToTop() {
  _View->ScrollAllToTop();
}

void TimelineController::BreakAnimationHandle(BreakStatus p_status) {
  _View->BreakAnimationHandle(p_status);
}

}  // namespace orlax
