/*
 * Builds the fixed documents that tell the application how to behave and which match to open.
 * RemoteConfiguration returns the settings, into which the setup puts the service's address, the
 * sport, the time shown after the end and the test flag; MatchSelections returns the lists of
 * matches. Both make their values anew on each call and keep no state, so a change in the setup
 * shows at the next call. The ids are views of literals and stay valid after the call.
 */
#include "sample_match/RemoteConfiguration.h"

namespace orlax::sample {

namespace {

/// What the application calls a sport's ball.
const char* BallOf(std::optional<TeamSport> p_sport) {
  // No sport means tennis. Football leaves the switch and shares the last return, and without a
  // default case a compiler can warn when a sport is added and forgotten here.
  if (!p_sport) return "Tennis";
  switch (*p_sport) {
    case TeamSport::IceHockey:
      return "Hockey";
    case TeamSport::Basketball:
      return "Basketball";
    case TeamSport::AmericanFootball:
      return "USFootball";
    case TeamSport::Football:
      break;
  }
  return "Football";
}

// Two entries depend on the sport: the ball's prefab, and the mapping, which is "Automatic" for a
// team sport and "StatsId" for tennis. The address ends in a slash here, unlike the one for the
// tracking socket in RemoteConfiguration.
Value LifeSaverOptions(const RemoteSetup& p_setup) {
  return Value::Map(
      {{"cacheOptions", Value::Map({{"cacheMaxSize", 500},
                                    {"cacheAdmissibleSize", 300},
                                    {"timeBetweenTwoCacheSizeCheck", 5},
                                    {"timeoutImageLoader", 10},
                                    {"maxLoadCount", 6}})},
       {"appAccess", Value::Map({{"nbMinutesBeforeOpeningMatch", 10}, {"nbMinutesBeforeClosingMatch", -1}})},
       {"otherOptions", Value::Map({{"internalDataDocumentId", "internalData"},
                                    {"mappingTracking", p_setup.sport ? "Automatic" : "StatsId"},
                                    {"isDebugDevice", p_setup.isTestDevice}})},
       {"trackingOptions", Value::Map({{"lerpBall", 1.0},
                                       {"lerpPlayers", 1.0},
                                       {"socketConnectionTimeout", 10},
                                       {"playerPrefabId", "SkeletonPlayer"},
                                       {"ballPrefabId", BallOf(p_setup.sport)},
                                       {"onlyOnePacketPerFrame", true},
                                       {"activateSpinningBall", true},
                                       {"spinningBallOptions",
                                        Value::Map({{"speedFactor", 0.0}, {"lerp", 0.0}, {"maxMagnitude", 0.0}})}})},
       {"translationsOptions", Value::Map({{"url", p_setup.service + "/"}, {"version", 0}})}});
}

// The four ids that name one match. Callers that speak of several matches start from this and take
// "matchId" out again, so that competition, calendar and sport are written in one place.
Value Ids(std::string_view p_match) {
  return Value::Map(
      {{"competitionId", "orlax-open"}, {"calendarId", "2025"}, {"sportId", "tennis"}, {"matchId", p_match}});
}

}  // namespace

// The setup is read during the call and not kept. Its time goes into "startTimestampWhenMatchOver"
// as it is, so the caller chooses which moment is shown. "defaultMode" has to be a key of "modes",
// and "3D" is the one there.
DocumentsById RemoteConfiguration(const RemoteSetup& p_setup) {
  return {
      {"paths",
       Value::Map({{"matchIdSource", "Automatic"}, {"matchConfigPath", "orlaxConfig/tennis/matches/current"}})},
      {"modules", Value::Map({{"showSuccessMainScene", p_setup.isTestDevice},
                              {"activateVideoOnAndroid", false},
                              {"activateTrackingErrorPopup", true},
                              {"hideToggleZorvik", false}})},
      {"lifeSaverOptions", LifeSaverOptions(p_setup)},
      {"synchroSettings",
       Value::Map({{"startTimestampWhenMatchOver", p_setup.shownAfterEnd}, {"secondsBeforeMatchStartInLive", 12.0}})},
      {"modeSettings", Value::Map({{"defaultMode", "3D"},
                                   {"globalSynchroType", "Tracking_Chunk"},
                                   {"modes", Value::Map({{"3D", Value::Map({{"isActivated", true},
                                                                            {"synchroType", "Tracking_Chunk"},
                                                                            {"socketManifestName", ""},
                                                                            {"chunkManifestName", "3D"},
                                                                            {"rallyManifestName", "Rally"}})}})}})},
      {"matchDependantInfos", Value::Map({{"useRemoteConfigForKickoffs", false},
                                          {"useRemoteConfigForTrackingChunk", false},
                                          {"useRemoteConfigForTrackingSocket", false},
                                          {"useRemoteConfigForVideoInfos", false},
                                          {"useRemoteConfigForShazamCatalogsInfos", false},
                                          {"trackingSocketInfos", Value::Map({{"id", "live"},
                                                                              {"channel", "packet"},
                                                                              {"configChannel", "format"},
                                                                              {"url", p_setup.service}})}})},
      // Known by their names, without a field that tennis would read.
      {"matchEvents", Value::Map()},
      {"visusInfo", Value::Map()},
      {"timelineOptions", Value::Map()},
      {"shazamSettings", Value::Map()},
  };
}

// The argument changes "current" alone, which holds the ids of a single match. The other three are
// the same for whatever match is open.
DocumentsById MatchSelections(std::string_view p_current) {
  // Any match would do as the start, since its id is removed at once and a list of ids takes its
  // place.
  Value list = Ids("final");
  list.Remove("matchId");
  list.Set("matchIds", Value::List({"final", "womens", "MS001"}));

  Value::ValueList events;
  // An event names its match by "id" where the others say "matchId". The order here is the order
  // in the document.
  for (const char* id : {"womens", "final"}) {
    Value event = Ids(id);
    event.Remove("matchId");
    event.Set("id", id);
    events.push_back(std::move(event));
  }

  // One competition with two matches, so it carries "matchIds". The exhibition below has a single
  // match and keeps the plain "matchId" from Ids, under a competition of its own.
  Value open = Ids("final");
  open.Remove("matchId");
  open.Set("matchIds", Value::List({"final", "MS001"}));
  Value exhibition = Ids("doubles");
  exhibition.Set("competitionId", "orlax-exhibition");

  return {{"current", Ids(p_current)},
          {"list", std::move(list)},
          {"events", Value::Map({{"eventList", std::move(events)}})},
          {"competitions", Value::Map({{"Competitions", Value::List({std::move(exhibition), std::move(open)})}})}};
}

}  // namespace orlax::sample
