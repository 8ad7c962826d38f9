#include "engine/network/Http.h"

#include <curl/curl.h>
#include <signal.h>

#include <algorithm>
#include <atomic>
#include <deque>
#include <map>
#include <mutex>
#include <optional>
#include <thread>

#include "engine/core/Error.h"
#include "engine/core/ProcessWide.h"
#include "engine/core/Text.h"
#include "engine/loop/Clock.h"
#include "engine/network/Url.h"

namespace orlax {

namespace {

constexpr int s_longestSeconds = 300;  // when the caller doesn't say
constexpr long s_connectSeconds = 10;
constexpr long s_silenceSeconds = 15;  // without any byte: the connection is dead, and a new one may not be

/// What the main thread and the network thread share of one request. Either of them may end it; the first one does.
struct Transfer {
  enum class End { None, ByNetwork, ByCaller };

  explicit Transfer(HttpRequest p_request) : request(std::move(p_request)) {}

  bool IsOver() const { return end.load(std::memory_order_acquire) != End::None; }
  bool Finish(End p_end) {
    End expected = End::None;
    return end.compare_exchange_strong(expected, p_end, std::memory_order_acq_rel);
  }

  const HttpRequest request;
  HttpResponse response;  // the network thread's until it has ended the request
  std::mutex mutex;
  std::string body;  // guarded; goes into the response in the end
  std::atomic<bool> hasBegun = false;
  std::atomic<std::size_t> receivedBytes = 0;
  std::atomic<std::size_t> expectedBytes = 0;
  std::atomic<bool> isError = false;
  std::atomic<End> end = End::None;
};

int SecondsFor(const HttpRequest& p_request) {
  return p_request.timeoutSeconds > 0 ? p_request.timeoutSeconds : s_longestSeconds;
}

/// "https://host:port" of an address.
std::string HostOf(std::string_view p_url) {
  const std::size_t start = p_url.find("//");
  return std::string(p_url.substr(0, start == std::string_view::npos ? start : p_url.find('/', start + 2)));
}

/// Blanks and letters beyond ASCII as an address must have them.
std::string Escaped(std::string_view p_url) {
  constexpr std::string_view digits = "0123456789ABCDEF";
  std::string url;
  for (const char character : p_url) {
    const auto byte = static_cast<unsigned char>(character);
    if (byte > 0x20 && byte < 0x7F) {
      url += character;
    } else {
      url += {'%', digits[byte >> 4], digits[byte & 15]};
    }
  }
  return url;
}

/// libcurl's objects. Those for one request are used again, since making them takes as long as a small answer.
struct Curl {
  Curl() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi = curl_multi_init();
  }
  Curl(const Curl&) = delete;
  Curl& operator=(const Curl&) = delete;
  ~Curl() {
    for (CURL* const easy : spare) curl_easy_cleanup(easy);
    curl_multi_cleanup(multi);
    curl_global_cleanup();
  }

  CURL* TakeEasy() {
    if (spare.empty()) {
      CURL* const easy = curl_easy_init();
      Prepare(easy);
      return easy;
    }
    CURL* const easy = spare.back();
    spare.pop_back();
    return easy;
  }
  /// `p_isPlain`: it was used as `Prepare` leaves it, but for what every request sets.
  void GiveBack(CURL* p_easy, bool p_isPlain) {
    if (!p_isPlain) {
      curl_easy_reset(p_easy);
      Prepare(p_easy);
    }
    spare.push_back(p_easy);
  }

  /// What all requests have in common.
  static void Prepare(CURL* p_easy) {
    const auto set = [&](CURLoption p_option, auto p_value) { curl_easy_setopt(p_easy, p_option, p_value); };
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 10L);
    set(CURLOPT_USERAGENT, "orlax");
    set(CURLOPT_ACCEPT_ENCODING, "");  // all that libcurl can unpack
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_CONNECTTIMEOUT, s_connectSeconds);
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, s_silenceSeconds);
  }

  CURLM* multi;
  std::vector<CURL*> spare;
};

