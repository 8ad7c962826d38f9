/*
 * Describes the people and balls of team sports as templates and options from which scene objects
 * are made later. SportTrackingTemplates supplies the players' roots and the ball of the sport,
 * while TeamAthletes settles how bodies are dressed and whether the model is a man or a woman.
 * Both the goalkeeper's and the referee's clothing start from LookOf, so a change there reaches
 * them too, unless they override it.
 */
#include "screens/sports/SportTemplates.h"

#include <algorithm>

#include "engine/render/LineRenderer.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "match_data/receivers/LineupsController.h"
#include "multisport/host/TeamSkeletonRenderer.h"
#include "screens/BallCovers.h"
#include "screens/PlainFigures.h"
#include "tracked_players/SkeletonInstantiationProcess.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayerSkeleton.h"
#include "tracked_players/body/Athlete.h"
#include "tracked_players/skeleton/SkeletonDataValidators.h"
#include "tracked_players/skeleton/SkeletonSmoothers.h"

namespace orlax {

namespace {

/// Half as large again as a real one, to be seen from the stands.
template <class T>
Template<TrackingBall> BallTemplate(std::function<void(MeshRenderer& p_body)> p_show) {
  // The tracking component sits on the root and the mesh on a child, so a body can be stretched or
  // spun without touching the root.
  return Template<TrackingBall>("Ball", [show = std::move(p_show)](SceneObject& p_root) -> TrackingBall& {
    auto& ball = p_root.AddComponent<T>();
    show(SceneObject::Create("Body", &p_root).AddComponent<MeshRenderer>());
    return ball;
  });
}

template <class T>
Template<TrackingBall> RollingBallTemplate(BallCover p_cover, float p_radius) {
  return BallTemplate<T>([=](MeshRenderer& p_body) {
    ShowBall(p_body, p_cover, p_radius);
    // A ball that rolls without slipping turns by distance / radius in radians. For a radius of
    // 0.165 the factor is 57.3 / 0.165, about 347 degrees for one unit of length, so a smaller
    // ball spins faster.
    p_body.Object().AddComponent<SpinningBall>().Init({.speedFactor = RadiansToDegrees / p_radius});
  });
}

AthleteLook LookOf(Sport p_sport) {
  // Bare head and empty hands are the starting point; a case below sets the outfit and only the
  // gear that differs.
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
    // Tennis has no look of its own here and shares that of football.
    case Sport::Football:
    case Sport::Tennis:
      look.outfit = AthleteOutfit::Football;
  }
  return look;
}

/// Without what only players need.
AthleteLook RefereeOf(Sport p_sport) {
  // A hockey referee keeps the ice outfit and helmet and loses only the stick. In American
  // football he gets the football outfit and a cap instead of the helmet, in basketball just the
  // football outfit.
  AthleteLook look = LookOf(p_sport);
  look.held = AthleteHeld::Nothing;
  if (p_sport != Sport::Hockey) look.outfit = AthleteOutfit::Football;
  if (p_sport == Sport::USFootball) look.headwear = AthleteHeadwear::Cap;
  return look;
}

}  // namespace

