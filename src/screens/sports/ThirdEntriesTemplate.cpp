/*
 * Puts together the statistic of entries into the attacking third: the view of the whole pitch,
 * the sign for missing data, the panel of figures, a coloured third and lanes with arrows, each
 * connected to the controller where it has a field for it.
 */
#include "multisport/statistics/Canvas3DStatsController.h"
#include "multisport/statistics/ThirdEntries.h"
#include "screens/sports/TeamStatisticsParts.h"
#include "screens/sports/TeamStatisticsTemplates.h"

namespace orlax {

Template<VisualizationController> ThirdEntriesTemplate() {
  return {"ThirdEntries", [](SceneObject& p_root) -> VisualizationController& {
            auto& visu = p_root.AddComponent<VisualizationControllerTeamThirdEntries>();
            AddPitchView(p_root);
            AddPlaceholder(visu);
            visu._CanvasStatsController = AddStatsPanel(p_root);
            constexpr float length = 105, width = 68;
            const Color third = Color::Hex(0x3fe0c8, 0.3f);
            visu._Third = SceneObject::Create("Third", &p_root);  // can be turned to the other goal
            // From 105 / 6 = 17.5 to 105 / 2 = 52.5 along x: 35 m, a third of the pitch, up to the
            // goal line.
            AddGround(*visu._Third, length / 6, length / 2, width, third.WithAlpha(0.2f), third);
            // Arrows begin at 12, thus 5.5 m before the third. The chevrons are left out and stay
            // 0.
            visu._Lanes = AddLanes(
                p_root, {.arrow = 12, .number = 5, .shaft = 4.2f, .head = 8, .headLength = 6, .letters = 7.5f});
            visu._Lanes->FirstDelay = 0.2f;
            visu._Lanes->SecondsBetween = 0.4f;
            visu._Lanes->SecondsToCome = 0.75f;
            visu._Lanes->SecondsToGrow = 1.5f;
            visu._Lanes->ShortestLength = VisualizationControllerTeamThirdEntries::MIN_SCALE_X;
            visu._Lanes->NumbersSlide = 5;
            p_root.SetActive(false);  // until it is shown
            return visu;
          }};
}

}  // namespace orlax
