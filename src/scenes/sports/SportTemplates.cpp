/*
 * Supplies what a team sport is built from: a plain pitch, players, balls and the options for
 * skeletons. Pitches, players and balls are templates, which hold a function that fills a root
 * object when an instance is wanted. One function builds the pitches of all sports from their size
 * alone, and one builds the balls from a shape and the component that tracks them.
 */
#include "scenes/sports/SportTemplates.h"

#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "multisport/host/TeamSkeletonRenderer.h"
#include "tracked_players/SkeletonInstantiationProcess.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayerSkeleton.h"
#include "tracked_players/body/Athlete.h"
#include "tracked_players/skeleton/SkeletonDataValidators.h"
#include "tracked_players/skeleton/SkeletonSmoothers.h"

namespace orlax {

namespace {

PitchData& BuildPlainPitch(SceneObject& p_root, Vector2 p_size) {
  auto& data = p_root.AddComponent<PitchData>();
  const auto child = [&](const char* p_name, SceneObject& p_parent) {
    return Ref<SceneObject>(SceneObject::Create(p_name, &p_parent));
  };
  // The order matters: the styles root hangs from the pitch root, and the default style from the
  // styles root, so each must exist before its child.
  data.PitchRoot = child("Pitch", p_root);
  data.VisualisationsRoot = child("Visualisations", p_root);
  data.TrackingRoot = child("Tracking", p_root);
  data.StylesRoot = child("Styles", *data.PitchRoot);
  data.fieldSize = p_size;
  const Ref<SceneObject> style = child("Default", *data.StylesRoot);
  data.Styles.push_back({Style::Default, style, {}});

  auto& surface = style->AddComponent<MeshRenderer>();
  // Six metres of ground beyond the field on every side: a football field of 105 by 68 gets a
  // surface of 117 by 80.
  surface.mesh = Shapes::Plane(p_size.x + 12, p_size.y + 12);
  surface.OwnMaterial().SetColor("_Color", Color::Hex(0x4c6f3a));
  surface.castsShadow = false;

  // Sun and sky hang from the pitch root beside the styles, so they belong to no single style.
  SceneObject& sunObject = SceneObject::Create("Sun", &*data.PitchRoot);
  sunObject.SetLocalEulerAngles({44, 38, 0});
  auto& sun = sunObject.AddComponent<Light>();
  sun.color = Color::Hex(0xffecd0);
  sun.intensity = 4.6f;
  // Takes half of the field's length and width, 52.5 and 34 for football, and leaves out the
  // margin of the surface.
  sun.shadowArea = {{0, 1.6f, 0}, {p_size.x / 2, 1.7f, p_size.y / 2}};
  auto& sky = SceneObject::Create("Sky", &*data.PitchRoot).AddComponent<Sky>();
  sky.top = Color::Hex(0x5f97cd);
  sky.horizon = Color::Hex(0xf0dfc6);
  sky.ground = Color::Hex(0x4a5a66);
  sky.intensity = 0.8f;
  return data;
}

struct BallShape {
  std::shared_ptr<Mesh> mesh;
  Color color;
  Vector3 scale = Vector3::One();
};

/// Half as large again as a real one, to be seen from the stands.
template <class T>
Template<TrackingBall> BallTemplate(BallShape p_shape) {
  // The shape is captured by value because the function runs long after this call has returned.
  // Balls of one template share the mesh but get a material each. The scale goes to the child, so
  // the root with the tracking component stays unstretched.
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

}  // namespace

std::shared_ptr<const PitchTemplatesAsset> SportPitchTemplates() {
  // Length along x and width along z, in metres. The American field is 120 by 53 1/3 yards with
  // its end zones.
  static constexpr std::pair<Sport, Vector2> sizes[] = {{Sport::Football, {105, 68}},
                                                        {Sport::USFootball, {109.7f, 48.8f}},
                                                        {Sport::Basketball, {28, 15}},
                                                        {Sport::Hockey, {60, 30}}};
  const auto pitches = std::make_shared<PitchTemplatesAsset>();
  for (const auto& [sport, size] : sizes) {
    // The closure gets a size of its own, so building a pitch later needs nothing from this loop.
    const auto build = [size = size](SceneObject& p_root) -> PitchData& { return BuildPlainPitch(p_root, size); };
    pitches->Templates.push_back({sport, PitchType::Home, Template<PitchData>("Pitch", build)});
  }
  return pitches;
}

std::shared_ptr<const TrackingTemplatesAsset> SportTrackingTemplates() {
  const auto templates = std::make_shared<TrackingTemplatesAsset>();
  const Template<TrackingPlayer> player(
      "Player", [](SceneObject& p_root) -> TrackingPlayer& { return p_root.AddComponent<TrackingPlayerSkeleton>(); });
  templates->PlayerTemplates = {{PlayerType::SkeletonPlayer, true, player}};
  // A real football has a radius of about 0.11 m, and half as much again makes 0.165.
  const BallShape football{Shapes::Sphere(0.165f), Color::Hex(0xf6f7f4)};
  const BallShape puck{Shapes::Cylinder(0.06f, 0.04f), Color::Hex(0x101318)};
  const BallShape basketball{Shapes::Sphere(0.16f), Color::Hex(0xd8692a)};
  // A sphere drawn out along x: 0.13 times 1.7 gives 0.221 m from the middle to each tip, and 0.13
  // across.
  const BallShape oval{Shapes::Sphere(0.13f), Color::Hex(0x7a4526), {1.7f, 1, 1}};
  templates->BallTemplates = {{BallType::Football, BallTemplate<TrackingBallFootball>(football)},
                              {BallType::Hockey, BallTemplate<TrackingBallHockey>(puck)},
                              {BallType::Basketball, BallTemplate<TrackingBallBasketball>(basketball)},
                              {BallType::USFootball, BallTemplate<TrackingBallFootball>(oval)}};
  return templates;
}

SkeletonOptions TeamAthletes() {
  SkeletonOptions options;
  // The four builders make a new object at each call, whereas the process infos below are one
  // object that all copies of these options share.
  options.SkeletonSmootherBuilder = [] { return std::make_shared<NoSmoothingSkeletonSmoother>(); };
  options.SkeletonDataValidatorBuilder = [] { return std::make_shared<AlwaysValidateSkeletonDataValidator>(); };
  options.SkeletonRendererBuilder = [] { return std::make_shared<TeamSkeletonRenderer>(); };
  options.SkeletonInstantiationProcessBuilder = [] { return std::make_shared<SkinTonedInstantiationProcess>(); };
  const auto process = std::make_shared<SkinTonedSkeletonInstantiationProcessInfos>();
  process->SkeletonPlaceholder = AthleteTemplate({.headwear = AthleteHeadwear::None});
  options.SkeletonInstantiationProcessInfos = process;
  return options;
}

}  // namespace orlax
