/*
 * Builds two views of a team's attacking zones from one function template, which takes the type of
 * controller to add. The template puts lanes on a pitch view, hands them to the controller and
 * leaves the root inactive. The period variant then sets one more colour on the finished
 * controller.
 */
#include "engine/render/Renderer.h"
#include "multisport/statistics/AttackingZones.h"
#include "screens/sports/TeamStatisticsParts.h"
#include "screens/sports/TeamStatisticsTemplates.h"
#include "ui_kit/styles/Styles.h"

namespace orlax {

namespace {

template <class T>
T& BuildZones(SceneObject& p_root) {
  auto& visu = p_root.AddComponent<T>();
  AddPitchView(p_root);
  AddPlaceholder(visu);
  visu._Lanes = AddLanes(
      p_root, {.arrow = -32, .number = -40, .shaft = 9, .head = 16, .headLength = 10, .chevrons = 1, .letters = 11});
  visu._Lanes->ArrowRoom = 18;
  constexpr float ownGoal = -52.5f, width = 68;
  const Color white = Color::White();
  // The team's ground fades from 60% white at -52.5 to nothing at -52.5 + 26 = -26.5.
  visu._Lanes->TeamGround =
      AddGround(visu._Lanes->Object(), ownGoal, ownGoal + 26, width, white.WithAlpha(0.6f), white.WithAlpha(0));
  p_root.SetActive(false);  // until it is shown
  return visu;
}

}  // namespace

Template<VisualizationController> AttackingZonesTemplate() {
  using Visu = VisualizationControllerTeamAttackingZones;
  return {"AttackingZones", [](SceneObject& p_root) -> VisualizationController& { return BuildZones<Visu>(p_root); }};
}

Template<VisualizationController> AttackingZonesPeriodTemplate() {
  using Visu = VisualizationControllerTeamAttackingZonesV2;
  return {"AttackingZonesPeriod", [](SceneObject& p_root) -> VisualizationController& {
            Visu& visu = BuildZones<Visu>(p_root);
            visu._BigestAttackingZoneColor = Paint::Accent;
            return visu;
          }};
}

}  // namespace orlax
