#include "venues/pitches/SportPitches.h"

#include "venues/pitches/PitchArena.h"

namespace orlax {

std::shared_ptr<const PitchTemplatesAsset> SportPitchTemplates() {
  auto asset = std::make_shared<PitchTemplatesAsset>();
  const auto add = [&](Sport p_sport, const char* p_name, PitchData& (*p_build)(SceneObject&)) {
    asset->Templates.push_back({p_sport, PitchType::Home, Template<PitchData>(p_name, p_build)});
  };
  add(Sport::Football, "FootballPitch", &BuildFootballPitch);
  add(Sport::USFootball, "USFootballPitch", &BuildUSFootballPitch);
  add(Sport::Basketball, "BasketballCourt", &BuildBasketballCourt);
  add(Sport::Hockey, "Rink", &BuildRink);
  return asset;
}

Vector2 FieldSizeOf(Sport p_sport) {
  switch (p_sport) {
    case Sport::Football:
      return {105, 68};
    case Sport::USFootball:
      return {109.73f, 48.77f};
    case Sport::Basketball:
      return {28, 15};
    case Sport::Hockey:
      return {60, 30};
    case Sport::Tennis:
      break;
  }
  return {23.77f, 10.97f};
}

void ShowPitchAtNight(PitchData& p_pitch, bool p_isNight) {
  p_pitch.PitchRoot->GetComponent<PitchNight>()->Show(p_isNight);
}

}  // namespace orlax
