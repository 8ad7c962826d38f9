#include "multisport/host/TeamSkeletonRenderer.h"

#include <functional>
#include <map>
#include <string>

#include "engine/core/ProcessWide.h"
#include "engine/render/Material.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "tracked_players/body/Athlete.h"

namespace orlax {

namespace {

struct Kit {
  std::shared_ptr<Texture> top, bottom, shoes;
};

bool IsGoalkeeper(const match::TwoTeamsLineup& p_player) {
  const auto* football = dynamic_cast<const match::FootballLineup*>(&p_player);
  return football && football->position.id == 0;
}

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
    known = {shirt,
             shorts,
             {OutfitTexture(shirt, shorts), OutfitTexture(shorts, shirt), OutfitTexture(Color::Hex(0x20242c), shirt)}};
  }
  return known.kit;
}

}  // namespace

void TeamSkeletonRenderer::SetCurrentRendering() {
  const auto* player = dynamic_cast<const match::TwoTeamsLineup*>(LineupPlayer().get());
  if (!player) return;
  static constexpr unsigned skins[] = {0xe8b894, 0xc98f62, 0x8a5a3a, 0xf0c8a0, 0x5e3a24, 0xd9a066, 0xa8734a};
  const Color skin = Color::Hex(skins[std::hash<std::string>()(player->id) % std::size(skins)]);
  for (const char* part : {"head", "body"}) {
    if (Material* material = MaterialOf(part)) material->SetColor("_Color", skin);
  }
  const bool isHome = TwoTeamsStaticMatchInfosController::Current().IsHomeTeam(player->teamId);
  const Kit& kit = KitOf(isHome, IsGoalkeeper(*player));
  const std::pair<const char*, const std::shared_ptr<Texture>&> clothes[] = {
      {"top", kit.top}, {"bottom", kit.bottom}, {"shoes", kit.shoes}};
  for (const auto& [part, texture] : clothes) {
    if (Material* material = MaterialOf(part)) material->SetTexture("_MainTex", texture);
  }
}

}  // namespace orlax
