#include "multisport/host/TeamSkeletonRenderer.h"

#include <functional>
#include <map>
#include <string>

#include "engine/core/ProcessWide.h"
#include "engine/render/Material.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/football/FootballPositions.h"
#include "tracked_players/body/Athlete.h"

namespace orlax {

namespace {

struct Kit {
  std::shared_ptr<Texture> top, bottom, shoes, hat;
};

Kit MakeKit(const Color& p_shirt, const Color& p_shorts) {
  return {OutfitTexture(p_shirt, p_shorts), OutfitTexture(p_shorts, p_shirt),
          OutfitTexture(Color::Hex(0x20242c), p_shirt), OutfitTexture(p_shirt, p_shorts)};
}

struct Person {
  unsigned skin, hair;
  AthleteFace face = AthleteFace::Broad;
  AthleteHair hairstyle = AthleteHair::Cropped;
  bool hasBeard = false;
};
constexpr Person s_people[] = {{0xe8b894, 0x6b4528, AthleteFace::Long, AthleteHair::Combed},
                               {0xc98f62, 0x2a1d16, AthleteFace::Long, AthleteHair::Curls, true},
                               {0x8a5a3a, 0x1b1512},
                               {0xf0c8a0, 0xb0793f, AthleteFace::Long, AthleteHair::Combed},
                               {0x5e3a24, 0x15100d, AthleteFace::Broad, AthleteHair::Cropped, true},
                               {0xd9a066, 0x2a1d16, AthleteFace::Broad, AthleteHair::Combed},
                               {0xa8734a, 0x1b1512, AthleteFace::Broad, AthleteHair::Cropped, true}};

/// Of a team, or of its goalkeeper. All who wear the same share it.
const Kit& KitOf(bool p_isHome, bool p_isGoalkeeper) {
  struct Known {
    Color shirt, shorts;
    Kit kit;
  };
  static ProcessWide<std::map<int, Known>> s_kits;
  const auto& infos = TwoTeamsStaticMatchInfosController::Current();
  const auto& colors = p_isHome ? infos.Home : infos.Away;
  const Color shirt = p_isGoalkeeper ? Color::Hex(p_isHome ? 0xe8b93a : 0x3fae6a) : colors.first;
  const Color shorts = p_isGoalkeeper ? shirt * 0.6f : colors.secondary;
  Known& known = (*s_kits)[(p_isHome ? 0 : 2) + (p_isGoalkeeper ? 1 : 0)];
  if (!known.kit.top || !(known.shirt == shirt) || !(known.shorts == shorts)) {
    known = {shirt, shorts, MakeKit(shirt, shorts)};
  }
  return known.kit;
}

const Kit& KitOfReferees() {
  static ProcessWide<Kit> s_kit;
  if (!s_kit->top) *s_kit = MakeKit(Color::Hex(0x17191d), Color::Hex(0x3a3e46));
  return *s_kit;
}

}  // namespace

void TeamSkeletonRenderer::Init(const SkeletonRendererInitInfos& p_initInfos) {
  DefaultSkeletonRenderer::Init(p_initInfos);
  if (!p_initInfos.BuildOptions || !p_initInfos.BuildOptions->SkeletonOptions) return;
  _infos = std::dynamic_pointer_cast<const TeamSkeletonRendererInfos>(
      p_initInfos.BuildOptions->SkeletonOptions->RendererInfos);
}

void TeamSkeletonRenderer::Update() {
  DefaultSkeletonRenderer::Update();
  // He may only now have gone in goal.
  if (CurrentModel() && LineupPlayer() && IsGoalkeeper() != _isGoalkeeper) SetCurrentRendering();
}

bool TeamSkeletonRenderer::IsGoalkeeper() const {
  if (const auto* football = dynamic_cast<const match::FootballLineup*>(LineupPlayer().get())) {
    const auto& options = InitInfos().BuildOptions;
    return FootballPositions::Of(options ? options->TrackingInstanceId : "", *football) == Goalkeeper;
  }
  const auto* hockey = dynamic_cast<const match::HockeyLineup*>(LineupPlayer().get());
  return hockey && hockey->position.id == 0;
}

void TeamSkeletonRenderer::SetCurrentRendering() {
  const auto wear = [this](const Kit& p_kit) {
    const std::pair<const char*, const std::shared_ptr<Texture>&> clothes[] = {
        {"top", p_kit.top}, {"bottom", p_kit.bottom}, {"shoes", p_kit.shoes}, {"hat", p_kit.hat}};
    for (const auto& [part, texture] : clothes) {
      if (Material* material = MaterialOf(part)) material->SetTexture("_MainTex", texture);
    }
  };
  if (InitInfos().EntityType == EntityType::Referee) return wear(KitOfReferees());
  const auto* player = dynamic_cast<const match::TwoTeamsLineup*>(LineupPlayer().get());
  if (!player) return;
  const Person& person = s_people[std::hash<std::string>()(player->id) % std::size(s_people)];
  _isGoalkeeper = IsGoalkeeper();
  if (_infos && CurrentModel()) {
    AthleteLook look = _isGoalkeeper ? _infos->Goalkeeper : _infos->Player;
    if (look.headwear == AthleteHeadwear::None) {
      look.face = person.face;
      look.hairstyle = person.hairstyle;
      look.hasBeard = person.hasBeard;
      look.hair = Color::Hex(person.hair);
    }
    ChangeOutfit(*CurrentModel(), look);
  }
  const Color skin = Color::Hex(person.skin);
  for (const char* part : {"head", "body"}) {
    if (Material* material = MaterialOf(part)) material->SetColor("_Color", skin);
  }
  const bool isHome = TwoTeamsStaticMatchInfosController::Current().IsHomeTeam(player->teamId);
  const bool isOnGrass = !dynamic_cast<const match::HockeyLineup*>(player);
  wear(KitOf(isHome, _isGoalkeeper && isOnGrass));
  const bool isFootball = dynamic_cast<const match::FootballLineup*>(player);
  if (Material* top = MaterialOf("top")) ShowNumber(*top, player->GetShirtNumber(), !isFootball && isOnGrass);
}

}  // namespace orlax
