/*
 * Lists for each sport the overlay that stays on during the match and the team statistics on
 * offer. Make builds such a list, and VisualizationsOf keeps it after the first request, so that
 * MakeSportMode and AddSportStatistics work with the same one.
 */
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
      // MakeRoomForPictures and AddTips read _BreakAnimations from the overlay to tell when a
      // break is shown.
      auto& overlay = p_root.AddComponent<VisualizationControllerPersistentPlain>();
      overlay._BreakAnimations = AddMatchBreaks(p_root);
      overlay._PlayerViewPoolController = AddMarkerPool(p_root, NameMarker(2.1f));
      overlay._PlayerPersistent = p_root.AddComponent<PlayerPersistent>();
      return overlay;
    });

// The ids of the team statistics need a title in the menu's list of names, or the menu leaves them
// out.
VisualizationsTemplatesAsset Make(Sport p_sport) {
  switch (p_sport) {
    case Sport::Football:
      return {.PersistentVisuTemplates = {{"persistent", FootballOverlay}},
              .TeamVisuTemplates = {{"teamFormation", TeamFormationTemplate()},
                                    {"attackingZone", AttackingZonesTemplate()},
                                    {"attackingZonePeriod", AttackingZonesPeriodTemplate()},
                                    {"thirdEntries", ThirdEntriesTemplate()},
                                    {"shots", FootballShotsTemplate()},
                                    {"lineBreaks", LineBreaksTemplate()}}};
    case Sport::USFootball:
      return {.PersistentVisuTemplates = {{"persistent", s_usFootballOverlay}},
              .TeamVisuTemplates = {{"passDepth", PassDepthTemplate()}, {"rushingLeaders", RushingLeadersTemplate()}}};
    case Sport::Basketball:
      return {.PersistentVisuTemplates = {{"persistent", BasketballOverlay}},
              .TeamVisuTemplates = {{"shotmap", BasketballShotMap}}};
    case Sport::Hockey:
      // Without team templates AddSportStatistics returns null, so hockey gets neither menu nor
      // button.
      return {.PersistentVisuTemplates = {{"persistent", HockeyOverlay}}};
    case Sport::Tennis:
      break;
  }
  return {};
}

}  // namespace

const VisualizationsTemplatesAsset& VisualizationsOf(Sport p_sport) {
  static std::map<Sport, VisualizationsTemplatesAsset> s_assets;
  const auto known = s_assets.find(p_sport);
  // Make is called only for a sport not yet in the map, as a plain emplace would build the
  // templates each time and discard them. Adding a sport doesn't move the others in a std::map, so
  // references handed out earlier stay valid.
  return known == s_assets.end() ? s_assets.emplace(p_sport, Make(p_sport)).first->second : known->second;
}

}  // namespace orlax
