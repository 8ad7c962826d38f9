#include "scenes/sports/SportMatch.h"

#include "court/angles/BroadcastCameraAngle.h"
#include "court/angles/MultiAnglesController.h"
#include "multisport/host/SportMode.h"
#include "scenes/sports/PlayerCardsTemplate.h"
#include "scenes/sports/ScoreboardTemplate.h"
#include "scenes/sports/SportCameras.h"
#include "scenes/sports/SportTemplates.h"
#include "scenes/sports/SportVisualizations.h"
#include "tennis_experience/OrlaxMode3DController.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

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
    const auto overlay = Builder<VisualizationsController>::GetInstance("3D")->PersistentController();
    const auto television = cameras.GetAngle("Broadcast")->VirtualCamera.As<BroadcastCameraAngle>();
    if (overlay) overlay->ScorerChangedEvent.Add(*television, &BroadcastCameraAngle::OnCurrentScorerChanged);
  });
  auto& score = AddTwoTeamsScoreboard(Kit::ScreenOn(SceneObject::Create("Score"), 5));
  mode.Ready.Add(score, [&score] {
    score.DestroyView();
    score.Initialize(MainViewOptions("3D"));
    score.Show(true);
  });
  if (p_sport == Sport::Football) {
    auto& cards = AddPlayerCards(SceneObject::Create("Player cards"), 20);
    mode.Ready.Add(cards, [&cards] { cards.Init("3D", FootballPlayerPage()); });
  }
  return mode;
}

}  // namespace orlax