/// One request as libcurl sees it.
class Connection {
 public:
  /// `p_running` has counted it already.
  Connection(std::shared_ptr<Transfer> p_transfer, std::atomic<int>& p_running, Curl& p_curl)
      : _transfer(std::move(p_transfer)), _running(p_running), _curl(p_curl), _easy(p_curl.TakeEasy()) {
    const HttpRequest& request = _transfer->request;
    for (const auto& [name, value] : request.headers) {
      _headers = curl_slist_append(_headers, (name + ": " + value).c_str());
    }
    _headers = curl_slist_append(_headers, "Expect:");  // or large bodies wait a second for a permission

    Set(CURLOPT_PRIVATE, this);
    const std::string address = Escaped(request.url);
    const std::optional<Url> url = Url::Parse(address);
    Set(CURLOPT_URL, address.c_str());
    Set(CURLOPT_HTTPHEADER, _headers);
    Set(CURLOPT_ERRORBUFFER, _error);
    // The caller's side watches the time-out. This frees the connection when nobody looks.
    Set(CURLOPT_TIMEOUT, static_cast<long>(SecondsFor(request)));
    Set(CURLOPT_PROXY, url && url->IsOnThisMachine() ? "" : nullptr);
    if (request.method == "HEAD") {
      Set(CURLOPT_NOBODY, 1L);
    } else if (request.method != "GET") {
      Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
      Set(CURLOPT_POSTFIELDS, request.body.c_str());
      if (request.method != "POST") Set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
    }
    Set(CURLOPT_WRITEDATA, this);
    Set(
        CURLOPT_WRITEFUNCTION, +[](const char* p_data, std::size_t, std::size_t p_count, void* p_this) {
          return static_cast<Connection*>(p_this)->OnBody({p_data, p_count}) ? p_count : 0;
        });
    Set(CURLOPT_HEADERDATA, this);
    Set(
        CURLOPT_HEADERFUNCTION, +[](const char* p_data, std::size_t, std::size_t p_count, void* p_this) {
          static_cast<Connection*>(p_this)->OnHeader({p_data, p_count});
          return p_count;
        });
    curl_multi_add_handle(_curl.multi, _easy);
    _transfer->hasBegun = true;
  }
  Connection(const Connection&) = delete;
  Connection& operator=(const Connection&) = delete;
  ~Connection() {
    _transfer->Finish(Transfer::End::ByNetwork);  // as aborted, unless it has ended
    --_running;
    curl_multi_remove_handle(_curl.multi, _easy);
    Set(CURLOPT_ERRORBUFFER, nullptr);  // the handle outlives it, and may still have something to say
    _curl.GiveBack(_easy, _transfer->request.method == "GET");
    curl_slist_free_all(_headers);
  }

  bool IsOver() const { return _transfer->IsOver(); }

  void Finish(CURLcode p_result) {
    HttpResponse response = std::move(_response);
    if (p_result == CURLE_OK) {
      const std::scoped_lock lock(_transfer->mutex);
      response.body = std::move(_transfer->body);
      response.status = Status();
      response.outcome = response.status < 400 ? HttpOutcome::Success : HttpOutcome::StatusError;
      if (response.status >= 400) response.error = "status " + std::to_string(response.status);
    } else {
      response = HttpResponse();  // half an answer is none
      response.outcome = HttpOutcome::ConnectionError;
      response.error = _isTooLarge
                           ? "the answer is longer than " + std::to_string(_transfer->request.mostBytes) + " bytes"
                       : _error[0] ? _error
                                   : curl_easy_strerror(p_result);
    }
    _transfer->response = std::move(response);
    _transfer->Finish(Transfer::End::ByNetwork);
  }

 private:
  template <class T>
  void Set(CURLoption p_option, T p_value) {
    curl_easy_setopt(_easy, p_option, p_value);
  }

  int Status() const {
    long status = 0;
    curl_easy_getinfo(_easy, CURLINFO_RESPONSE_CODE, &status);
    return static_cast<int>(status);
  }

