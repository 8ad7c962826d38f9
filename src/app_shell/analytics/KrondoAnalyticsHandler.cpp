/*
 * Completes events with the properties that go along with them, such as the match, a count per
 * event name, the user type and the session time. The base handler does so for a match between two
 * teams; the tennis one puts its own set in place of that and adds nothing while no match is open.
 * Init sets the time from which sessions are measured, and the first-run check settles the user
 * type, so both belong before the first event.
 */
#include "app_shell/analytics/KrondoAnalyticsHandler.h"

#include <algorithm>

#include "app_shell/MatchData.h"
#include "engine/core/Error.h"
#include "engine/files/Device.h"
#include "engine/files/Preferences.h"
#include "engine/loop/Clock.h"
#include "engine/maths/Scalar.h"
#include "foundation/MetricSystem.h"
#include "match_data/receivers/MatchInfosController.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"

namespace orlax {

namespace {

constexpr const char* s_launchedBefore = "has_launched_before";

// An existing property is overwritten where it stands, so the order stays and the handler's value
// wins over the caller's.
void Set(AnalyticsProperties& p_properties, const std::string& p_name, Value p_value) {
  const auto found = std::ranges::find(p_properties, p_name, &Value::Member::first);
  if (found == p_properties.end()) {
    p_properties.emplace_back(p_name, std::move(p_value));
  } else {
    found->second = std::move(p_value);
  }
}

/// For what belongs to the handler alone.
void Add(AnalyticsProperties& p_properties, const std::string& p_name, Value p_value) {
  const auto found = std::ranges::find(p_properties, p_name, &Value::Member::first);
  // Analytics catches this around its events and logs it, so such an event is lost and not sent
  // with the name twice.
  if (found != p_properties.end()) throw ArgumentError("an event must not have a \"" + p_name + "\" of its own");
  p_properties.emplace_back(p_name, std::move(p_value));
}

}  // namespace

void BaseAnalyticsHandler::Init() {
  _startTime = Time::RealSinceStart();
}

void BaseAnalyticsHandler::LogInitialUserProperties() {
  Analytics::AddOrAppendUserProperty("Orlax version", Device().version);
  // Zero means that no earlier run has left its mark. The user type then stays "New" for this
  // whole run, and the 1 stored here makes the next one "Returning".
  if (Preferences::GetInteger(s_launchedBefore) == 0) {
    Preferences::Set(s_launchedBefore, 1);
  } else {
    _userType = "Returning";
  }
}

int BaseAnalyticsHandler::SessionTime() const {
  // Rounded, not cut off: 90.6 seconds give 91.
  return RoundToInt(Time::RealSinceStart() - _startTime);
}

// The ids have gaps. One without a name, such as 6 or 15, comes back as its digits, so the
// property is never empty.
std::string BaseAnalyticsHandler::PeriodIdToStr(int p_periodId) {
  switch (p_periodId) {
    case 1:
      return "1st Half";
    case 2:
      return "2nd Half";
    case 3:
      return "Extra time 1st Half";
    case 4:
      return "Extra time 2nd Half";
    case 5:
      return "Penalty shootout";
    case 10:
      return "Half time";
    case 11:
      return "Before extra time";
    case 12:
      return "Extra time half time";
    case 13:
      return "Before penalty shootout";
    case 14:
      return "Full time";
    case 16:
      return "Pre game";
    default:
      return std::to_string(p_periodId);
  }
}

void BaseAnalyticsHandler::SetAutoSegmentationProperties(const std::string& p_eventName,
                                                         AnalyticsProperties& p_properties,
                                                         bool p_logGeneralProperties) {
  if (!p_logGeneralProperties) return;
  // Without match infos just these four are left out; the properties below still go in.
  if (const auto* infos = TwoTeamsStaticMatchInfosController::Current().MatchInfos()) {
    Set(p_properties, "MatchId", infos->id);
    Set(p_properties, "Period", PeriodIdToStr(infos->period.id));
    Set(p_properties, "Minute of play", TwoTeamsMatchInfosController::Current().MinuteOfPlay.Value());
    Set(p_properties, "CalendarId", infos->calendarId);
  }
  // Counting happens here and not in Analytics, so events logged without general properties don't
  // raise the number.
  Set(p_properties, "Count", CountCall(p_eventName));
  Set(p_properties, "User type", UserType());
  Set(p_properties, "Diff battery", BatteryInfos::DiffBattery());
  Set(p_properties, "Session time", SessionTime());
}

void KrondoAnalyticsHandler::SetAutoSegmentationProperties(const std::string& p_eventName,
                                                           AnalyticsProperties& p_properties, bool) {
  // Returns before the count, so events that come without a match aren't counted either. The flag
  // for general properties has no influence here.
  if (MatchData::Current().MatchId().empty()) return;
  Add(p_properties, "Count", CountCall(p_eventName));
  const auto* infos = TennisStaticMatchInfosController::TennisMatchInfos();
  // Names the first player of each side, as in "A VS B". Without infos only the separator is left.
  const std::string match = infos ? infos->contestantA.player1.name + " VS " + infos->contestantB.player1.name : " VS ";
  // An event may bring its own "Match", which is kept; with Add it would be an error.
  if (std::ranges::find(p_properties, "Match", &Value::Member::first) == p_properties.end()) {
    p_properties.emplace_back("Match", match);
  }
  Add(p_properties, "Session time", SessionTime());
  // Set and not Add, so an event's own "User type" is replaced and doesn't raise an error.
  Set(p_properties, "User type", UserType());
  Add(p_properties, "Platform", "Android");
}

}  // namespace orlax
