#pragma once

#include <map>
#include <string>

#include "app_shell/analytics/Analytics.h"

namespace orlax {

/// Adds what every event of any sport says: the match, its period, how often the event came, and for how long the
/// application has run.
class BaseAnalyticsHandler : public IAnalyticsHandler {
 public:
  int EnabledServiceGroups() const override { return static_cast<int>(EServiceAnalyticsGroups::All); }
  void Init() override;
  void LogInitialUserProperties() override;
  void LogDiscovered(EDiscoverabilityTypes) override {}
  void SetAutoSegmentationProperties(const std::string& p_eventName, AnalyticsProperties& p_properties,
                                     bool p_logGeneralProperties) override;

  /// The name of a period of a match between two teams; the number of one without a name.
  static std::string PeriodIdToStr(int p_periodId);

 protected:
  /// How often that event has come, this time included.
  int CountCall(const std::string& p_eventName) { return ++_nbCallToEvent[p_eventName]; }
  /// Whole seconds since the start.
  int SessionTime() const;
  /// "New" in the first run on this device, else "Returning".
  const std::string& UserType() const { return _userType; }

 private:
  double _startTime = 0;
  std::string _userType = "New";
  std::map<std::string, int> _nbCallToEvent;
};

/// The same for tennis. Says nothing until there is a match.
class KrondoAnalyticsHandler final : public BaseAnalyticsHandler {
 public:
  void SetAutoSegmentationProperties(const std::string& p_eventName, AnalyticsProperties& p_properties,
                                     bool p_logGeneralProperties) override;
};

}  // namespace orlax
