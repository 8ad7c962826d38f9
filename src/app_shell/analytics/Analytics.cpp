/*
 * Routes reports to the analytics server, the host application or both, depending on the mode that
 * Init stores. A process-wide facade holds that mode, the handler, the client and the switched-off
 * keys. An event passes the key check, is completed by the handler and then goes to each receiver,
 * while timed events and views reach only the server's client. Init has to come first, because the
 * reporting calls return at once while the mode is None.
 */
#include "app_shell/analytics/Analytics.h"

#include <algorithm>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <utility>

#include "app_shell/analytics/AnalyticsClient.h"
#include "app_shell/host/HostApplication.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/documents/Json.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"

namespace orlax {

namespace {

struct KeyGroup {
  EServiceAnalyticsGroups group;
  std::string_view key;
};
// Ties single keys to the group that switches them. A key that isn't listed here belongs to no
// group and stays enabled whatever the handler answers.
constexpr KeyGroup s_keyGroups[] = {{EServiceAnalyticsGroups::MovePitch, "Interact_Pitch_Service"},
                                    {EServiceAnalyticsGroups::AppAccess, "Enter_Main_Scene_Service"},
                                    {EServiceAnalyticsGroups::AppAccess, "Enter_Match_List_Service"},
                                    {EServiceAnalyticsGroups::LoadingErrors, "Error_Loading_Service"}};

struct Facade {
  AnalyticsMode mode = AnalyticsMode::None;
  std::unique_ptr<IAnalyticsHandler> handler;
  std::unique_ptr<AnalyticsClient> client;
  std::set<std::string, std::less<>> disabledKeys;
  std::map<std::string, std::string> timedEventStates;  // the running one of each key
  std::set<EDiscoverabilityTypes> discovered;

