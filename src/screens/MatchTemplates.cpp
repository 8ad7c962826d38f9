/*
 * Builds the bodies, clothes, heads and ball of a tennis match and hands them out in two parts.
 * MatchAthletes returns options whose callbacks run later, once per player: ChooseModel picks the
 * body and ChooseHead the face, hair and headwear. MatchTrackingTemplates gives the templates,
 * among them the ball that MakeBall puts together. Whether a player is a woman is settled the same
 * way throughout: the lineup's own answer counts first, and p_areWomen stands in where it has
 * none. ChooseHead also looks up player A, so that the opponent gets another head.
 */
#include "screens/MatchTemplates.h"

#include <array>

#include "engine/render/LineRenderer.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "match_data/receivers/LineupsController.h"
#include "screens/BallCovers.h"
#include "screens/PlainFigures.h"
#include "screens/PlayerTemplate.h"
#include "tennis_experience/PlayerLooks.h"
#include "tracked_players/SkeletonInstantiationProcess.h"
#include "tracked_players/TennisPersistentTrail.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/body/Athlete.h"
#include "tracked_players/skeleton/SkeletonDataValidators.h"
#include "tracked_players/skeleton/SkeletonRenderers.h"
#include "tracked_players/skeleton/SkeletonSmoothers.h"

