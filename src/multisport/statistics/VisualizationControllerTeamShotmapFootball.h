#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/cameras/CameraBrain.h"
#include "foundation/SelectionController.h"
#include "match_data/models/MatchEventModels.h"
#include "multisport/Visualization.h"
#include "multisport/data/EventsSoFar.h"

namespace orlax {

class Canvas3DStatsController;
class GoalmouthPositionController;
class GrowingLine;
class ShotPinControllerFootball;
class StatisticsView;

/// The event of the match that a person has tapped.
using MatchEventSelection = SelectionController<std::shared_ptr<const match::MatchEvent>>;

/// All shots of a team up to what the picture shows, with where they were taken; new ones join them. A tap on one
/// selects its event, which flies the picture behind it and shows where it went; a second tap goes back.
/// `OnDataReceived` takes such a `match::FootBallMatchEvent` too, and anything else goes back to all shots.
class VisualizationControllerTeamShotmapFootball final : public VisualizationControllerTeam {
 public:
  // Set by the template
  Ref<GoalmouthPositionController> _GoalmouthPosition;
  Template<ShotPinControllerFootball> _PinTemplate;
  Ref<SceneObject> _ShotPinsRoot;  // in the middle of the pitch, x to the goal that the team attacks
  Ref<GrowingLine> _Trail;
  Color _GoalColor;
  Ref<Canvas3DStatsController> _StatsPanel;
  Ref<StatisticsView> _MainView;
  Ref<StatisticsView> _WholeView;  // takes its place where it would leave out a shot
  float _PinAppearanceDelay = 0.03f;
  CameraBlend _CameraBlend{1, Ease::InOutSine};
  float _SelectAnimBlendThreshold = 0.85f;  // share of the flight after which the ball flies

  void Release() override { Hide(); }
  void Show() override;
  void Hide() override;
  void LoadTranslation() override;
  void ChangeTeamSelected(const match::Team& p_team) override;
  void OnDataReceived(const std::any& p_data) override;
  /// The main one, unless it leaves out a shot. To be called again when the screen is turned.
  void ChooseView();

 private:
  using EventPtr = std::shared_ptr<const match::MatchEvent>;

  void OnEventsReceived(const DataCollection& p_events);
  void ShowPinsForCurrentTeam();

  void OnPinClicked(const match::FootBallMatchEvent& p_event);
  void OnEventSelected(const EventPtr& p_event, const SelectionInfo& p_info);
  void OnEventUnSelected(const EventPtr& p_event, const UnselectionInfo& p_info);
  void SelectPin(const std::string& p_eventId);
  void HideShot();
  void ActivateMainView();
  void ShowStatsPanel();
  /// Some services tell where on the pitch shots were taken, and teams change ends.
  bool IsForOtherEnd(const match::FootBallMatchEvent& p_event) const;
  /// In the middle of the goal that a shot went to.
  void PositionGoalmouth(const match::FootBallMatchEvent& p_event);
  void RenderTrail(const ShotPinControllerFootball& p_pin);

  std::vector<match::FootBallMatchEvent> _shotEvents;  // of both teams, by time
  bool _haveShotsCome = false;
  std::string _currentTeamId;
  std::vector<Ref<ShotPinControllerFootball>> _shotPins;  // grows as needed
  std::size_t _pinCount = 0;                              // how many of them are in use
  std::array<int, 3> _figures{};                          // on the panel
  std::string _chosenEventId;                             // its pin may still have to come
  Ref<ShotPinControllerFootball> _currentShotPinController;
  std::optional<CameraBlend> _defaultBlend;  // the picture's own, while this is shown
  EventsSoFar _events;
};

}  // namespace orlax
