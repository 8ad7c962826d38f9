/*
 * Keeps the table that says which visualisations each sport offers, by the key under which each is
 * found. Persistent ones and those about a team stand in separate lists, and a list that a sport
 * leaves out stays empty.
 */
#include "scenes/sports/SportVisualizations.h"

#include <map>

#include "scenes/sports/BasketballTemplates.h"
#include "scenes/sports/FootballOverlay.h"
#include "scenes/sports/HockeyOverlay.h"
#include "scenes/sports/TeamStatistics.h"

namespace orlax {

const VisualizationsTemplatesAsset& VisualizationsOf(Sport p_sport) {
  // Built at the first call and kept until the program ends. Callers may therefore hold on to the
  // address, as MakeSportMode does.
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
       {.TeamVisuTemplates =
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
  // Throws for a sport without an entry, so a new sport needs one here even if it has nothing to
  // show.
  return s_assets.at(p_sport);
}

}  // namespace orlax
