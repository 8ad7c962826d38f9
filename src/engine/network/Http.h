#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/loop/Task.h"

namespace orlax {

struct HttpRequest {
  HttpRequest() = default;
  // With a constructor, because g++ 12 destroys a braced list of members twice beside a `co_await`.
  HttpRequest(std::string p_url, int p_timeoutSeconds = 0) : url(std::move(p_url)), timeoutSeconds(p_timeoutSeconds) {}

  std::string url;
  int timeoutSeconds = 0;  // from its turn to its end; 0 for the longest that we accept, 300
  int longestSilence = 0;  // seconds without a byte of the body that end it; 0 to be as patient as the network
  std::vector<std::pair<std::string, std::string>> headers;
  std::size_t mostBytes = 64 * 1024 * 1024;  // a longer body ends the request as failed
  std::string method = "GET";                // also HEAD and POST
  std::string body;
  std::string queue;   // requests of one queue take turns; without a name, all to the same host do
  int mostAtOnce = 8;  // requests of the queue; what the latest one says counts
};

enum class HttpOutcome {
  Success,          // an answer with a status below 400
  ConnectionError,  // no answer: refused, no such host, broken, timed out, too large
  StatusError,      // an answer with status 400 or above; its body is there
  Aborted
};

struct HttpResponse {
  HttpOutcome outcome = HttpOutcome::Aborted;
  int status = 0;  // 0 without an answer
  std::string error;
  std::string body;
  std::vector<std::pair<std::string, std::string>> headers;

  bool Succeeded() const { return outcome == HttpOutcome::Success; }
  /// Nobody answered, or the server has trouble or too much to do: that says nothing of what was asked for.
  bool MayComeLater() const;
  /// By name, any case; empty when the server didn't send it.
  std::string_view Header(std::string_view p_name) const;
};

/// One request under way. It is aborted when the last handle and the waiting task are gone. Main thread only.
///
///   const HttpResponse answer = co_await Http::Send({url, 10});
///
/// Addresses are http: and https:; local files are read by Files. Redirects are followed; nothing is cached.
class HttpCall {
 public:
  bool IsDone() const;
  /// From 0 to 1; stays 0 until the end when the server doesn't say how long the body is.
  float Progress() const;
  std::size_t ReceivedBytes() const;
  /// What has come of the body so far, beyond its first bytes. Nothing when the server answers with an error.
  std::string ReceivedBeyond(std::size_t p_bytes) const;
  /// Ends it at once, unless it is done.
  void Abort() const;
  /// Raises InvalidOperation while it isn't done.
  const HttpResponse& Response() const;

  /// What `co_await` uses.
  class Condition;
  auto Await(detail::TaskState& p_state) const&;
  auto Await(detail::TaskState& p_state) &&;

  struct State;
  explicit HttpCall(std::shared_ptr<State> p_state) : _state(std::move(p_state)) {}

 private:
  /// Without a copy when nobody else can ask for it.
  HttpResponse TakeResponse();

  std::shared_ptr<State> _state;
};

namespace Http {

HttpCall Send(HttpRequest p_request);

/// The same for what a start can't do without: when the phone was locked meanwhile, which costs the answer, it asks
/// again. Without a network it fails at once.
Task<HttpResponse> Ask(HttpRequest p_request);

}  // namespace Http

}  // namespace orlax

#include "engine/loop/Waits.h"

namespace orlax {

class HttpCall::Condition {
 public:
  explicit Condition(HttpCall p_call) : _call(std::move(p_call)) {}
  bool IsOverAtOnce() const { return _call.IsDone(); }
  bool IsOver() const { return _call.IsDone(); }
  HttpResponse Take() { return _call.TakeResponse(); }

 private:
  HttpCall _call;
};

inline auto HttpCall::Await(detail::TaskState& p_state) const& {
  return detail::PolledAwaiter<Condition>(p_state, detail::WaitList::Frame, Condition(*this));
}
inline auto HttpCall::Await(detail::TaskState& p_state) && {
  return detail::PolledAwaiter<Condition>(p_state, detail::WaitList::Frame, Condition(std::move(*this)));
}

}  // namespace orlax
