/*
 * Decides which parts of the match screen are to be seen and moves between the main view, the
 * replay of a point and the 3D statistics. Clicks, the operator's switches and match news change a
 * few shared fields, above all `_currentUIMode`, `_timelineVisible` and `_animOnGoing`, and
 * `ShowPanels` then derives the visible panels from them. `_animOnGoing` locks the ways between
 * modes while the statistics come or go. `Init` must have run first, as it connects the events
 * that drive all this. Timeline, statistics and main screen may each be missing, whereas the
 * replay controller is required.
 */
#include "tennis_experience/UIManager.h"

#include <utility>

#include "app_shell/MatchData.h"
#include "app_shell/analytics/Analytics.h"
#include "app_shell/views/ClearModeManager.h"
#include "engine/loop/Waits.h"
#include "foundation/Builder.h"
#include "foundation/RoutineManager.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "tennis_experience/KrondoTrackingController.h"
#include "tennis_experience/MainScreenController.h"
#include "tennis_experience/PitchManager.h"
#include "tennis_experience/PopupController.h"
#include "tennis_experience/PopupErrorController.h"
#include "tennis_experience/ReplayPointController.h"
#include "tennis_experience/TrackingErrorController.h"
#include "tennis_experience/breaks/BreaksController.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

namespace {

constexpr const char* s_timedStatistic = "Quillmar_Timed_3D_Stats";

// Does nothing in a scene without popups. The action is handed over only on showing.
void ShowPopup(AvailablePopup p_popup, bool p_show, Callback<> p_action = {}) {
  const auto popups = PopupController::Instance();
  if (!popups) return;
  if (p_show) {
    popups->Show(p_popup, std::move(p_action));
  } else {
    popups->Hide(p_popup);
  }
}

}  // namespace

void UIManager::OnStart() {
  OnHideMode();  // only now, so that all panels have woken
}

void UIManager::Init() {
  if (TimelineController) {
    TimelineController->Init();
    TimelineController->NeighboursChanged.Add(*this, &UIManager::ShowNeighbours);
  }
  if (ThreeDStatsController) ThreeDStatsController->Init();
  if (MainScreenController) MainScreenController->Init();
  ReplayPointController->Init();
  if (TrackingErrorController) TrackingErrorController->Init();
  auto& network = Object().AddComponent<PopupErrorController>();
  network.TogglePopupEvent.Add(*this, [](bool p_isOffline) { ShowPopup(AvailablePopup::Offline, p_isOffline); });
  network.Init();
  KrondoTrackingController::Instance()->OnReplayFinishedBuffering.Add(*this, &UIManager::OnReplayFinishedBuffering);
  if (const auto clear = ClearModeManager::Instance()) {
    clear->ClearModeTrigger.Add(*this, [this](bool) { ShowPanels(); });
  }
  if (const auto popups = PopupController::Instance()) popups->ShownChanged.Add(*this, &UIManager::ShowPanels);
  // Once all parts of the scene are ready.
  const auto follow = [this] {
    const auto switches = InternalDataManager::Instance();
    if (!switches) return;
    OnInternalDataChanged(switches->InternalData());
    switches->OnInternalDataChanged.Add(*this, &UIManager::OnInternalDataChanged);
  };
  RoutineManager::Instance()->DelayAFrameOneCallOnly({*this, follow}, "UIManager_InternalData");
  OnMatchInfosChanged();
  TennisMatchInfosController::OnMatchInfoChanged().Add(*this, [this](const auto&) { OnMatchInfosChanged(); });
  ShowPanels();
  // Comes last, since it may lead to a replay, which needs the controllers set up above.
  TryAutoStartFirstPointReplay();
}

void UIManager::OnDestroy() {
  Analytics::StopTimedEventState(s_timedStatistic);
  QuillmarSingleton::OnDestroy();
}

void UIManager::OnShowMode() {
  Screen->SetActive(true);
}

void UIManager::OnHideMode() {
  Screen->SetActive(false);
}

// --- What is to be seen

