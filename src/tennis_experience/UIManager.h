#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "app_shell/config/InternalDataManager.h"
#include "app_shell/modes/OrlaxMode.h"
#include "engine/core/Event.h"
#include "foundation/QuillmarSingleton.h"
#include "tennis_experience/IThreeDStatsController.h"
#include "tennis_experience/ITimelineController.h"
#include "tennis_experience/Modes.h"

namespace orlax {

class MainScreenController;
class ReplayPointController;
class TrackingErrorController;

/// Owns the state of the screen: the match, its statistics, or one of its points again. Buttons call its operations;
/// who shows something follows its events and asks for the rest:
///
///   UIManager::Instance()->UIModeChangedEvent.Add(*this, &Breaks::OnUIModeChanged);
///   UIManager::Instance()->OnPointClicked({setId, gameId, point});
class UIManager final : public QuillmarSingleton<UIManager>, public IModePart {
 public:
  // Set by the scene
  Ref<SceneObject> Screen;  // all panels are below it
  Ref<ITimelineController> TimelineController;
  Ref<IThreeDStatsController> ThreeDStatsController;
  Ref<orlax::MainScreenController> MainScreenController;
  Ref<orlax::ReplayPointController> ReplayPointController;
  Ref<orlax::TrackingErrorController> TrackingErrorController;

  // Raised with the new state in place already
  Event<UIMode> UIModeChangedEvent;
  /// Whether the timeline opens, and whether the match is on the screen.
  Event<bool, bool> OnTimelineShowHideClickedEvent;
  /// Also the name of the statistic that is shown.
  Event<PlayerSelected, const std::string&> PlayerSelectedChangedEvent;
  Event<FilterSetId> FilterSetId3DStatChangedEvent;
  Event<const std::string&> ThreeDStatChangedEvent;
  Event<const std::string&> SameThreeDStatClickedEvent;

  /// After the court manager's.
  void Init() override;
  void OnShowMode();
  void OnHideMode();

  UIMode CurrentUIMode() const { return _currentUIMode; }
  bool IsTimelineVisible() const { return _timelineVisible; }
  PlayerSelected CurrentPlayerSelected() const { return _currentPlayerSelected; }
  FilterSetId CurrentFilterSetId3DStat() const { return _currentFilterSetId3DStat; }
  const std::string& CurrentThreeDStat() const { return _currentThreeDStat; }
  /// As the screen names it.
  std::string GetCurrentVisuName() const;

  // --- Ways between the modes

  void OnShow3DStatsClicked();
  /// From the statistics: to the replay that they interrupted, or to the match.
  void OnBackToMainStateClicked();
  void OnPointClicked(const PointInfos& p_point);
  void OnBackMainMode();
  void OnTimelineShowHideClicked(bool p_show);

  // --- During a replay

  bool HasNextPoint() const;
  void OnGoToNextPoint();
  void OnGoToPreviousPoint();
  /// The point is over and no other follows.
  void OnStopNextPoint();

  // --- Choices of the statistics

  void OnThreeDStatClicked(const std::string& p_statId);
  void OnFilter3DStatClicked(FilterSetId p_filter);
  void OnPlayerClicked(PlayerSelected p_player);

  void OnStart() override;
  void OnDestroy() override;

 private:
  void SetUIMode(UIMode p_mode);
  /// Shows of each panel what the present state wants. Runs after every change of it.
  void ShowPanels();
  void ShowTimedStatistic() const;
  Routine EnterStatistics();
  void OnThreeDStatsHidden();
  void SetPoint(const PointInfos& p_point);
  void ShowNeighbours() const;
  void OnReplayFinishedBuffering(std::int64_t p_timestamp);
  void GoTo(std::optional<PointInfos> (ITimelineController::*p_find)(const PointInfos&) const,
            void (orlax::ReplayPointController::*p_enable)(bool));
  void TryAutoStartFirstPointReplay();

  void OnInternalDataChanged(const InternalDataModel& p_data);
  void OnMatchInfosChanged();
  /// The statistics are all that is left.
  void LeaveForStatistics();
  void ShowLivePlayers() const;

  UIMode _currentUIMode = UIMode::Main;
  bool _timelineVisible = false;
  bool _animOnGoing = false;  // on the way to or from the statistics
  Task<> _entering;           // the statistics, while the screen before them fades
  bool _matchSuspended = false;
  InternalDataModel _lastInternalData;

  PlayerSelected _currentPlayerSelected = PlayerSelected::VS;
  FilterSetId _currentFilterSetId3DStat = FilterSetId::All;
  std::string _currentThreeDStat = "Stat1";  // the first in the menu
};

}  // namespace orlax
