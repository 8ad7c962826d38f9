#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "engine/core/Ref.h"
#include "engine/documents/Value.h"
#include "engine/loop/Task.h"

namespace orlax {

/// Reports to the analytics server, ten entries at a time. Each message is a JSON object:
///
///   {"applicationKey": "...", "entries": [
///     {"kind": "event", "name": "Quillmar_Back_Live", "time": 1750000000000, "count": 1, "properties": {...}}, ...]}
///
/// The kinds are "event", "timedEvent", "view" and "userProperty". Timed ones and views have their "seconds", a user
/// property its "value". What the server can't take at the moment waits for the next report.
class AnalyticsClient final : public Referable {
 public:
  static constexpr std::size_t BatchSize = 10;

  AnalyticsClient(std::string p_url, std::string p_applicationKey);

  void RecordEvent(const std::string& p_name, Value::MemberList p_properties);
  void SetUserProperty(const std::string& p_name, const std::string& p_value);
  void StartTimedEvent(const std::string& p_key) { _timedEvents.try_emplace(p_key, Now()); }
  void EndTimedEvent(const std::string& p_key, Value::MemberList p_properties);
  void StartView(const std::string& p_name) { _views.try_emplace(p_name, Now()); }
  void EndView(const std::string& p_name);

  /// Sends what is there. Runs by itself when the application leaves the screen, from which it may never come back.
  void Flush();
  bool IsSending() const { return _sending.IsRunning(); }
  /// The person sees none of them any more.
  void EndAllViews();

 private:
  using Starts = std::map<std::string, double>;

  static double Now();
  void Add(const char* p_kind, const std::string& p_name, Value::MemberList p_rest);
  /// Adds an entry with the time since its start, if it was started.
  void End(const char* p_kind, Starts& p_starts, const std::string& p_name, Value::MemberList p_rest);
  void StartSending();
  Task<> Send();

  std::string _url;
  std::string _applicationKey;
  Value::ValueList _entries;              // oldest first; those on their way are among them until the server has them
  std::size_t _mostLeft = BatchSize - 1;  // how many may wait for others when a report is through
  Task<> _sending;
  Starts _timedEvents, _views;
};

}  // namespace orlax