void UIManager::SetUIMode(UIMode p_mode) {
  // Asking for the current mode again does nothing, so listeners hear of real changes only. The
  // field is already new when the lines below and the listeners read it.
  if (std::exchange(_currentUIMode, p_mode) == p_mode) return;
  ShowTimedStatistic();
  // A replay ends by itself, and nobody has touched the screen for as long as it was.
  const auto clear = ClearModeManager::Instance();
  if (p_mode == UIMode::Main && clear) {
    clear->Show();
    clear->StartClearModeCountdown();
  }
  UIModeChangedEvent.Raise(p_mode);
}

void UIManager::ShowPanels() {
  // The mode changes only after the short delay in `EnterStatistics`. Counting the running routine
  // hides the court's controls from the click on.
  const bool isStatistics = _currentUIMode == UIMode::ThreeDStats || _entering.IsRunning();
  const bool isCourt = !isStatistics && !_timelineVisible;
  const auto clear = ClearModeManager::Instance();
  // Clear mode matters in the main view alone; during a replay the buttons stay.
  const bool isClear = _currentUIMode == UIMode::Main && clear && clear->GetClearModeState();
  // Without players and timeline nothing leads back from the statistics.
  const bool hasWayBack = !InternalDataManager::IsDeactivated(InternalDataModel::TrackingAndTimeline);
  // Beside a message, the exit would look as if it closed it. Being offline can't be closed.
  const auto popups = PopupController::Instance();
  const bool hasMessage =
      popups && popups->Shown() != AvailablePopup::None && popups->Shown() != AvailablePopup::Offline;
  // The exit belongs to the court. The statistics get it only when the operator has switched off
  // players and timeline, and any message except the offline one takes it away.
  const bool hasExit = !hasMessage && (isCourt || (isStatistics && !hasWayBack));
  if (MainScreenController) {
    MainScreenController->Show({.view = isCourt, .buttons = isCourt && !isClear, .exit = hasExit});
  }
  if (TimelineController) TimelineController->ShowHideBtn(isCourt && !isClear);
  ReplayPointController->ShowHide(isCourt && _currentUIMode == UIMode::ReplayPoint);
}

void UIManager::ShowTimedStatistic() const {
  const bool isShown = _currentUIMode == UIMode::ThreeDStats;
  Analytics::SetTimedEventState(s_timedStatistic, isShown ? GetCurrentVisuName() : std::string());
}

// --- Ways between the modes

void UIManager::OnShow3DStatsClicked() {
  // The lock is taken here and released when `ShowWithAnim` reports its end, so a second tap in
  // between is ignored.
  if (_animOnGoing || _currentUIMode == UIMode::ThreeDStats || !ThreeDStatsController) return;
  Analytics::LogEvent("Quillmar_Show_3D_Visu_Menu");
  _animOnGoing = true;
  const auto* match = TennisMatchInfosController::TennisMatchInfos();
  // The way back is asked for only when coming from the main view of a match not known to be over.
  // This has to be read before the routine changes the mode.
  ThreeDStatsController->ShowWayBack(_currentUIMode == UIMode::Main && !(match && match->IsMatchOver()));
  KrondoTrackingController::Instance()->PauseReplayForThreeDStats();
  ReplayPointController->CancelWatchNextRoutine();
  // Started before `ShowPanels`, which checks whether this routine is running.
  _entering = StartRoutine(EnterStatistics());
  ShowPanels();
}

Routine UIManager::EnterStatistics() {
  co_await Seconds(0.3);
  SetUIMode(UIMode::ThreeDStats);
  ThreeDStatsController->ShowWithAnim({*this, [this] { _animOnGoing = false; }});
}

void UIManager::OnBackToMainStateClicked() {
  // The mode stays `ThreeDStats` until the panel has faded; `OnThreeDStatsHidden` then picks the
  // next one.
  if (_animOnGoing || _currentUIMode != UIMode::ThreeDStats) return;
  Analytics::LogEvent("Quillmar_Show_Main_View");
  _animOnGoing = true;
  ThreeDStatsController->HideWithAnim({*this, &UIManager::OnThreeDStatsHidden});
}

