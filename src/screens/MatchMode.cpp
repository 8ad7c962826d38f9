/*
 * Assembles the 3D mode of a match from two halves: the court, whose controllers sit on one object
 * named "3D", and the screen, whose panels are made by a template. MakeMatchMode builds the screen
 * early, because breaks, score and cameras attach to objects in it. PitchManager and UIManager
 * collect the controllers of their half, and OrlaxMode3DController receives both at the end. A
 * host's panel waits in a process-wide function until a screen is built.
 */
#include "screens/MatchMode.h"

#include "app_shell/views/ClearModeManager.h"
#include "court/angles/MultiAnglesController.h"
#include "engine/core/ProcessWide.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/render/Camera.h"
#include "screens/CourtBreaks.h"
#include "screens/CourtCameras.h"
#include "screens/CourtMarks.h"
#include "screens/MainButtons.h"
#include "screens/MatchTemplates.h"
#include "screens/Popup.h"
#include "screens/ReplayPanel.h"
#include "screens/ScoreTemplate.h"
#include "screens/StatisticsTemplates.h"
#include "screens/TimelineTemplates.h"
#include "screens/TrackingLoss.h"
#include "screens/View.h"
#include "stats3d/IStatisticsChoices.h"
#include "stats3d/KrondoVisusController.h"
#include "stats3d/ThreeDStatsController.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "tennis_experience/KrondoTrackingController.h"
#include "tennis_experience/MainScreenController.h"
#include "tennis_experience/OrlaxMode3DController.h"
#include "tennis_experience/PitchManager.h"
#include "tennis_experience/ReplayPointController.h"
#include "tennis_experience/ScoreboardController.h"
#include "tennis_experience/TrackingErrorController.h"
#include "tennis_experience/UIManager.h"
#include "tennis_experience/breaks/BroadcastTimeoutController.h"
#include "timeline/TimelineController.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

namespace {

// Empty until SetHostPanel is called, which AddPanels checks for. A later call replaces the
// function, and screens that already exist keep what they have.
ProcessWide<std::function<void(SceneObject&)>> s_hostPanel;

/// Holds the camera in one place.
class FixedView final : public Component {
 public:
  explicit FixedView(MatchView p_view) : _view(p_view) {}

  // Sets the camera anew at each late step, so it follows a moving player. Without a camera or a
  // players controller the step does nothing.
  void OnLateStep() override {
    const Ref<Camera> camera = Camera::Main();
    const auto players = Builder<TrackingPlayersController>::GetInstance(Instances::Match);
    if (!camera || !players) return;
    // As long as nobody is on the pitch, the Player view falls through to the picture from the
    // side.
    if (_view == MatchView::Player && players->PlayersOnPitch.Count() > 0) {
      const Vector3 player = players->PlayersOnPitch[0]->Object().Position();
      // Puts the camera on the side towards the middle: for a player at x = -4 it stands at -0.8,
      // for one at 4 at 0.8. The offset along z turns with it, so the view is diagonal in both
      // cases.
      const float side = player.x < 0 ? 3.2f : -3.2f;
      Look(*camera, {{player.x + side, 1.6f, player.z - side}, {player.x, 1.1f, player.z}, 32, 20});
    } else {
      Look(*camera, {{0, 11.5f, -21}, {0, 0, 1.5f}, 39, 76});
    }
  }

 private:
  MatchView _view;
};

/// All panels of the screen, from the back to the front: one line and one file each. The angle buttons lie behind them
/// at 0, loading screen and exit button in front at 1000.
void AddPanels(SceneObject& p_screen, UIManager& p_manager) {
  const auto room = [&](const char* p_name, int p_order) -> SceneObject& {
    return Kit::ScreenOn(SceneObject::Create(p_name, &p_screen), p_order);
  };
  p_manager.TrackingErrorController = AddTrackingLoss(p_screen, 2);
  p_manager.MainScreenController = AddMainButtons(p_screen, 10);
  // Needs both controllers, so it can't move above either of the two calls that make them.
  p_manager.MainScreenController->_TrackingErrorRoot = p_manager.TrackingErrorController->Object();
  p_manager.ThreeDStatsController = AddStatisticsMenu(room("Statistics menu", 15), TennisStatisticsChoices());
  AddBroadcasterCard(room("Broadcaster", 18));
  p_manager.ReplayPointController = AddReplayPanel(room("Replay panel", 20));
  p_manager.TimelineController = AddTimeline(room("Timeline panel", 40));
  if (*s_hostPanel) (*s_hostPanel)(room("Host panel", 50));
  AddPopup(p_screen, 60);
}

const Template<UIManager> s_screen("Screen", [](SceneObject& p_root, UIManager& p_manager) {
  // Set first, since AddPanels is given this object as the parent of the panels.
  p_manager.Screen = SceneObject::Create("Panels", &p_root);
  AddPanels(*p_manager.Screen, p_manager);
});

}  // namespace

void SetHostPanel(std::function<void(SceneObject&)> p_add) {
  *s_hostPanel = std::move(p_add);
}

OrlaxMode3DController& MakeMatchMode(MatchView p_view) {
  SceneObject& object = SceneObject::Create("3D");
  object.AddComponent<KrondoSynchroController>();
  auto& court = object.AddComponent<PitchManager>();
  court.TrackingController = object.AddComponent<KrondoTrackingController>();
  UIManager& screen = s_screen.Make();
  court.PersistentController = AddCourtMarks(object);
  // The timeout controller is looked up in the screen's tree and has to exist there, which is why
  // the screen is made before the breaks.
  court.BreaksController = AddBreaks(object, *screen.Object().GetComponentInTree<BroadcastTimeoutController>(true));
  object.AddComponent<ClearModeManager>();
  // The score belongs to PitchManager but is drawn on the screen; its order of 5 puts it between
  // the tracking loss at 2 and the main buttons at 10.
  court.ScoreboardController = AddScore(Kit::ScreenOn(SceneObject::Create("Score", &*screen.Screen), 5));
  // Links the two halves: an error found by the screen's controller reaches the court's
  // scoreboard.
  screen.TrackingErrorController->OnErrorTracking.Add(*court.ScoreboardController, &ScoreboardController::ShowLost);
  court.VisusController = AddCourtStatistics(object, TennisStatisticsChoices());
  // Only this view gets the angle cameras, and their buttons go below the group of the main
  // buttons. The other views get a FixedView instead, and MultiAnglesController isn't set here.
  if (p_view == MatchView::Broadcast) {
    court.MultiAnglesController = MakeCourtCameras(&screen.MainScreenController->_MainButtonsCanvasGroup->Object());
  } else {
    object.AddComponent<FixedView>(p_view);
  }

  auto& mode = object.AddComponent<OrlaxMode3DController>();
  mode.PostLoadingMatchController = object.AddComponent<Mode3DPostLoadingMatchController>();
  // Court and screen are both handed over as IModePart, the interface they share.
  mode.PitchManager = Ref<IModePart>(court);
  mode.UIManager = Ref<IModePart>(screen);
  mode.Athletes = &MatchAthletes;
  return mode;
}

}  // namespace orlax
