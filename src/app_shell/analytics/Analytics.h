#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/EnumNames.h"
#include "engine/documents/Value.h"
#include "engine/loop/Task.h"
#include "match_data/ClientAsset.h"

namespace orlax {

/// What an event says about itself, in order: texts, numbers, or no value.
using AnalyticsProperties = Value::MemberList;

/// Groups of events that can be switched off together.
enum class EServiceAnalyticsGroups { None = 0, MovePitch = 1, AppAccess = 2, LoadingErrors = 4, All = 7 };

/// What a person can find out about the application.
enum class EDiscoverabilityTypes { Stats3DOpened, UsedTimeline, ChangedCameraAngle, PlayerSelected, OpenedPlayerPage };
ORLAX_ENUM_NAMES(EDiscoverabilityTypes, Stats3DOpened, UsedTimeline, ChangedCameraAngle, PlayerSelected,
                 OpenedPlayerPage)

/// Knows what the application has to say in every event.
class IAnalyticsHandler {
 public:
  virtual ~IAnalyticsHandler() = default;
  /// Others are dropped. Values of EServiceAnalyticsGroups, added.
  virtual int EnabledServiceGroups() const = 0;
  virtual void Init() = 0;
  virtual void LogInitialUserProperties() = 0;
  virtual void LogDiscovered(EDiscoverabilityTypes p_type) = 0;
  /// Adds what every event carries.
  virtual void SetAutoSegmentationProperties(const std::string& p_eventName, AnalyticsProperties& p_properties,
                                             bool p_logGeneralProperties) = 0;
};

/// Reports how the application is used, to whom the client configuration names: the analytics server, the host
/// application, both, or nobody.
///
///   Analytics::LogEvent("Quillmar_Change_Angle", {{"Previous angle", "Free"}, {"Time", 3.0}});
///
/// No operation raises an error; what could not be sent is logged and lost.
namespace Analytics {

/// Once, before all others. With the mode `None` everything below stays without effect.
void Init(const AnalyticsConfig& p_config, std::unique_ptr<IAnalyticsHandler> p_handler);

void LogEvent(const std::string& p_eventName, AnalyticsProperties p_properties = {},
              bool p_logGeneralProperties = true);
void AddOrAppendUserProperty(const std::string& p_name, const std::string& p_value);

/// An event with the time that it took.
void StartTimedEvent(const std::string& p_key);
void StopTimedEvent(const std::string& p_key, AnalyticsProperties p_properties = {},
                    bool p_logGeneralProperties = true);

/// Measures how long a key was in each of its states: the one before is reported when the next begins. An empty state
/// begins none. The same state again changes nothing.
void SetTimedEventState(const std::string& p_key, const std::string& p_state, AnalyticsProperties p_properties = {});
/// The same with the states "On" and "Off".
template <std::same_as<bool> B>  // a text given as a pointer isn't one
void SetTimedEventState(const std::string& p_key, B p_isOn, AnalyticsProperties p_properties = {}) {
  SetTimedEventState(p_key, std::string(p_isOn ? "On" : "Off"), std::move(p_properties));
}
/// Begins with "Off".
void StartTimedEventState(const std::string& p_key, AnalyticsProperties p_properties = {});
void StopTimedEventState(const std::string& p_key, AnalyticsProperties p_properties = {});

/// A screen that a person looks at, from start to stop.
void StartView(const std::string& p_viewName);
void StopView(const std::string& p_viewName);

/// Only the first time counts.
void SetDiscovered(EDiscoverabilityTypes p_type);

bool IsKeyEnabled(std::string_view p_key);

/// The application ends: open views end with it, the last reports go out, and the server hears nothing from then on.
/// Ends when they have arrived, after two seconds at the latest.
Task<> Finish();

}  // namespace Analytics

}  // namespace orlax