std::shared_ptr<const TrackingTemplatesAsset> SportTrackingTemplates(Sport p_sport) {
  const auto templates = std::make_shared<TrackingTemplatesAsset>();
  const Template<TrackingPlayer> player(
      "Player", [](SceneObject& p_root) -> TrackingPlayer& { return p_root.AddComponent<TrackingPlayerSkeleton>(); });
  templates->PlayerTemplates = WithPlainFigures(player, PawnTemplate());
  const auto puck = [](MeshRenderer& p_body) { ShowPuck(p_body, 0.06f, 0.04f); };
  const auto oval = [](MeshRenderer& p_body) {
    ShowBall(p_body, BallCover::AmericanFootball, 0.13f);
    // Only the body is stretched, from 0.13 to 0.221 along x. The trail is attached to the body's
    // parent, so this scale doesn't distort it.
    p_body.Object().SetLocalScale({1.7f, 1, 1});
    // Brown leather over grass is soon lost from sight.
    auto& trail = SceneObject::Create("Trail", p_body.Object().Parent()).AddComponent<TrailRenderer>();
    trail.lifetime = 0.6f;
    // Twice the radius of 0.13, so the trail starts as wide as the ball is thick; the two have to
    // change together.
    trail.startWidth = 0.26f;
    trail.fullSpeed = 13;  // a throw; who runs with the ball leaves none
    trail.gradient = Gradient(Color::White().WithAlpha(0.9f), Color::White().WithAlpha(0));
    trail.OwnMaterial().SetFloat("_Soft", 1);
  };
  // The sport's own alone, so that no service can bring another.
  switch (p_sport) {
    case Sport::Hockey:
      // The ball type and the tracking class are given separately and have to belong to the same
      // sport.
      templates->BallTemplates =
          WithUnseenBall<TrackingBallHockey>(BallType::Hockey, BallTemplate<TrackingBallHockey>(puck));
      break;
    case Sport::Basketball:
      templates->BallTemplates = WithUnseenBall<TrackingBallBasketball>(
          BallType::Basketball, RollingBallTemplate<TrackingBallBasketball>(BallCover::Basketball, 0.16f));
      break;
    case Sport::USFootball:
      templates->BallTemplates =
          WithUnseenBall<TrackingBallFootUS>(BallType::USFootball, BallTemplate<TrackingBallFootUS>(oval));
      break;
    case Sport::Football:
    case Sport::Tennis:
      templates->BallTemplates = WithUnseenBall<TrackingBallFootball>(
          BallType::Football, RollingBallTemplate<TrackingBallFootball>(BallCover::Football, 0.165f));
  }
  return templates;
}

SkeletonOptions TeamAthletes(Sport p_sport) {
  SkeletonOptions options;
  // Builders, so that each call makes a new object, whereas the two infos objects below are made
  // once and shared through the options.
  options.SkeletonSmootherBuilder = [] { return std::make_shared<NoSmoothingSkeletonSmoother>(); };
  options.SkeletonDataValidatorBuilder = [] { return std::make_shared<AlwaysValidateSkeletonDataValidator>(); };
  options.SkeletonRendererBuilder = [] { return std::make_shared<TeamSkeletonRenderer>(); };
  options.SkeletonInstantiationProcessBuilder = [] { return std::make_shared<SkinTonedInstantiationProcess>(); };
  const auto process = std::make_shared<SkinTonedSkeletonInstantiationProcessInfos>();
  const auto renderer = std::make_shared<TeamSkeletonRendererInfos>();
  // Outside hockey the goalkeeper keeps the look of the other players.
  renderer->Player = renderer->Goalkeeper = LookOf(p_sport);
  if (p_sport == Sport::Hockey) {
    renderer->Goalkeeper.outfit = AthleteOutfit::IceGoalkeeper;
    renderer->Goalkeeper.headwear = AthleteHeadwear::IceMask;
    renderer->Goalkeeper.held = AthleteHeld::GoalkeeperStick;
  }
  renderer->Referee = RefereeOf(p_sport);
  options.RendererInfos = renderer;
  // A copy, so setting the build for the second template leaves the look in the renderer's infos
  // as it is. Apart from the build, both models are the same.
  AthleteLook look = renderer->Player;
  const SkeletonModelTemplate man = AthleteTemplate(look);
  look.build = AthleteBuild::Woman;
  const SkeletonModelTemplate woman = AthleteTemplate(look);
  // Of referees, and of some players, nobody tells it.
  const auto count = [](bool p_areWomen) {
    // IsWoman may hold no value, and an empty optional equals neither true nor false, so a player
    // of whom it isn't known counts on neither side.
    return std::ranges::count_if(LineupsCoreController::Lineups(),
                                 [=](const auto& p_player) { return p_player.second->IsWoman() == p_areWomen; });
  };
  // With 11 women, no men and 5 unknown this is true. A tie gives false, and so do empty lineups,
  // 0 against 0.
  const bool areWomen = count(true) > count(false);
  process->SkeletonPlaceholder = areWomen ? woman : man;
  process->ChooseModel = [=](const match::Lineup& p_player) {
    // What is known of a player decides; only without it does he or she follow the majority.
    return p_player.IsWoman().value_or(areWomen) ? woman : man;
  };
  options.SkeletonInstantiationProcessInfos = process;
  return options;
}

}  // namespace orlax
