/*
 * Gives a tennis match its tracked figures: the players' clothes, bodies and renderers, and the
 * ball with its trail. MatchAthletes describes how skeletons are made and drawn, while
 * MatchTrackingTemplates holds the objects to make for each type. The player template itself adds
 * only a component; the look comes from the skeleton options.
 */
#include "scenes/MatchTemplates.h"

#include "engine/render/LineRenderer.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "tracked_players/TennisPersistentTrail.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayerSkeleton.h"
#include "tracked_players/body/Athlete.h"
#include "tracked_players/skeleton/SkeletonRenderers.h"
#include "tracked_players/skeleton/SkeletonSmoothers.h"

namespace orlax {

namespace {

// The trim goes on top and bottom alike, so it doesn't show on the shorts when both have one
// colour, as in both outfits below. Shoes and cap are off-white and take the fabric's colour as
// their second.
SkinTonedSkeletonTextures Clothes(const Color& p_fabric, const Color& p_trim, const Color& p_shorts) {
  SkinTonedSkeletonTextures textures;
  textures.Top = OutfitTexture(p_fabric, p_trim);
  textures.Bottom = OutfitTexture(p_shorts, p_trim);
  textures.Shoes = OutfitTexture(Color::Hex(0xf4f4f0), p_fabric);
  textures.Cap = OutfitTexture(Color::Hex(0xf4f4f0), p_fabric);
  return textures;
}

TrackingBall& MakeBall(SceneObject& p_root) {
  constexpr float diameter = 0.1f;  // half as large again as a real one, to be seen from the stands
  auto& ball = p_root.AddComponent<TrackingBallTennis>();
  auto& renderer = SceneObject::Create("Body", &p_root).AddComponent<MeshRenderer>();
  renderer.mesh = Shapes::Sphere(diameter / 2);
  Material& fuzz = renderer.OwnMaterial();
  fuzz.SetColor("_Color", Color::Hex(0xd9f23c));
  fuzz.SetColor("_Glow", Color::Hex(0x5c6a10));

  SceneObject& tail = SceneObject::Create("Trail", &p_root);
  auto& trail = tail.AddComponent<TrailRenderer>();
  trail.lifetime = 0.6f;
  // As wide as the ball, so the trail starts without a step at its edge.
  trail.startWidth = diameter;
  trail.fullSpeed = 14;  // a toss leaves none
  trail.OwnMaterial().SetFloat("_Soft", 1);
  auto& colors = tail.AddComponent<TennisPersistentTrail>();
  colors._ColorMin = Color::Hex(0xe8ff66);
  colors._ColorMid = Color::Hex(0xffb545);
  colors._ColorMax = Color::Hex(0xff5a3c);
  return ball;
}

}  // namespace

SkeletonOptions MatchAthletes() {
  SkeletonOptions options;
  // The four builders make a new object at each call, so nobody shares one; the two infos further
  // down are made once and shared by all who use these options.
  options.SkeletonSmootherBuilder = [] { return std::make_shared<NoSmoothingSkeletonSmoother>(); };
  options.SkeletonDataValidatorBuilder = [] { return std::make_shared<AlwaysValidateSkeletonDataValidator>(); };
  options.SkeletonRendererBuilder = [] { return std::make_shared<SkinTonedSkeletonRenderer>(); };
  options.SkeletonInstantiationProcessBuilder = [] { return std::make_shared<SkinTonedInstantiationProcess>(); };
  const auto renderer = std::make_shared<SkinTonedSkeletonRendererInfos>();
  renderer->TexturesA = Clothes(Color::Hex(0xf2c21a), Color::Hex(0x20242c), Color::Hex(0x20242c));
  renderer->TexturesB = Clothes(Color::Hex(0x2a7de1), Color::Hex(0xf4f4f0), Color::Hex(0xf4f4f0));
  options.RendererInfos = renderer;
  const auto process = std::make_shared<SkinTonedSkeletonInstantiationProcessInfos>();
  process->SkeletonPlaceholder = AthleteTemplate({});
  options.SkeletonInstantiationProcessInfos = process;
  return options;
}

std::shared_ptr<const TrackingTemplatesAsset> MatchTrackingTemplates() {
  const auto templates = std::make_shared<TrackingTemplatesAsset>();
  const Template<TrackingPlayer> player(
      "Player", [](SceneObject& p_root) -> TrackingPlayer& { return p_root.AddComponent<TrackingPlayerSkeleton>(); });
  // The types' names must agree with the ids that a scene asks for, such as "SkeletonPlayer" and
  // "Tennis" in MatchScene.
  templates->PlayerTemplates = {{PlayerType::SkeletonPlayer, true, player}};
  templates->BallTemplates = {{BallType::Tennis, Template<TrackingBall>("Ball", MakeBall)}};
  return templates;
}

}  // namespace orlax
