#include "screens/sports/SportTemplates.h"

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "multisport/host/TeamSkeletonRenderer.h"
#include "screens/PlainFigures.h"
#include "tracked_players/SkeletonInstantiationProcess.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayerSkeleton.h"
#include "tracked_players/body/Athlete.h"
#include "tracked_players/skeleton/SkeletonDataValidators.h"
#include "tracked_players/skeleton/SkeletonSmoothers.h"

namespace orlax {

namespace {

struct BallShape {
  std::shared_ptr<Mesh> mesh;
  Color color;
  Vector3 scale = Vector3::One();
};

/// Half as large again as a real one, to be seen from the stands.
template <class T>
Template<TrackingBall> BallTemplate(BallShape p_shape) {
  return Template<TrackingBall>("Ball", [p_shape](SceneObject& p_root) -> TrackingBall& {
    auto& ball = p_root.AddComponent<T>();
    SceneObject& body = SceneObject::Create("Body", &p_root);
    body.SetLocalScale(p_shape.scale);
    auto& renderer = body.AddComponent<MeshRenderer>();
    renderer.mesh = p_shape.mesh;
    renderer.OwnMaterial().SetColor("_Color", p_shape.color);
    return ball;
  });
}

AthleteLook LookOf(Sport p_sport) {
  AthleteLook look{.headwear = AthleteHeadwear::None, .held = AthleteHeld::Nothing};
  switch (p_sport) {
    case Sport::Hockey:
      look.outfit = AthleteOutfit::IceHockey;
      look.headwear = AthleteHeadwear::IceHelmet;
      look.held = AthleteHeld::HockeyStick;
      break;
    case Sport::Basketball:
      look.outfit = AthleteOutfit::Basketball;
      break;
    case Sport::USFootball:
      look.outfit = AthleteOutfit::AmericanFootball;
      look.headwear = AthleteHeadwear::FootballHelmet;
      break;
    case Sport::Football:
    case Sport::Tennis:
      look.outfit = AthleteOutfit::Football;
  }
  return look;
}

}  // namespace

std::shared_ptr<const TrackingTemplatesAsset> SportTrackingTemplates() {
  const auto templates = std::make_shared<TrackingTemplatesAsset>();
  const Template<TrackingPlayer> player(
      "Player", [](SceneObject& p_root) -> TrackingPlayer& { return p_root.AddComponent<TrackingPlayerSkeleton>(); });
  templates->PlayerTemplates = WithPlainFigures(player, PawnTemplate());
  const BallShape football{Shapes::Sphere(0.165f), Color::Hex(0xf6f7f4)};
  const BallShape puck{Shapes::Cylinder(0.06f, 0.04f), Color::Hex(0x101318)};
  const BallShape basketball{Shapes::Sphere(0.16f), Color::Hex(0xd8692a)};
  const BallShape oval{Shapes::Sphere(0.13f), Color::Hex(0x7a4526), {1.7f, 1, 1}};
  templates->BallTemplates = {{BallType::Football, BallTemplate<TrackingBallFootball>(football)},
                              {BallType::Hockey, BallTemplate<TrackingBallHockey>(puck)},
                              {BallType::Basketball, BallTemplate<TrackingBallBasketball>(basketball)},
                              {BallType::USFootball, BallTemplate<TrackingBallFootUS>(oval)}};
  return templates;
}

SkeletonOptions TeamAthletes(Sport p_sport) {
  SkeletonOptions options;
  options.SkeletonSmootherBuilder = [] { return std::make_shared<NoSmoothingSkeletonSmoother>(); };
  options.SkeletonDataValidatorBuilder = [] { return std::make_shared<AlwaysValidateSkeletonDataValidator>(); };
  options.SkeletonRendererBuilder = [] { return std::make_shared<TeamSkeletonRenderer>(); };
  options.SkeletonInstantiationProcessBuilder = [] { return std::make_shared<SkinTonedInstantiationProcess>(); };
  const auto process = std::make_shared<SkinTonedSkeletonInstantiationProcessInfos>();
  const auto renderer = std::make_shared<TeamSkeletonRendererInfos>();
  renderer->Player = renderer->Goalkeeper = LookOf(p_sport);
  if (p_sport == Sport::Hockey) {
    renderer->Goalkeeper.outfit = AthleteOutfit::IceGoalkeeper;
    renderer->Goalkeeper.headwear = AthleteHeadwear::IceMask;
    renderer->Goalkeeper.held = AthleteHeld::GoalkeeperStick;
  }
  options.RendererInfos = renderer;
  process->SkeletonPlaceholder = AthleteTemplate(renderer->Player);
  options.SkeletonInstantiationProcessInfos = process;
  return options;
}

}  // namespace orlax
