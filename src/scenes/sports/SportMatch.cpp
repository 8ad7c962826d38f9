#include "scenes/sports/SportMatch.h"

#include "court/angles/MultiAnglesController.h"
#include "engine/files/Preferences.h"
#include "multisport/host/SportMode.h"
#include "scenes/sports/PlayerCardsTemplate.h"
#include "scenes/sports/SportCameras.h"
#include "scenes/sports/SportTemplates.h"
#include "scenes/sports/SportVisualizations.h"
#include "scenes/sports/Tips.h"
#include "tennis_experience/OrlaxMode3DController.h"

namespace orlax {

namespace {

/// How the live view is used, when somebody sees one for the first time.
void AddTips(SportMode& p_mode, MultiAnglesController& p_cameras) {
  constexpr const char* seen = "SportTipsSeen";
  if (Preferences::Has(seen)) return;
  auto& tips = TipsTemplate.Make();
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
  auto& cameras = MakeSportCameras(p_sport);
  mode.Ready.Add(cameras, [&cameras] {
    cameras.DestroyView();  // of the match before
    cameras.Initialize(MainViewOptions("3D"));
    cameras.ShowSpecificCameraAngle(0);
  });
  AddTips(mode, cameras);
  if (p_sport == Sport::Football) {
    auto& cards = AddPlayerCards(SceneObject::Create("Player cards"), 20);
    mode.Ready.Add(cards, [&cards] { cards.Init("3D", FootballPlayerPage()); });
  }
  return mode;
}

}  // namespace orlax
