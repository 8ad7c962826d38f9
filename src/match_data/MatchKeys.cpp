#include "match_data/MatchKeys.h"

namespace orlax {

namespace {

const std::string s_match = "competitions/{competitionId}/calendars/{calendarId}/matches/{matchId}";

/// One document, the same live and on the replay clock.
Data Fixed(const std::string& p_path) {
  return {.infosType = DataType::noCatchup, .path = s_match + p_path, .hasItems = false};
}
/// The same for a collection.
Data FixedItems(const std::string& p_path) {
  return {.infosType = DataType::noCatchup, .path = s_match + p_path};
}
/// One document, of which the database keeps a copy for each change.
Data Replayed(const std::string& p_path) {
  return {.infosType = DataType::catchup, .path = s_match + p_path, .hasItems = false};
}
/// The same for a collection.
Data ReplayedItems(const std::string& p_path) {
  return {.infosType = DataType::catchup, .path = s_match + p_path};
}
/// A collection whose documents appear when their time comes.
Data Timestamped(const std::string& p_path) {
  return {.infosType = DataType::timestamped, .path = s_match + p_path};
}

}  // namespace

DataTable MatchKeys::Main() {
  return {
      // With the record of match_data/models that reads it, where there is one.
      {"matchInfos", Replayed("/matchInfo")},          // TennisMatchInfosModel: the score, who serves, breaks
      {"matchInfosStatic", Fixed("")},                 // the same, with the schedule and who may see the match
      {"playerLineup", FixedItems("/players")},        // TennisLineup
      {"playerStats", ReplayedItems("/playerStats")},  // figures below "global" and "set.1" to "set.5"
      {"heatmap", ReplayedItems("/heatmaps")},
      {"heatmapRoot", Replayed("/heatmaps")},  // HeatmapRootModel
      {"firstServeVisu", Fixed("/3DVisus/firstServe")},
      {"secondServeVisu", Fixed("/3DVisus/secondServe")},
      {"shotPlacementDepthVisu", Fixed("/3DVisus/shotPlacement")},
      {"shotPlacementWidthVisu", Fixed("/3DVisus/shotPlacement")},
      {"returnHitVisu", Fixed("/3DVisus/returnHit")},  // each of these holds lists of ARVisuShot
      {"broadcasters", FixedItems("/broadcasters")},
      {"points", Timestamped("/points")},          // Point; older than the sets below, which tell more
      {"shots", Timestamped("/shots")},            // "speed", and "serve": 1, 2 or 0
      {"set1", Replayed("/pointByPoint/sets/1")},  // Set: its games and their points
      {"set2", Replayed("/pointByPoint/sets/2")},
      {"set3", Replayed("/pointByPoint/sets/3")},
      {"set4", Replayed("/pointByPoint/sets/4")},
      {"set5", Replayed("/pointByPoint/sets/5")},

      {"internalData", Fixed("/internalData/config")},
      {"internalDataTest", Fixed("/internalData/configTest")},
      {"externalData", Fixed("/externalData/config")},
      {"matchDependantInfosKickoff", Fixed("/externalData/config")},
      {"matchDependantInfosChunk", FixedItems("/externalData/config/trackingStreams")},
      {"matchDependantInfosDemo", Fixed("/externalData/config/demo/infos")},

      // Sports with teams.
      {"events", FixedItems("/events")},
      {"timeline", FixedItems("/timeline")},
      {"arVisus", FixedItems("/arVisus")},
      {"teamStats", ReplayedItems("/teamStats")},
      {"teamFormation", FixedItems("/teamFormation")},
      {"heatmaps", ReplayedItems("/heatmaps")},
      {"heatmapsRoot", Replayed("/heatmaps")},
  };
}

DataTable MatchKeys::Replay() {
  return {{"matchInfos", Replayed("/matchInfo")}};
}

}  // namespace orlax
