#include "screens/sports/SportVisualizations.h"

#include <map>

#include "multisport/PersistentVisualization.h"
#include "screens/sports/BasketballTemplates.h"
#include "screens/sports/FootballOverlay.h"
#include "screens/sports/HockeyOverlay.h"
#include "screens/sports/MatchBreaks.h"
#include "screens/sports/TeamStatisticsTemplates.h"

namespace orlax {

namespace {

/// Its plays need none, but its breaks do.
const Template<VisualizationController> s_usFootballOverlay(
    "American football", [](SceneObject& p_root) -> VisualizationController& {
      auto& overlay = p_root.AddComponent<VisualizationControllerPersistent>();
      overlay._BreakAnimations = AddMatchBreaks(p_root);
      return overlay;
    });

}  // namespace

const VisualizationsTemplatesAsset& VisualizationsOf(Sport p_sport) {
  static const std::map<Sport, VisualizationsTemplatesAsset> s_assets{
      {Sport::Football,
       {.PersistentVisuTemplates = {{"persistent", FootballOverlay}},
        .PlayerVisuTemplates = {},
        .TeamVisuTemplates =
            {
                {"teamFormation", TeamFormationTemplate()},
                {"attackingZone", AttackingZonesTemplate()},
                {"attackingZonePeriod", AttackingZonesPeriodTemplate()},
                {"thirdEntries", ThirdEntriesTemplate()},
                {"shots", FootballShotsTemplate()},
                {"lineBreaks", LineBreaksTemplate()},
            }}},
      {Sport::USFootball,
       {.PersistentVisuTemplates = {{"persistent", s_usFootballOverlay}},
        .TeamVisuTemplates =
            {
                {"passDepth", PassDepthTemplate()},
                {"rushingLeaders", RushingLeadersTemplate()},
            }}},
      {Sport::Basketball,
       {
           .PersistentVisuTemplates =
               {
                   {"persistent", BasketballOverlay},
               },
           .TeamVisuTemplates =
               {
                   {"shotmap", BasketballShotMap},
               },
       }},
      {Sport::Hockey,
       {
           .PersistentVisuTemplates =
               {
                   {"persistent", HockeyOverlay},
               },
       }},
  };
  return s_assets.at(p_sport);
}

}  // namespace orlax
