/*
 * Pairs sports with the name and build function of their pitch, gives field sizes, and switches
 * the night look of a built pitch. The build functions are handed on by address, not called here.
 */
#include "venues/pitches/SportPitches.h"

#include "venues/pitches/PitchArena.h"

namespace orlax {

namespace {

Template<PitchData> PitchOf(Sport p_sport) {
  switch (p_sport) {
    case Sport::Football:
      return {"FootballPitch", &BuildFootballPitch};
    case Sport::USFootball:
      return {"USFootballPitch", &BuildUSFootballPitch};
    case Sport::Basketball:
      return {"BasketballCourt", &BuildBasketballCourt};
    case Sport::Hockey:
      return {"Rink", &BuildRink};
    case Sport::Tennis:
      break;
  }
  // Tennis, or a value that no case names, ends here with an empty template.
  return {};
}

}  // namespace

std::shared_ptr<const PitchTemplatesAsset> SportPitchTemplates() {
  auto asset = std::make_shared<PitchTemplatesAsset>();
  for (const auto& [id, sport] : TeamSportIds) asset->Templates.push_back({sport, PitchType::Home, PitchOf(sport)});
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
  // Tennis leaves the switch by its break, so its court is also the answer for an unknown value.
  return {23.77f, 10.97f};
}

void ShowPitchAtNight(PitchData& p_pitch, bool p_isNight) {
  // The pitch root must already carry PitchNight.
  p_pitch.PitchRoot->GetComponent<PitchNight>()->Show(p_isNight);
}

}  // namespace orlax
