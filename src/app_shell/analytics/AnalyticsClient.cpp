/*
 * Collects reports in one list and posts them as JSON batches, one request at a time. Every report
 * goes through Add, which starts a send once enough entries wait, and Flush lowers that threshold
 * to zero. Entries leave the list only after an answer, so a batch that the server can't take yet
 * stays for a later try.
 */
#include "app_shell/analytics/AnalyticsClient.h"

#include <algorithm>
#include <utility>

#include "engine/core/Log.h"
#include "engine/documents/Json.h"
#include "engine/loop/Clock.h"
#include "engine/network/Http.h"
#include "engine/render/Screen.h"

namespace orlax {

namespace {
constexpr std::size_t s_mostEntries = 1000;  // of a long evening without a network
}

AnalyticsClient::AnalyticsClient(std::string p_url, std::string p_applicationKey)
    : _url(std::move(p_url)), _applicationKey(std::move(p_applicationKey)) {
  Screen::Current().FocusChanged.Add(*this, [this](bool p_hasFocus) {
    if (!p_hasFocus) Flush();
  });
}

double AnalyticsClient::Now() {
  return Time::RealSinceStart();
}

void AnalyticsClient::RecordEvent(const std::string& p_name, Value::MemberList p_properties) {
  Add("event", p_name, {{"count", 1}, {"properties", std::move(p_properties)}});
}

void AnalyticsClient::SetUserProperty(const std::string& p_name, const std::string& p_value) {
  Add("userProperty", p_name, {{"value", p_value}});
}

void AnalyticsClient::EndTimedEvent(const std::string& p_key, Value::MemberList p_properties) {
  End("timedEvent", _timedEvents, p_key, {{"count", 1}, {"properties", std::move(p_properties)}});
}

void AnalyticsClient::EndView(const std::string& p_name) {
  End("view", _views, p_name, {});
}

void AnalyticsClient::EndAllViews() {
  while (!_views.empty()) EndView(std::string(_views.begin()->first));
}

void AnalyticsClient::End(const char* p_kind, Starts& p_starts, const std::string& p_name, Value::MemberList p_rest) {
  // Takes the start out of the map, so a second end without a new start reports nothing. A start
  // at 12.0 that ends at 15.5 gives 3.5 seconds.
  const auto start = p_starts.extract(p_name);
  if (!start) return;
  p_rest.emplace(p_rest.begin(), "seconds", Now() - start.mapped());
  Add(p_kind, p_name, std::move(p_rest));
}

void AnalyticsClient::Add(const char* p_kind, const std::string& p_name, Value::MemberList p_rest) {
  // A full list refuses the new entry and keeps the old ones. Removing from the front would break
  // Send, which erases its batch from there by count.
  if (_entries.size() >= s_mostEntries) return;
  Value::MemberList entry{{"kind", p_kind}, {"name", p_name}, {"time", Time::UtcNow()}};
  for (Value::Member& member : p_rest) entry.push_back(std::move(member));
  _entries.emplace_back(std::move(entry));
  StartSending();
}

void AnalyticsClient::Flush() {
  // One waiting entry is now enough. A send that is already running reads the new value in its
  // loop and carries on until the list is empty.
  _mostLeft = 0;
  StartSending();
}

void AnalyticsClient::StartSending() {
  if (!IsSending() && _entries.size() > _mostLeft) _sending = Send();
}

Task<> AnalyticsClient::Send() {
  while (_entries.size() > _mostLeft) {
    // With 23 entries, two batches of 10 go out and 3 stay behind; after a Flush those 3 follow as
    // a third batch.
    const auto count = static_cast<std::ptrdiff_t>(std::min(_entries.size(), BatchSize));
    const Value::ValueList batch(_entries.begin(), _entries.begin() + count);
    HttpRequest request(_url, 30);
    request.method = "POST";
    request.headers = {{"Content-Type", "application/json"}};
    request.body = WriteJson(Value::Map({{"applicationKey", _applicationKey}, {"entries", batch}}));
    const HttpResponse answer = co_await Http::Send(std::move(request));
    if (answer.MayComeLater()) break;
    // Entries added during the wait went to the end, so the first ones are still this batch. A
    // refused batch is erased too, or it would block all that follow.
    _entries.erase(_entries.begin(), _entries.begin() + count);
    if (!answer.Succeeded()) Log::Warning("Analytics: " + _url + " refused a report: " + answer.error);
  }
  // Also reached after a break: with ten or more entries left, the next one added starts another
  // try.
  _mostLeft = BatchSize - 1;
}

}  // namespace orlax
