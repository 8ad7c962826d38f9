/*
 * Lays out a dark row with a team's crest on a ground of its colour and the name beside it, and
 * gives these parts to the sign; the two helpers can serve other rows as well.
 */
#include "screens/sports/TeamSignTemplate.h"

#include "ui_kit/controls/MaxValueLayoutGroup.h"

namespace orlax {

using namespace Kit;

TeamCrest AddTeamCrest(Element p_row, float p_size) {
  auto& ground = CreateElement<Picture>("Colour", &p_row.Object());
  SetSize(ground, p_size, p_size);
  ground.SetCornerRadius(6);
  auto& crest = CreateElement<Picture>("Crest", &ground.Object());
  Cover(crest, 3);
  crest.SetKeepsAspect(true);
  return {ground, crest};
}

Label& AddTeamName(Element p_row) {
  constexpr float widest = 100;
  Label& name = Text(p_row, Type::Strong);
  Shrink(name);
  name.SetWrap(true);
  name.Object().AddComponent<MaxValueLayoutGroup>(Axis::Horizontal, widest);
  return name;
}

const Template<TeamSign> TeamSignTemplate("Team", [](SceneObject& p_root, TeamSign& p_view) {
  constexpr float height = 32;
  RowOn(p_root, {.ground = Ground::Night, .pad = {4, 0}, .gap = 7, .height = height});
  // 32 - 8 gives a ground of 24, and the margin of 3 leaves 18 for the crest.
  const auto [ground, crest] = AddTeamCrest(p_root, height - 8);
  p_view._TeamColor = ground;
  p_view._TeamLogo = crest;
  p_view._TeamCode = AddTeamName(p_root);
});

}  // namespace orlax