namespace orlax {

namespace {

// The trim goes on shirt and shorts. Shoes and cap are near-white for both sides and take the
// fabric as their second colour, so they still match the shirt.
SkinTonedSkeletonTextures Clothes(const Color& p_fabric, const Color& p_trim, const Color& p_shorts) {
  SkinTonedSkeletonTextures textures;
  textures.Top = OutfitTexture(p_fabric, p_trim);
  textures.Bottom = OutfitTexture(p_shorts, p_trim);
  textures.Shoes = OutfitTexture(Color::Hex(0xf4f4f0), p_fabric);
  textures.Cap = OutfitTexture(Color::Hex(0xf4f4f0), p_fabric);
  return textures;
}

struct Head {
  AthleteFace face;
  AthleteHair hairstyle;
  bool hasBeard;
  AthleteHeadwear headwear;
  unsigned hair;
};
constexpr std::array<Head, 4> s_men{
    {{AthleteFace::Broad, AthleteHair::Combed, false, AthleteHeadwear::Cap, 0xd0aa62},
     {AthleteFace::Long, AthleteHair::Curls, true, AthleteHeadwear::Headband, 0x2a1d16},
     {AthleteFace::Broad, AthleteHair::Cropped, true, AthleteHeadwear::None, 0x2a1d16},
     {AthleteFace::Long, AthleteHair::Combed, false, AthleteHeadwear::Headband, 0x6b4528}}};
// Needs as many entries as s_men, because HeadOf and ChooseHead take the remainder by s_men.size()
// for both tables.
constexpr std::array<Head, 4> s_women{
    {{AthleteFace::Broad, AthleteHair::Combed, false, AthleteHeadwear::Cap, 0xd0ac6a},
     {AthleteFace::Long, AthleteHair::Bun, false, AthleteHeadwear::None, 0x4a3020},
     {AthleteFace::Broad, AthleteHair::Bun, false, AthleteHeadwear::Visor, 0x1f1a1c},
     {AthleteFace::Long, AthleteHair::Combed, false, AthleteHeadwear::Headband, 0x8a4b2a}}};

/// The same for a player in every match, but never the same for both sides of one.
std::size_t HeadOf(const std::string& p_id) {
  // An odd factor lets every character count in the remainder by four; with a factor of 4 only the
  // last one would. "ab" gives 97 * 3 + 98 = 389, so head 1, and "ba" gives 391, so head 3. An
  // empty id gives head 0, and a long one wraps round, which unsigned numbers may do. The cast
  // keeps bytes above 127 from being negative on some platforms.
  std::size_t sum = 0;
  for (const char c : p_id) sum = sum * 3 + static_cast<unsigned char>(c);
  return sum % s_men.size();
}

void ChooseHead(SceneObject& p_avatar, const match::Lineup& p_player, bool p_isWoman) {
  std::size_t chosen = HeadOf(p_player.id);
  const std::string& first = TennisLineupsCoreController::PlayerA().id;
  // Player A keeps the head of the id, and the other one moves on by one if both would get the
  // same. If both come to 3, the other player gets (3 + 1) % 4 = 0.
  if (p_player.id != first && chosen == HeadOf(first)) chosen = (chosen + 1) % s_men.size();
  const Head& head = (p_isWoman ? s_women : s_men)[chosen];
  AthleteLook look{
      .headwear = head.headwear, .face = head.face, .hairstyle = head.hairstyle, .hasBeard = head.hasBeard};
  look.hair = Color::Hex(head.hair);
  const auto* lineup = dynamic_cast<const match::TennisLineup*>(&p_player);
  // A lineup that isn't a TennisLineup, or a colour that can't be read, leaves the hair of the
  // table as it is. Otherwise the green part decides: below 0.45, thus up to 0x72 of 0xff, the
  // hair turns nearly black.
  const auto skin = lineup ? Color::FromHtml(lineup->skinColor) : std::nullopt;
  if (skin && skin->g < 0.45f) look.hair = Color::Hex(0x1b1512);  // fair hair and dark skin seldom go together
  ChangeHead(p_avatar, look);
}

// The root only carries the tracking component; what is seen are its children, the body and the
// trail. The trail starts as wide as the ball, so both depend on the one diameter.
TrackingBall& MakeBall(SceneObject& p_root) {
  constexpr float diameter = 0.1f;  // half as large again as a real one, to be seen from the stands
  auto& ball = p_root.AddComponent<TrackingBallTennis>();
  auto& renderer = SceneObject::Create("Body", &p_root).AddComponent<MeshRenderer>();
  ShowBall(renderer, BallCover::Tennis, diameter / 2);
  renderer.OwnMaterial().SetColor("_Glow", Color::Hex(0x5c6a10));

  SceneObject& tail = SceneObject::Create("Trail", &p_root);
  auto& trail = tail.AddComponent<TrailRenderer>();
  trail.lifetime = 0.6f;
  trail.startWidth = diameter;
  trail.fullSpeed = 14;  // a toss leaves none
  trail.OwnMaterial().SetFloat("_Soft", 1);
  trail.OwnMaterial().SetFloat("_WholeFrom", 16);
  auto& colors = tail.AddComponent<TennisPersistentTrail>();
  colors._ColorMin = Color::Hex(0xe8ff66);
  colors._ColorMid = Color::Hex(0xffb545);
  colors._ColorMax = Color::Hex(0xff5a3c);
  return ball;
}

}  // namespace

SkeletonOptions MatchAthletes(bool p_areWomen) {
  SkeletonOptions options;
  options.SkeletonSmootherBuilder = [] { return std::make_shared<NoSmoothingSkeletonSmoother>(); };
  options.SkeletonDataValidatorBuilder = [] { return std::make_shared<AlwaysValidateSkeletonDataValidator>(); };
  options.SkeletonRendererBuilder = [] { return std::make_shared<SkinTonedSkeletonRenderer>(); };
  options.SkeletonInstantiationProcessBuilder = [] { return std::make_shared<SkinTonedInstantiationProcess>(); };
  const auto renderer = std::make_shared<SkinTonedSkeletonRendererInfos>();
  renderer->TexturesA = Clothes(SideAColor, Color::Hex(0x20242c), Color::Hex(0x20242c));
  renderer->TexturesB = Clothes(SideBColor, Color::Hex(0xf4f4f0), Color::Hex(0xf4f4f0));
  // Runs after MatchAthletes has returned, so the flag is captured by value. A reference would
  // dangle.
  renderer->ChooseHead = [p_areWomen](SceneObject& p_avatar, const match::Lineup& p_player) {
    ChooseHead(p_avatar, p_player, p_player.IsWoman().value_or(p_areWomen));
  };
  options.RendererInfos = renderer;
  const auto process = std::make_shared<SkinTonedSkeletonInstantiationProcessInfos>();
  constexpr auto look = [](bool p_isWoman) {
    return AthleteLook{.build = p_isWoman ? AthleteBuild::Woman : AthleteBuild::Man};
  };
  // Prepares the match's usual build even when the lineups are still empty, and then that of each
  // player known by now, who may differ from it.
  PrepareAthlete(look(p_areWomen));
  for (const auto& [id, player] : LineupsCoreController::Lineups()) {
    PrepareAthlete(look(player->IsWoman().value_or(p_areWomen)));
  }
  // Both templates are made whatever the match is, since ChooseModel may be asked for a player of
  // either kind. Its callback copies them together with the flag.
  const SkeletonModelTemplate man = AthleteTemplate(look(false)), woman = AthleteTemplate(look(true));
  process->SkeletonPlaceholder = p_areWomen ? woman : man;
  process->ChooseModel = [=](const match::Lineup& p_player) {
    return p_player.IsWoman().value_or(p_areWomen) ? woman : man;
  };
  options.SkeletonInstantiationProcessInfos = process;
  return options;
}

std::shared_ptr<const TrackingTemplatesAsset> MatchTrackingTemplates() {
  const auto templates = std::make_shared<TrackingTemplatesAsset>();
  templates->PlayerTemplates = WithPlainFigures(NamedPlayerTemplate(), PlayerSignTemplate());
  templates->BallTemplates =
      WithUnseenBall<TrackingBallTennis>(BallType::Tennis, Template<TrackingBall>("Ball", MakeBall));
  return templates;
}

}  // namespace orlax
