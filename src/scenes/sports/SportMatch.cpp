/*
 * Assembles one team sport's 3D mode as a tree of scene objects and wires its parts together.
 * MakeSportMode creates the mode first, then the cameras, the tips and, where the sport has them,
 * the statistics under a shared screen object. What depends on a match waits in callbacks on the
 * mode's Ready event, so building only registers it. The statistics report back when they are
 * opened or closed, which switches both the mode and the pitch's light.
 */
#include "scenes/sports/SportMatch.h"

#include "court/angles/BroadcastCameraAngle.h"
#include "court/angles/MultiAnglesController.h"
#include "engine/files/Preferences.h"
#include "engine/interface/CanvasGroup.h"
#include "multisport/host/SportMode.h"
#include "multisport/host/SportStatistics.h"
#include "scenes/sports/PlayerCardsTemplate.h"
#include "scenes/sports/SportCameras.h"
#include "scenes/sports/SportMenu.h"
#include "scenes/sports/SportPitches.h"
#include "scenes/sports/SportTemplates.h"
#include "scenes/sports/SportVisualizations.h"
#include "scenes/sports/Tips.h"
#include "tennis_experience/OrlaxMode3DController.h"

namespace orlax {

namespace {

/// The picture goes to whoever has scored.
MultiAnglesController& AddCameras(SportMode& p_mode, CanvasGroup& p_live) {
  auto& cameras = MakeSportCameras(p_mode.Sport, &p_live.Object());
  p_mode.Ready.Add(cameras, [&cameras] {
    cameras.DestroyView();  // of the match before
    cameras.Initialize(MainViewOptions("3D"));
    cameras.ShowSpecificCameraAngle(0);
    const auto overlay = Builder<VisualizationsController>::GetInstance("3D")->PersistentController();
    const auto television = cameras.GetAngle("Broadcast")->VirtualCamera.As<BroadcastCameraAngle>();
    // American football lists no persistent visualisation in VisualizationsOf, so there may be no
    // overlay to listen to.
    if (overlay) overlay->ScorerChangedEvent.Add(*television, &BroadcastCameraAngle::OnCurrentScorerChanged);
  });
  return cameras;
}

/// How the live view is used, when somebody sees one for the first time.
void AddTips(SportMode& p_mode, MultiAnglesController& p_cameras, CanvasGroup& p_live) {
  constexpr const char* seen = "SportTipsSeen";
  // Once the tips have been seen, nothing is built for them. The key is stored only when they are
  // shown, so a session that ends before Ready leaves them for the next one.
  if (Preferences::Has(seen)) return;
  auto& tips = TipsTemplate(p_live);
  p_mode.Ready.Add(tips, [&tips, &p_cameras] {
    constexpr int seconds = 12;
    tips.Init("3D", {p_cameras}, seconds);
    tips.ShowTips();
    Preferences::Set(seen, 1);
  });
}

}  // namespace

OrlaxMode& MakeSportMode(Sport p_sport) {
  SceneObject& object = SceneObject::Create("3D");
  auto& mode = object.AddComponent<SportMode>();
  mode.Sport = p_sport;
  mode.Athletes = [p_sport] { return TeamAthletes(p_sport); };
  mode.Visualizations = &VisualizationsOf(p_sport);
  auto& loading = object.AddComponent<SportPostLoadingMatchController>();
  loading.Streams = object.AddComponent<Mode3DPostLoadingMatchController>();
  mode.PostLoadingMatchController = loading;
  if (p_sport == Sport::Football) {
    auto& cards = AddPlayerCards(SceneObject::Create("Player cards"), 20);
    mode.Ready.Add(cards, [&cards] { cards.Init("3D", FootballPlayerPage()); });
  }

  SceneObject& screen = SceneObject::Create("Screen");
  auto& live = SceneObject::Create("Live", &screen).AddComponent<CanvasGroup>();
  // The inner call runs first, so the cameras' Ready callback is registered before that of the
  // tips, which use the same cameras.
  AddTips(mode, AddCameras(mode, live), live);
  if (SportStatistics* statistics = AddSportStatistics(screen, live, p_sport)) {
    mode.Ready.Add(*statistics, [statistics] { statistics->Init("3D"); });
    statistics->OpenedChanged.Add(mode, [&mode](bool p_isOpen) {
      mode.ShowStatistics(p_isOpen);
      // Asks for the pitch at each opening or closing instead of holding on to one from the time
      // of building.
      ShowPitchAtNight(*Builder<IPitchController>::GetInstance<PitchController>("3D")->GetPitchData(), p_isOpen);
    });
  }
  return mode;
}

}  // namespace orlax