void UIManager::OnThreeDStatsHidden() {
  // The first call leaves this mode, which is what turns the later ones away.
  if (_currentUIMode != UIMode::ThreeDStats) return;  // called once for each group that fades
  const auto& point = ReplayPointController->CurrentPointInfos();
  // The saved replay is fetched first, so it is cleared even when there is no point to return to.
  if (KrondoTrackingController::Instance()->GetAndClearSavedReplayPoint() && point) {
    SetUIMode(UIMode::ReplayPoint);
    // Passes a copy, because `point` comes from the very controller that `SetPoint` is about to
    // change.
    SetPoint(PointInfos(*point));
  } else {
    SetUIMode(UIMode::Main);
    KrondoSynchroController::Instance()->GoToLive();
  }
  _animOnGoing = false;
  ShowPanels();
}

void UIManager::OnPointClicked(const PointInfos& p_point) {
  if (_animOnGoing) return;  // a tap just before the way to the statistics
  // Hides the timeline directly instead of through `OnTimelineShowHideClicked`, so
  // `OnTimelineShowHideClickedEvent` isn't raised for a chosen point.
  if (_timelineVisible) TimelineController->Hide(true, false);
  _timelineVisible = false;
  SetUIMode(UIMode::ReplayPoint);
  SetPoint(p_point);
  ShowPanels();
}

void UIManager::OnBackMainMode() {
  if (_currentUIMode != UIMode::ReplayPoint || _animOnGoing) return;
  // The mode changes first, so a late `OnReplayFinishedBuffering` finds no replay to follow up.
  SetUIMode(UIMode::Main);
  ReplayPointController->StopReplay();
  KrondoSynchroController::Instance()->GoToLive();
  ShowPanels();
}

void UIManager::OnTimelineShowHideClicked(bool p_show) {
  // Asking for the state it already has is ignored, which lets `LeaveForStatistics` close the
  // timeline without checking whether it is open.
  if (!TimelineController || _animOnGoing || _timelineVisible == p_show) return;
  _timelineVisible = p_show;
  const bool isMain = _currentUIMode == UIMode::Main;
  if (p_show) {
    TimelineController->Show(true, true);
  } else {
    TimelineController->Hide(true, false);
  }
  OnTimelineShowHideClickedEvent.Raise(p_show, isMain);
  // In the main view the lists return to the top, and opening selects the current set. During a
  // replay, opening goes to the played point and its set, and closing leaves the lists where they
  // are.
  if (isMain) {
    TimelineController->ScrollAllToTop();  // a replay may have left it at its point
    if (p_show) TimelineController->SelectCurrentSet();
  } else if (p_show) {
    TimelineController->ScrollToPlayedPoint();
    const auto& point = ReplayPointController->CurrentPointInfos();
    if (point) TimelineController->SelectSet(point->SetId);
  }
  ShowPanels();
}

// --- What the operator switches, and the match itself

void UIManager::OnInternalDataChanged(const InternalDataModel& p_data) {
  // Keeps the earlier switches for comparison. Popups and buttons react only to a switch that has
  // flipped, so news about one feature doesn't bring back the message of another.
  const InternalDataModel before = std::exchange(_lastInternalData, p_data);
  const auto hasChanged = [&](std::string_view p_feature) {
    return before.IsFeatureDeactivated(p_feature) != p_data.IsFeatureDeactivated(p_feature);
  };
  if (hasChanged(InternalDataModel::ThreeDStat)) {
    const bool isOff = p_data.IsFeatureDeactivated(InternalDataModel::ThreeDStat);
    if (MainScreenController) MainScreenController->EnableThreeDStatButton(!isOff);
    // The message about the statistics carries the way back to the main view, which does nothing
    // if the statistics aren't open.
    ShowPopup(AvailablePopup::ThreeDStat, isOff, {*this, &UIManager::OnBackToMainStateClicked});
  }
  if (hasChanged(InternalDataModel::Tracking)) {
    ShowPopup(AvailablePopup::Tracking, p_data.IsFeatureDeactivated(InternalDataModel::Tracking));
  }
  const bool isAll = hasChanged(InternalDataModel::TrackingAndTimeline);
  if (isAll) {
    const bool isOn = !p_data.IsFeatureDeactivated(InternalDataModel::TrackingAndTimeline);
    if (ThreeDStatsController) ThreeDStatsController->EnableLiveModeButton(isOn);
    KrondoTrackingController::Instance()->EnableTrackingReplayFeature(isOn);
    ShowPopup(AvailablePopup::TrackingAndTimeline, !isOn, {*this, &UIManager::LeaveForStatistics});
  }
  // Both switches bear on the live players, so a change of either one asks again whether they can
  // be shown.
  if (isAll || hasChanged(InternalDataModel::Tracking)) ShowLivePlayers();
  if (TrackingErrorController) {
    // Unlike the popups above, this and the breaks are set on each call, changed or not.
    TrackingErrorController->SetActivated(!p_data.IsFeatureDeactivated(InternalDataModel::PopupErrorTracking));
  }
  if (const auto breaks = BreaksController::Instance()) {
    breaks->SetFeatureDeactivated(p_data.IsFeatureDeactivated(InternalDataModel::Breaks));
  }
  ShowPanels();
}