  bool OnBody(std::string_view p_data) {
    const std::scoped_lock lock(_transfer->mutex);
    std::string& body = _transfer->body;
    if (body.empty()) {
      curl_off_t length = 0;
      curl_easy_getinfo(_easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
      const std::size_t expected = length > 0 ? static_cast<std::size_t>(length) : 0;
      _transfer->expectedBytes = expected;
      _transfer->isError = Status() >= 400;
      body.reserve(std::min(expected, _transfer->request.mostBytes));
    }
    _isTooLarge = body.size() + p_data.size() > _transfer->request.mostBytes;
    if (_isTooLarge) return false;
    body += p_data;
    _transfer->receivedBytes = body.size();
    return true;
  }

  void OnHeader(std::string_view p_line) {
    if (p_line.starts_with("HTTP/")) _response.headers.clear();  // the answer after a redirect
    const std::size_t colon = p_line.find(':');
    if (colon == std::string_view::npos) return;
    _response.headers.emplace_back(Trimmed(p_line.substr(0, colon)), Trimmed(p_line.substr(colon + 1)));
  }

  std::shared_ptr<Transfer> _transfer;
  std::atomic<int>& _running;
  Curl& _curl;
  CURL* _easy;
  curl_slist* _headers = nullptr;
  char _error[CURL_ERROR_SIZE] = "";
  HttpResponse _response;
  bool _isTooLarge = false;
};

/// The thread that all requests run on.
class Network {
 public:
  Network() {
    signal(SIGPIPE, SIG_IGN);  // a server that hangs up must not end the process
    _thread = std::jthread([this](const std::stop_token& p_stop) { Run(p_stop); });
  }
  ~Network() {
    _thread.request_stop();
    Wake();
    _thread.join();
    _connections.clear();
    for (const auto& [name, queue] : _queues) {
      for (const auto& transfer : queue.waiting) transfer->Finish(Transfer::End::ByNetwork);  // as aborted
    }
  }

  void Add(std::shared_ptr<Transfer> p_transfer) {
    const HttpRequest& request = p_transfer->request;
    const std::string name = request.queue.empty() ? HostOf(request.url) : request.queue;
    const std::scoped_lock lock(_mutex);
    Queue& queue = _queues[name];
    queue.mostAtOnce = request.mostAtOnce;
    queue.waiting.push_back(std::move(p_transfer));
    if (queue.HasPlace()) Wake();  // otherwise its turn comes when another one ends
  }
  /// Has the thread look for what is new, and what the callers have ended.
  void Wake() {
    if (!_isWoken.exchange(true)) curl_multi_wakeup(_curl.multi);
  }

 private:
  struct Queue {
    std::deque<std::shared_ptr<Transfer>> waiting;
    int mostAtOnce = 0;
    std::atomic<int> running = 0;  // not guarded

    bool HasPlace() const { return running < mostAtOnce; }
  };

  void Run(const std::stop_token& p_stop) {
    while (true) {
      _isWoken = false;  // before looking at anything that a caller changes
      if (p_stop.stop_requested()) return;
      std::erase_if(_connections, [](const auto& p_connection) { return p_connection->IsOver(); });
      StartWaiting();
      int running = 0;
      curl_multi_perform(_curl.multi, &running);
      if (!FinishDone()) curl_multi_poll(_curl.multi, nullptr, 0, 1000, nullptr);
    }
  }

  /// libcurl slows down badly when it has to queue requests itself.
  void StartWaiting() {
    std::vector<std::pair<std::shared_ptr<Transfer>, Queue*>> next;
    {
      const std::scoped_lock lock(_mutex);
      for (auto& [name, queue] : _queues) {
        while (queue.HasPlace() && !queue.waiting.empty()) {
          std::shared_ptr<Transfer> transfer = std::move(queue.waiting.front());
          queue.waiting.pop_front();
          if (transfer->IsOver()) continue;
          ++queue.running;
          next.emplace_back(std::move(transfer), &queue);
        }
      }
    }
    // Takes a while, in which the main thread mustn't wait for the lock.
    for (auto& [transfer, queue] : next) {
      _connections.push_back(std::make_unique<Connection>(std::move(transfer), queue->running, _curl));
    }
  }

  bool FinishDone() {
    bool finished = false;
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(_curl.multi, &left)) {
      if (message->msg != CURLMSG_DONE) continue;
      char* connection = nullptr;
      curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &connection);
      reinterpret_cast<Connection*>(connection)->Finish(message->data.result);
      finished = true;
    }
    return finished;
  }

  Curl _curl;
  std::atomic<bool> _isWoken = false;
  std::mutex _mutex;
  std::map<std::string, Queue> _queues;  // guarded
  std::vector<std::unique_ptr<Connection>> _connections;
  std::jthread _thread;
};
ProcessWide<Network> s_network;

}  // namespace

/// The caller's side of a request.
struct HttpCall::State {
  explicit State(HttpRequest p_request) : transfer(std::make_shared<Transfer>(std::move(p_request))) {}
  State(const State&) = delete;
  State& operator=(const State&) = delete;
  ~State() { End(HttpResponse()); }

