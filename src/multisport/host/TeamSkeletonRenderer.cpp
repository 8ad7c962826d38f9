/*
 * Dresses each tracked person by role: players in their team's colours, and referees, goalkeepers
 * on grass and unknown people in colours told apart from both teams. SetCurrentRendering does all
 * the dressing; it runs again when the teams change, and Update calls it when somebody becomes or
 * stops being a goalkeeper. It changes the outfit first, then puts the shared textures from KitOf
 * on the materials. Skin, face and hair follow from the player's id, so they survive each new
 * dressing.
 */
#include "multisport/host/TeamSkeletonRenderer.h"

#include <functional>
#include <map>
#include <string>

#include "engine/core/ProcessWide.h"
#include "engine/maths/ColorSight.h"
#include "engine/render/Material.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/football/FootballPositions.h"
#include "tracked_players/body/Athlete.h"

namespace orlax {

namespace {

struct Kit {
  std::shared_ptr<Texture> top, bottom, shoes, hat;
};

constexpr Color s_dark = Color::Hex(0x20242c);

// The number takes a colour that is readable on the shirt: that of the shorts, white or dark.
Kit MakeKit(const Color& p_shirt, const Color& p_shorts) {
  const Color number = ReadableOn(p_shirt, {p_shorts, Color::White(), s_dark});
  return {OutfitTexture(p_shirt, number), OutfitTexture(p_shorts, p_shirt), OutfitTexture(s_dark, p_shirt),
          OutfitTexture(p_shirt, number)};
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

/// Of those on the pitch who aren't dressed as their team. Nobody takes one for another.
struct OtherShirts {
  Color homeGoalkeeper, awayGoalkeeper, referees, unknown;
};

// The order matters: each choice avoids the shirts of both teams and those picked before it, so
// the referees come first and the away goalkeeper also avoids the home one. The unknown are only
// kept apart from teams and referees, not from goalkeepers.
OtherShirts FindOtherShirts() {
  const auto& infos = TwoTeamsStaticMatchInfosController::Current();
  const Color &home = infos.Home.first, &away = infos.Away.first;
  constexpr Color yellow = Color::Hex(0xe8b93a), green = Color::Hex(0x3fae6a), pink = Color::Hex(0xe86aa8),
                  black = Color::Hex(0x17191d), blue = Color::Hex(0x3f8fe0), grey = Color::Hex(0x8d9299),
                  darkGrey = Color::Hex(0x53575e), lightGrey = Color::Hex(0xc3c7cc);
  OtherShirts shirts;
  // First, since most sports have no such goalkeepers: pink comes last for whom it is unusual.
  shirts.referees = TellApart({black, yellow, pink, blue}, {home, away});
  shirts.homeGoalkeeper = TellApart({yellow, blue, pink, green}, {home, away, shirts.referees});
  shirts.awayGoalkeeper = TellApart({green, blue, pink, yellow}, {home, away, shirts.referees, shirts.homeGoalkeeper});
  shirts.unknown = TellApart({grey, darkGrey, lightGrey}, {home, away, shirts.referees});
  return shirts;
}

/// Nobody tells whose an unknown player is.
enum class Role { Player, Goalkeeper, Referee, Unknown };

/// All who wear the same share it.
const Kit& KitOf(Role p_role, bool p_isHome) {
  struct Known {
    Color shirt, shorts;
    Kit kit;
  };
  static ProcessWide<std::map<std::pair<Role, bool>, Known>> s_kits;
  const auto& infos = TwoTeamsStaticMatchInfosController::Current();
  auto [team, shirt, shorts] = p_isHome ? infos.Home : infos.Away;
  if (p_role != Role::Player) {
    const OtherShirts others = FindOtherShirts();
    shirt = p_role == Role::Referee   ? others.referees
            : p_role == Role::Unknown ? others.unknown
            : p_isHome                ? others.homeGoalkeeper
                                      : others.awayGoalkeeper;
    // Shorts are a darker shade of the shirt: a channel of 0.5 becomes 0.3.
    shorts = p_role == Role::Referee ? Color::Hex(0x3a3e46) : shirt * 0.6f;
  }
  Known& known = (*s_kits)[{p_role, p_isHome}];
  // A new entry has no textures yet, and an old one may have been made for other colours; in both
  // cases the kit is made anew. Otherwise everybody of this role and side gets the same textures.
  // The entry stays in the map, so the returned reference holds.
  if (!known.kit.top || !(known.shirt == shirt) || !(known.shorts == shorts)) {
    known = {shirt, shorts, MakeKit(shirt, shorts)};
  }
  return known.kit;
}

}  // namespace

void TeamSkeletonRenderer::Init(const SkeletonRendererInitInfos& p_initInfos) {
  DefaultSkeletonRenderer::Init(p_initInfos);
  if (!p_initInfos.BuildOptions || !p_initInfos.BuildOptions->SkeletonOptions) return;
  // Infos of another type give null; then clothes and skin are still coloured, but the outfit
  // stays as it is.
  _infos = std::dynamic_pointer_cast<const TeamSkeletonRendererInfos>(
      p_initInfos.BuildOptions->SkeletonOptions->RendererInfos);
  TwoTeamsStaticMatchInfosController::Current().TeamsChanged.Add(*this, &TeamSkeletonRenderer::SetCurrentRendering);
}

// _isGoalkeeper holds what he was last dressed as, so he is dressed again only on a change and not
// on each update.
void TeamSkeletonRenderer::Update() {
  DefaultSkeletonRenderer::Update();
  // He may only now have gone in goal.
  if (CurrentModel() && LineupPlayer() && IsGoalkeeper() != _isGoalkeeper) SetCurrentRendering();
}

// In football this follows from the position that FootballPositions gives for the tracking
// instance, in hockey from the lineup itself. For other sports, or without a lineup, it is false.
bool TeamSkeletonRenderer::IsGoalkeeper() const {
  if (const auto* football = dynamic_cast<const match::FootballLineup*>(LineupPlayer().get())) {
    const auto& options = InitInfos().BuildOptions;
    return FootballPositions::Of(options ? options->TrackingInstanceId : "", *football) == Goalkeeper;
  }
  const auto* hockey = dynamic_cast<const match::HockeyLineup*>(LineupPlayer().get());
  return hockey && hockey->IsGoalkeeper();
}

void TeamSkeletonRenderer::SetCurrentRendering() {
  const auto wear = [this](const Kit& p_kit) {
    const std::pair<const char*, const std::shared_ptr<Texture>&> clothes[] = {
        {"top", p_kit.top}, {"bottom", p_kit.bottom}, {"shoes", p_kit.shoes}, {"hat", p_kit.hat}};
    for (const auto& [part, texture] : clothes) {
      if (Material* material = MaterialOf(part)) material->SetTexture("_MainTex", texture);
    }
  };
  if (InitInfos().EntityType == EntityType::Referee) {
    if (_infos && CurrentModel()) ChangeOutfit(*CurrentModel(), _infos->Referee);
    return wear(KitOf(Role::Referee, false));
  }
  const auto* player = dynamic_cast<const match::TwoTeamsLineup*>(LineupPlayer().get());
  if (!player) return wear(KitOf(Role::Unknown, false));
  // The same id gives the same looks throughout a run: a hash of 23 leaves 2 when divided by the 7
  // entries, which is the third person. Several players can share an entry.
  const Person& person = s_people[std::hash<std::string>()(player->id) % std::size(s_people)];
  _isGoalkeeper = IsGoalkeeper();
  if (_infos && CurrentModel()) {
    AthleteLook look = _isGoalkeeper ? _infos->Goalkeeper : _infos->Player;
    // Under headwear the face and hair of the sport's look are kept.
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
  // A hockey goalkeeper gets the goalkeeper's outfit above, but in his team's colours.
  wear(KitOf(_isGoalkeeper && isOnGrass ? Role::Goalkeeper : Role::Player, isHome));
  const bool isFootball = dynamic_cast<const match::FootballLineup*>(player);
  if (Material* top = MaterialOf("top")) ShowNumber(*top, player->GetShirtNumber(), !isFootball && isOnGrass);
}

}  // namespace orlax