void UIManager::OnMatchInfosChanged() {
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  const bool isSuspended = infos && infos->IsSuspended();
  // Match news comes for many reasons; only the start or end of a suspension goes further.
  if (std::exchange(_matchSuspended, isSuspended) == isSuspended) return;
  ShowLivePlayers();
  ShowPopup(AvailablePopup::Suspended, isSuspended);
}

// The order matters: the timeline closes, a running replay ends, and only then do the statistics
// open. Each step returns early if it has nothing to do. When the statistics are already open
// `OnBackMainMode` does nothing, so the saved replay is cleared separately, and leaving them later
// goes to the live match.
void UIManager::LeaveForStatistics() {
  OnTimelineShowHideClicked(false);
  OnBackMainMode();
  KrondoTrackingController::Instance()->GetAndClearSavedReplayPoint();  // they may cover a replay already
  OnShow3DStatsClicked();
}

void UIManager::ShowLivePlayers() const {
  const bool isOn = KrondoTrackingController::Instance()->CanPlayLiveTracking();
  PitchManager::Instance()->EnableLiveTrackingFeature(isOn, true);
}

// --- One point after the other

void UIManager::SetPoint(const PointInfos& p_point) {
  if (TimelineController && TimelineController->KeyPointsFeatureEnabled() && p_point.GamePoint.isHotPoint) {
    Analytics::LogEvent("Quillmar_Played_KeyPoint");
  }
  ReplayPointController->SetPoint(p_point);
  // Needs the new point in the controller, since it reads `CurrentPointInfos`.
  ShowNeighbours();
  KrondoSynchroController::Instance()->StartReplayPoint(p_point.GamePoint);
}

bool UIManager::HasNextPoint() const {
  const auto& point = ReplayPointController->CurrentPointInfos();
  return TimelineController && point && !TimelineController->IsLastOfSet(*point);
}

// Also called when the timeline reports changed neighbours. Both buttons stop at the limits of the
// set, and without a timeline both are off.
void UIManager::ShowNeighbours() const {
  const auto& point = ReplayPointController->CurrentPointInfos();
  if (!point) return;
  ReplayPointController->EnablePrevious(TimelineController && !TimelineController->IsFirstOfSet(*point));
  ReplayPointController->EnableNext(HasNextPoint());
}

void UIManager::OnReplayFinishedBuffering(std::int64_t) {
  const auto& point = ReplayPointController->CurrentPointInfos();
  if (_currentUIMode != UIMode::ReplayPoint || !point) return;
  const match::GamePoint& played = point->GamePoint;
  // The length runs from the start including its offset to the end, in milliseconds. From 100000
  // to 112500 that is 12500, passed on as 12.5 seconds.
  const std::int64_t length = played.end.timestamp.ToMilliseconds() - played.StartTimestampWithOffset();
  ReplayPointController->WaitForWatchNextAppearance(static_cast<double>(length) * 0.001);
  // Tells the rally session where the following point starts before anybody asks for it, so the
  // seek doesn't come unannounced.
  if (const auto next = TimelineController ? TimelineController->GetNextPoint(*point) : std::nullopt) {
    TrackingApiManager::Instance()->ExpectSeek(Instances::Rally, next->GamePoint.StartTimestampWithOffset());
  }
}

