#include "scenes/sports/SportMatch.h"

#include "engine/interface/CanvasGroup.h"
#include "engine/render/Camera.h"
#include "multisport/host/SportMode.h"
#include "multisport/host/SportStatistics.h"
#include "scenes/View.h"
#include "scenes/sports/PlayerCardsTemplate.h"
#include "scenes/sports/SportMenu.h"
#include "scenes/sports/SportPitches.h"
#include "scenes/sports/SportTemplates.h"
#include "scenes/sports/SportVisualizations.h"
#include "tennis_experience/OrlaxMode3DController.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

namespace {

/// Television's camera: stands beside the middle and goes with the ball.
class FollowsBall final : public Component {
 public:
  explicit FollowsBall(Sport p_sport) : _sport(p_sport) {}

  void OnLateStep() override {
    const Ref<Camera> camera = Camera::Main();
    const auto players = Builder<TrackingPlayersController>::GetInstance("3D");
    const auto ball = players ? players->TryGetCurrentBall() : nullptr;
    if (!camera) return;
    if (ball) _aim = Lerp(_aim, ball->Object().Position(), 0.04f);
    switch (_sport) {
      case Sport::Hockey:
        return Look(*camera, {{0.92f * _aim.x, 10.6f, -27}, {_aim.x, 0, 0}, 19});
      case Sport::Basketball:
        return Look(*camera, {{0.85f * _aim.x, 6.4f, -20}, {_aim.x, 1.2f, 0}, 18.5f});
      default:
        return Look(*camera, {{0.55f * _aim.x, 17, -58}, {_aim.x, 0, 0.35f * _aim.z}, 21});
    }
  }

 private:
  Sport _sport;
  Vector3 _aim;
};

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
  object.AddComponent<FollowsBall>(p_sport);
  if (p_sport == Sport::Football) {
    auto& cards = AddPlayerCards(SceneObject::Create("Player cards"), 20);
    mode.Ready.Add(cards, [&cards] { cards.Init("3D", FootballPlayerPage()); });
  }

  SceneObject& screen = SceneObject::Create("Screen");
  auto& live = SceneObject::Create("Live", &screen).AddComponent<CanvasGroup>();
  if (SportStatistics* statistics = AddSportStatistics(screen, live, p_sport)) {
    mode.Ready.Add(*statistics, [statistics] { statistics->Init("3D"); });
    statistics->OpenedChanged.Add(mode, [&mode](bool p_isOpen) {
      mode.ShowStatistics(p_isOpen);
      ShowPitchAtNight(*Builder<IPitchController>::GetInstance<PitchController>("3D")->GetPitchData(), p_isOpen);
    });
  }
  return mode;
}

}  // namespace orlax
