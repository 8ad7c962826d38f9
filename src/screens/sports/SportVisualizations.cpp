#include "screens/sports/SportVisualizations.h"

#include <map>

#include "multisport/PlainPersistentVisualization.h"
#include "screens/sports/BasketballTemplates.h"
#include "screens/sports/FootballOverlay.h"
#include "screens/sports/HockeyOverlay.h"
#include "screens/sports/MarkerPool.h"
#include "screens/sports/MatchBreaks.h"
#include "screens/sports/TeamStatisticsTemplates.h"

namespace orlax {

namespace {

const Template<VisualizationController> s_usFootballOverlay(
    "American football", [](SceneObject& p_root) -> VisualizationController& {
      auto& overlay = p_root.AddComponent<VisualizationControllerPersistentPlain>();
      overlay._BreakAnimations = AddMatchBreaks(p_root);
      overlay._PlayerViewPoolController = AddMarkerPool(p_root, NameMarker(2.1f));
      overlay._PlayerPersistent = p_root.AddComponent<PlayerPersistent>();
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