// One path for both directions: the first pointer finds the neighbour, the second names the button
// to disable if there is none. `orlax::` is needed because the member `ReplayPointController`
// hides the class of that name.
void UIManager::GoTo(std::optional<PointInfos> (ITimelineController::*p_find)(const PointInfos&) const,
                     void (orlax::ReplayPointController::*p_enable)(bool)) {
  const auto& point = ReplayPointController->CurrentPointInfos();
  if (!TimelineController || !point) return;
  if (const auto found = ((*TimelineController).*p_find)(*point)) {
    SetPoint(*found);
  } else {
    ((*ReplayPointController).*p_enable)(false);
  }
}

void UIManager::OnGoToNextPoint() {
  GoTo(&ITimelineController::GetNextPoint, &orlax::ReplayPointController::EnableNext);
}

void UIManager::OnGoToPreviousPoint() {
  GoTo(&ITimelineController::GetPreviousPoint, &orlax::ReplayPointController::EnablePrevious);
}

void UIManager::OnStopNextPoint() {
  const auto& point = ReplayPointController->CurrentPointInfos();
  const auto* match = TennisMatchInfosController::TennisMatchInfos();  // the other one may not know the score
  // Only a point from the current set of a finished match leads back to the main view. If the
  // match ended in set 3, a point of set 3 does so and one of set 2 doesn't. An unknown match or
  // point takes the other branch.
  if (point && match && match->IsMatchOver() && point->SetId == match->GetCurrentSetNumber()) {
    OnBackMainMode();
  } else {
    KrondoSynchroController::Instance()->StartReplayPoint(std::nullopt);
  }
}

void UIManager::TryAutoStartFirstPointReplay() {
  const std::string& replayed = MatchData::Current().PointsReplayModeId;
  if (!TimelineController || (replayed != "AllPoints" && replayed != "KeyPoints")) return;
  const auto* live = TennisMatchInfosController::TennisMatchInfos();
  const auto* match = TennisStaticMatchInfosController::TennisMatchInfos();
  // It is enough that one of the two sources says the match is over; one without infos counts as
  // saying nothing.
  if (!(live && live->IsOver()) && !(match && match->IsOver())) return;
  const auto play = [this](const std::optional<PointInfos>& p_point) {
    // The point may arrive later, so the mode is checked again here. Somebody who has meanwhile
    // opened a replay or the statistics isn't pulled away.
    if (p_point && _currentUIMode == UIMode::Main && !_animOnGoing) OnPointClicked(*p_point);
  };
  TimelineController->GetFirstPointOfMatch({*this, play});
}

// --- Choices of the statistics

std::string UIManager::GetCurrentVisuName() const {
  return ThreeDStatsController ? ThreeDStatsController->GetCurrentStatName() : std::string();
}

void UIManager::OnThreeDStatClicked(const std::string& p_statId) {
  // A second click on the chosen statistic raises its own event and is neither logged nor stored.
  if (p_statId == _currentThreeDStat) {
    SameThreeDStatClickedEvent.Raise(p_statId);
    return;
  }
  _currentThreeDStat = p_statId;
  // Raised before logging, because `GetCurrentVisuName` asks the statistics controller and not
  // `_currentThreeDStat`.
  ThreeDStatChangedEvent.Raise(p_statId);
  Analytics::LogEvent("Quillmar_Select_3D_Visu",
                      {{"Visu name", GetCurrentVisuName()}, {"Filter", NameOf(_currentFilterSetId3DStat)}});
  ShowTimedStatistic();
}

void UIManager::OnFilter3DStatClicked(FilterSetId p_filter) {
  // Choosing the same filter again is silent: no event and no log entry.
  if (std::exchange(_currentFilterSetId3DStat, p_filter) == p_filter) return;
  FilterSetId3DStatChangedEvent.Raise(p_filter);
  Analytics::LogEvent("Quillmar_Filter_3D_Visu", {{"Visu name", GetCurrentVisuName()}, {"Filter", NameOf(p_filter)}});
}

void UIManager::OnPlayerClicked(PlayerSelected p_player) {
  // Works like the filter, except that the choice isn't logged and the event also carries the
  // statistic's name.
  if (std::exchange(_currentPlayerSelected, p_player) == p_player) return;
  PlayerSelectedChangedEvent.Raise(p_player, GetCurrentVisuName());
}

}  // namespace orlax
