/*
 * Holds the changes made to configuration documents. Each row of s_all joins the sports it is for,
 * a pattern for the path and a function that changes the document in place. OddContent::Retell
 * goes through the rows from top to bottom and applies those that fit, so a later one sees what
 * the earlier ones did.
 */
#include "sample_match/odd/Oddity.h"

namespace orlax::sample {

namespace {

void SetAt(Value& p_options, std::string_view p_path, const char* p_text) {
  ChangeAt(p_options, p_path, [&](Value& p_value) { p_value = p_text; });
}

/// Neither athletes nor the sport's ball.
void NamesNothingUsual(Value& p_options, const OddOccasion&) {
  ChangeAt(p_options, "trackingOptions", [](Value& p_tracking) {
    p_tracking.Remove("ballPrefabId");
    // Only the usual athletes go. In basketball WantsSigns has already put another name here, and
    // that one must stay.
    if (p_tracking["playerPrefabId"] == Value("SkeletonPlayer")) p_tracking.Remove("playerPrefabId");
  });
}

void KnowsPlayersByOrder(Value& p_options, const OddOccasion&) {
  SetAt(p_options, "otherOptions.mappingTracking", "Automatic");
}
void KnowsPlayersByIds(Value& p_options, const OddOccasion&) {
  SetAt(p_options, "otherOptions.mappingTracking", "StatsId");
}

/// For players who are only places; see OddFrames.cpp.
void WantsSigns(Value& p_options, const OddOccasion&) {
  SetAt(p_options, "trackingOptions.playerPrefabId", "ConeWithImage");
}

/// Nobody plays single points again.
void HasNoRallies(Value& p_modes, const OddOccasion&) {
  ChangeAt(p_modes, "modes.3D", [](Value& p_mode) { p_mode.Remove("rallyManifestName"); });
}
void HasMatchAlone(Value& p_stream, const OddOccasion& p_occasion) {
  // A null document counts as missing: Retell stops at it and returns none, so only streams whose
  // path ends in "3D" are left.
  if (!p_occasion.path.ends_with("3D")) p_stream = Value();
}

/// After the match, the court shows an hour of play.
void GoesBackAfterMatch(Value& p_settings, const OddOccasion&) {
  ChangeAt(p_settings, "startTimestampWhenMatchOver", [](Value& p_time) { p_time = p_time.AsInteger() - 3'600'000; });
}

void FindsStreamsByNames(Value& p_config, const OddOccasion&) {
  p_config.Remove("trackingStreams");
}

// Order matters where rows share a path: with NamesNothingUsual first, WantsSigns would still set
// its prefab, but after the removal instead of before it.
constexpr Oddity s_all[] = {
    {OddIn::Basketball, "*/lifeSaverOptions", WantsSigns},
    {OddIn::Tennis, "*/lifeSaverOptions", KnowsPlayersByOrder},
    {OddIn::Teams, "*/lifeSaverOptions", KnowsPlayersByIds},
    {OddIn::All, "*/lifeSaverOptions", NamesNothingUsual},
    {OddIn::Tennis, "*/synchroSettings", GoesBackAfterMatch},
    {OddIn::Teams, "*/modeSettings", HasNoRallies},
    {OddIn::Teams, "externalData/config/trackingStreams/*", HasMatchAlone},
    {OddIn::All, "externalData/config", FindsStreamsByNames},
    {OddIn::All, "externalData/config*", ComesLate<1'000>},
    {OddIn::All, "broadcasters/*", ComesLate<12'000>},
};

}  // namespace

Oddities OddConfiguration() {
  return s_all;
}

}  // namespace orlax::sample