  bool TellsHost() const { return mode == AnalyticsMode::HostApp || mode == AnalyticsMode::AnalyticsServerAndHostApp; }
  bool Takes(std::string_view p_key) const { return mode != AnalyticsMode::None && !disabledKeys.contains(p_key); }
};
ProcessWide<Facade> s_facade;

/// Reporting must never disturb what is reported.
void Guarded(const char* p_what, const std::function<void()>& p_action) {
  try {
    p_action();
  } catch (...) {
    // The error ends here as a log line, and the caller goes on as if the report had been made.
    Log::Error(std::string("Analytics ") + p_what + " error: " + MessageOf(std::current_exception()));
  }
}

void TellHost(const std::string& p_method, std::vector<std::string> p_arguments) {
  const HostApplication& host = HostApplication::Current();
  // Without a listener the call is dropped, not kept for later.
  if (!host.Called.HasListeners()) {
    Log::Info("Analytics android passthrough not initialized");
    return;
  }
  // Applies to the whole argument, so inside a JSON text names and values change too: "Previous
  // angle" arrives as "Previous_angle".
  for (std::string& argument : p_arguments) std::ranges::replace(argument, ' ', '_');
  host.Call(p_method, p_arguments);
}

void AddGeneralProperties(const std::string& p_name, AnalyticsProperties& p_properties, bool p_logGeneral) {
  // Skipped only if the caller wants no general properties and brings none of its own. If it
  // brings some, the handler is still asked and gets the flag. The handler is there by now, since
  // callers have checked that the mode isn't None, and Init sets both together.
  if (p_logGeneral || !p_properties.empty()) {
    s_facade->handler->SetAutoSegmentationProperties(p_name, p_properties, p_logGeneral);
  }
}

}  // namespace

void Analytics::Init(const AnalyticsConfig& p_config, std::unique_ptr<IAnalyticsHandler> p_handler) {
  // The facade stays as it was, and the handler passed in is destroyed on return.
  if (p_config.Mode == AnalyticsMode::None) return;
  Facade& facade = *s_facade;
  facade.mode = p_config.Mode;
  facade.handler = std::move(p_handler);
  facade.handler->Init();
  facade.timedEventStates.clear();
  facade.disabledKeys.clear();
  for (const KeyGroup& entry : s_keyGroups) {
    // A bit test: if the handler answers 5 (MovePitch 1 + LoadingErrors 4), then 5 & 2 is 0 for
    // AppAccess, and both of its keys are disabled.
    const bool isEnabled = (facade.handler->EnabledServiceGroups() & static_cast<int>(entry.group)) != 0;
    if (!isEnabled) facade.disabledKeys.emplace(entry.key);
  }
  const bool hasServer =
      p_config.Mode == AnalyticsMode::AnalyticsServer || p_config.Mode == AnalyticsMode::AnalyticsServerAndHostApp;
  // Without an address there is no client even in a server mode, which is why each use below
  // checks the pointer first.
  if (hasServer && !p_config.ServerUrl.empty()) {
    facade.client = std::make_unique<AnalyticsClient>(p_config.ServerUrl, p_config.ApiKey);
  }
  // Has to be last: the handler reports its properties through this facade, which needs the mode
  // and the client in place.
  facade.handler->LogInitialUserProperties();
}

bool Analytics::IsKeyEnabled(std::string_view p_key) {
  // Looks at the switched-off keys only, not at the mode, so before Init it is true for every key.
  return !s_facade->disabledKeys.contains(p_key);
}

void Analytics::LogEvent(const std::string& p_eventName, AnalyticsProperties p_properties,
                         bool p_logGeneralProperties) {
  if (!s_facade->Takes(p_eventName)) return;
  Guarded("event", [&] {
    AddGeneralProperties(p_eventName, p_properties, p_logGeneralProperties);
    // The client gets a copy, because the host's branch below moves the properties away.
    if (const auto& client = s_facade->client) client->RecordEvent(p_eventName, p_properties);
    if (s_facade->TellsHost()) TellHost("logEvents", {p_eventName, WriteJson(Value(std::move(p_properties)))});
  });
}

void Analytics::AddOrAppendUserProperty(const std::string& p_name, const std::string& p_value) {
  if (s_facade->mode == AnalyticsMode::None) return;
  Guarded("properties", [&] {
    if (const auto& client = s_facade->client) client->SetUserProperty(p_name, p_value);
    if (s_facade->TellsHost()) TellHost("setUserProperties", {p_name, p_value});
  });
}

void Analytics::StartTimedEvent(const std::string& p_key) {
  if (!s_facade->Takes(p_key)) return;
  if (const auto& client = s_facade->client) client->StartTimedEvent(p_key);
}

void Analytics::StopTimedEvent(const std::string& p_key, AnalyticsProperties p_properties,
                               bool p_logGeneralProperties) {
  if (!s_facade->Takes(p_key)) return;
  Guarded("timed event", [&] {
    AddGeneralProperties(p_key, p_properties, p_logGeneralProperties);
    if (const auto& client = s_facade->client) client->EndTimedEvent(p_key, std::move(p_properties));
  });
}

void Analytics::SetTimedEventState(const std::string& p_key, const std::string& p_state,
                                   AnalyticsProperties p_properties) {
  if (p_key.empty() || !s_facade->Takes(p_key)) return;
  auto& states = s_facade->timedEventStates;
  // Going from "Off" to "On" stops the running event with the State "Off" and then starts a new
  // one under the same key. The time measured thus belongs to the state that ended, not to the one
  // that begins.
  if (const auto running = states.find(p_key); running != states.end()) {
    if (running->second == p_state) return;
    // A "State" given by the caller is removed, so the property appears once and names the state
    // that was really running.
    std::erase_if(p_properties, [](const Value::Member& p_member) { return p_member.first == "State"; });
    p_properties.emplace_back("State", running->second);
    states.erase(running);
    StopTimedEvent(p_key, std::move(p_properties));
  }
  // An empty state has closed the running one above and starts nothing; StopTimedEventState relies
  // on this.
  if (p_state.empty()) return;
  states[p_key] = p_state;
  StartTimedEvent(p_key);
}

void Analytics::StartTimedEventState(const std::string& p_key, AnalyticsProperties p_properties) {
  // The literal is exactly a bool, so this picks the template, which turns it into the state
  // "Off".
  SetTimedEventState(p_key, false, std::move(p_properties));
}
void Analytics::StopTimedEventState(const std::string& p_key, AnalyticsProperties p_properties) {
  SetTimedEventState(p_key, std::string(), std::move(p_properties));
}

void Analytics::StartView(const std::string& p_viewName) {
  if (!s_facade->Takes(p_viewName)) return;
  if (const auto& client = s_facade->client) client->StartView(p_viewName);
}

void Analytics::StopView(const std::string& p_viewName) {
  if (!s_facade->Takes(p_viewName)) return;
  if (const auto& client = s_facade->client) client->EndView(p_viewName);
}

void Analytics::SetDiscovered(EDiscoverabilityTypes p_type) {
  // The insertion succeeds only for a type that isn't in the set yet, which limits the handler to
  // one call per type.
  const bool isNew = s_facade->discovered.insert(p_type).second;
  if (isNew && s_facade->handler) s_facade->handler->LogDiscovered(p_type);
}

Task<> Analytics::Finish() {
  // Taken out of the facade first, so reports made during the wait find no client. This local
  // keeps it alive while its last request runs.
  const std::unique_ptr<AnalyticsClient> client = std::move(s_facade->client);
  if (!client) co_return;
  // Before the flush, so the entries of the closed views go out with it.
  client->EndAllViews();
  client->Flush();
  const double latest = Time::RealSinceStart() + 2;
  // Whichever comes first ends the wait: nothing is being sent any more, or two seconds have
  // passed.
  co_await Until([&] { return !client->IsSending() || Time::RealSinceStart() >= latest; });
}

}  // namespace orlax