  void End(HttpResponse p_response) {
    if (!transfer->Finish(Transfer::End::ByCaller)) return;
    response = std::move(p_response);
    if (s_network.Exists()) s_network->Wake();
  }

  void EndWhenLate() {
    const double now = Time::RealSinceStart();
    const std::size_t received = transfer->receivedBytes;
    if (!begunAt) begunAt = lastSignAt = now;
    if (std::exchange(receivedBefore, received) != received) lastSignAt = now;

    const int seconds = SecondsFor(transfer->request);
    const int silence = transfer->request.longestSilence;
    if (now >= *begunAt + seconds) {
      EndAsLost("timed out after " + std::to_string(seconds) + " s");
    } else if (silence > 0 && now >= lastSignAt + silence) {
      EndAsLost("nothing came for " + std::to_string(silence) + " s");
    }
  }
  void EndAsLost(std::string p_error) {
    HttpResponse lost;
    lost.outcome = HttpOutcome::ConnectionError;
    lost.error = std::move(p_error);
    End(std::move(lost));
  }

  HttpResponse& Response() {
    switch (transfer->end.load(std::memory_order_acquire)) {
      case Transfer::End::ByNetwork:
        return transfer->response;
      case Transfer::End::ByCaller:
        return response;
      default:
        throw InvalidOperation("the request is still under way: " + transfer->request.url);
    }
  }

  const std::shared_ptr<Transfer> transfer;
  std::optional<double> begunAt;
  double lastSignAt = 0;
  std::size_t receivedBefore = 0;
  HttpResponse response;  // when this side has ended it
};

std::string_view HttpResponse::Header(std::string_view p_name) const {
  const auto found = std::find_if(headers.begin(), headers.end(),
                                  [&](const auto& p_header) { return EqualInAnyCase(p_header.first, p_name); });
  return found == headers.end() ? std::string_view() : found->second;
}

bool HttpCall::IsDone() const {
  const Transfer& transfer = *_state->transfer;
  if (!transfer.IsOver() && transfer.hasBegun) _state->EndWhenLate();
  return transfer.IsOver();
}

float HttpCall::Progress() const {
  if (_state->transfer->IsOver()) return 1;
  const std::size_t expected = _state->transfer->expectedBytes;
  if (expected == 0) return 0;
  // A packed body may grow beyond the length that the server gave.
  return std::min(1.0f, static_cast<float>(ReceivedBytes()) / static_cast<float>(expected));
}

std::size_t HttpCall::ReceivedBytes() const {
  return _state->transfer->receivedBytes;
}

std::string HttpCall::ReceivedBeyond(std::size_t p_bytes) const {
  Transfer& transfer = *_state->transfer;
  if (transfer.isError || transfer.receivedBytes <= p_bytes) return {};
  const std::scoped_lock lock(transfer.mutex);
  return transfer.body.size() > p_bytes ? transfer.body.substr(p_bytes) : std::string();
}

void HttpCall::Abort() const {
  _state->End(HttpResponse());
}

const HttpResponse& HttpCall::Response() const {
  return _state->Response();
}

HttpResponse HttpCall::TakeResponse() {
  HttpResponse& response = _state->Response();
  if (_state.use_count() > 1) return response;
  return std::move(response);
}

bool HttpResponse::MayComeLater() const {
  constexpr int requestTimeout = 408, tooManyRequests = 429;
  if (outcome != HttpOutcome::StatusError) return !Succeeded();
  return status >= 500 || status == requestTimeout || status == tooManyRequests;
}

HttpCall Http::Send(HttpRequest p_request) {
  auto state = std::make_shared<HttpCall::State>(std::move(p_request));
  s_network->Add(state->transfer);
  return HttpCall(std::move(state));
}

Task<HttpResponse> Http::Ask(HttpRequest p_request) {
  constexpr double longestStutter = 2;  // seconds
  const auto lockedFor = [] { return Time::RealSinceStart() - Time::Now(); };
  const double before = lockedFor();
  const double latest = Time::Now() + SecondsFor(p_request);  // the time in which a phone is locked doesn't count
  while (true) {
    HttpResponse answer = co_await Send(p_request);
    const bool wasLocked = lockedFor() > before + longestStutter;
    if (answer.outcome != HttpOutcome::ConnectionError || !wasLocked || Time::Now() > latest) co_return answer;
    co_await Seconds(0.5);  // the network may need a moment, too
  }
}

}  // namespace orlax
