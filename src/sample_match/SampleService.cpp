/*
 * Runs a server for one sample match: files over HTTP, documents over sockets, and live frames for
 * viewers. Network events become jobs; the service's thread takes due jobs one at a time, then
 * publishes what the clock has changed, then sends new frames. Documents pass from the database
 * through optional wrappers to the store, whose messages leave through Send, where faults may
 * delay them. Working state is confined to that thread or guarded by `lock`, so public methods
 * post a job, take the lock, or read what is fixed after construction.
 */
#include "sample_match/SampleService.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <cstring>
#include <deque>
#include <future>
#include <map>
#include <thread>

#include "engine/core/Error.h"
#include "engine/core/Hash.h"
#include "engine/core/Log.h"
#include "engine/documents/Json.h"
#include "engine/documents/Record.h"
#include "sample_match/DocumentStore.h"
#include "sample_match/Moments.h"
#include "sample_match/Pictures.h"
#include "sample_match/SampleDatabase.h"
#include "sample_match/SamplePeople.h"
#include "sample_match/odd/DamagedContent.h"
#include "sample_match/odd/OddContent.h"

namespace orlax {

using namespace std::chrono_literals;
using SteadyClock = std::chrono::steady_clock;

/// Connections arrive on the network's thread, which only hands them over: everything is worked out on one thread of
/// the service's own, so that a slow picture holds up nobody else's connections.
struct SampleService::Impl {
  Impl(Options p_options);
  ~Impl();

  void Post(std::function<void()> p_job, double p_delaySeconds = 0);
  void Run(std::stop_token p_stop);
  std::int64_t Now() const;

  void Answer(const HttpServerRequest& p_request, const std::function<void(HttpServerAnswer)>& p_answer);
  bool IsOutOfLuck();
  std::optional<HttpServerAnswer> Misbehave(const std::string& p_path);
  HttpServerAnswer Respond(const HttpServerRequest& p_request);
  std::optional<std::string> FindFile(std::string_view p_path, std::string& p_type, bool& p_changes);

  void ReceiveMessage(const SocketIoPeer& p_peer, const std::string& p_event, const Value& p_message);
  void Send(const SocketIoPeer& p_peer, const std::string& p_event, Value p_message, bool p_isWatch);
  void Publish(std::int64_t p_now);
  void FlushWatchMessages();
  void Stream();
  void CountSocket(int p_change) {
    const std::lock_guard guard(lock);
    sockets += p_change;
  }

  struct Message {
    SocketIoPeer peer;
    std::string event;
    Value content;
  };

  Options options;
  std::int64_t started;
  SampleMatch match;
  // Set once in the constructor, so that StreamUrl can read it from other threads without asking
  // the database.
  std::string liveFolder;  // of the stream "3D"

  // --- Of the service's thread
  std::optional<sample::SampleDatabase> database;
  std::unique_ptr<sample::IServiceContent> odd, damaged;  // each changes what the one before it says
  // The outermost of the database and its wrappers. Reads go through it, while changes go to the
  // database itself.
  sample::IServiceContent* content = nullptr;
  std::optional<sample::DocumentStore> store;
  // Gathered by Send and kept until the next Publish, so that FlushWatchMessages sees them
  // together and can reorder them.
  std::vector<Message> watchMessages;
  std::vector<SocketIoPeer> viewers;  // of the live stream
  std::int64_t streamed = 0;          // the last frame sent
  std::int64_t published = 0;
  std::map<std::string, std::string> pictures;

  // Guards the members from here down to sentBytes, which several threads use.
  std::mutex lock;
  std::condition_variable wake;
  // By due time. Jobs due at the same time keep the order in which they were added.
  std::multimap<SteadyClock::time_point, std::function<void()>> jobs;
  Faults faults;
  int answers = 0;  // counted while one in so many fails
  std::deque<std::string> reports;
  int sockets = 0;
  std::int64_t sentBytes = 0;

  std::optional<SocketIoServer> server;
  // Declared last and so destroyed first: its destructor waits for the thread to end while
  // everything that the jobs use still exists.
  std::jthread thread;
};

namespace {

std::int64_t SystemNow() {
  return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::system_clock::now().time_since_epoch())
      .count();
}

/// When the match starts, so that it is in the state that was asked for.
std::int64_t StartOf(const SampleMatch& p_match, const SampleService::Options& p_options, std::int64_t p_now) {
  switch (p_options.face) {
    case SampleService::Face::NotStarted:
      // Half an hour ahead, cut to a whole second.
      return (p_now + 30 * 60'000) / 1000 * 1000;
    case SampleService::Face::Live: {
      const auto played = static_cast<std::int64_t>(p_options.liveSeconds * 1000);
      const auto delay = static_cast<std::int64_t>(p_options.viewerDelay * 1000);
      // With liveSeconds 90 and viewerDelay 5, the match began 95,000 ms ago, so that a viewer who
      // is 5 seconds behind sees its 90th second. Without liveSeconds, the moment asked for
      // decides how much has been played.
      const std::int64_t start = p_now - delay - (played > 0 ? played : sample::LiveOffset(p_match, p_options.moment));
      // Starts on a multiple of the frame length, the same grid to which Stream cuts its times.
      return start / SampleMatch::FrameMilliseconds * SampleMatch::FrameMilliseconds;
    }
    default:
      return SampleMatch::DefaultStart;
  }
}

}  // namespace

// The order matters. Handlers can post as soon as the server exists, but their jobs only queue up
// until the thread starts in the last line, when the database, the content and the store are in
// place.
SampleService::Impl::Impl(Options p_options)
    : options(p_options.isOdd ? sample::OddContent::Settle(std::move(p_options)) : std::move(p_options)),
      started(options.now ? options.now() : SystemNow()),
      match(options.seed, SampleMatch::DefaultStart, options.event) {
  // The match is made at the default start first, because StartOf may need its plan to find the
  // moment asked for.
  match.MoveTo(StartOf(match, options, started));
  SocketIoService handlers;
  handlers.http = [this](const HttpServerRequest& p_request, std::function<void(HttpServerAnswer)> p_answer) {
    Post([this, p_request, answer = std::move(p_answer)] { Answer(p_request, answer); });
  };
  handlers.connected = [this](const SocketIoPeer& p_peer) {
    CountSocket(1);
    // A client with a key comes for documents. Only one without it becomes a viewer of the live
    // stream.
    if (!p_peer.Authentication()["x-api-key"].IsNull()) return;
    Post([this, p_peer] {
      // Sent before the peer joins the viewers, so that the format precedes the first packet.
      p_peer.Emit(
          "format",
          R"({"tracking_format":"generic","tracking_format_version":3,"pitch_size":{"width":23.77,"height":10.97}})");
      viewers.push_back(p_peer);
    });
  };
  handlers.event = [this](const SocketIoPeer& p_peer, const SocketIoEvent& p_event) {
    Post([this, p_peer, name = p_event.name, message = p_event.Argument()] {
      // The client may have gone while its message waited in the queue.
      if (p_peer.IsConnected()) ReceiveMessage(p_peer, name, message);
    });
  };
  handlers.disconnected = [this](const SocketIoPeer& p_peer, const std::string&) {
    // Sockets are counted at once, on the thread of the handler. Watches and viewers belong to the
    // service's thread and are cleared there.
    CountSocket(-1);
    Post([this, p_peer] {
      store->Forget(p_peer);
      std::erase(viewers, p_peer);
    });
  };
  SocketIoServer::Options network{.port = options.port, .mostBytes = 1024 * 1024, .thread = SocketIoThread::Network};
  if (options.kilobitsPerSecond > 0) {
    // Kilobits to bytes: 8000 kilobits make 1,000,000 bytes per second.
    network.bytesPerSecond = options.kilobitsPerSecond * 1000 / 8;
    network.requestTime = 300;  // seconds: a whole chunk may take longer than usual
  }
  // Comes before the database, which needs the server's address.
  server.emplace(std::move(handlers), network);
  database.emplace(match, options, server->Url(), started);
  content = &*database;
  if (options.isOdd) {
    odd = std::make_unique<sample::OddContent>(*database, started, options.current);
    content = odd.get();
  }
  // Wraps the odd content if there is any, else the database, so that both kinds of trouble can be
  // combined.
  if (options.damage != Damage::None) {
    damaged = std::make_unique<sample::DamagedContent>(*content, options.damage, started);
    content = damaged.get();
  }
  store.emplace(*content, [this](const SocketIoPeer& p_peer, const std::string& p_event, Value p_message,
                                 bool p_isWatch) { Send(p_peer, p_event, std::move(p_message), p_isWatch); });
  liveFolder = database->LiveFolder();
  published = started;
  thread = std::jthread([this](std::stop_token p_stop) { Run(std::move(p_stop)); });
}

// The server goes first, then the thread is told to stop. It finishes the job in hand, and jobs
// still queued are dropped without being run.
SampleService::Impl::~Impl() {
  server.reset();
  thread.request_stop();
  wake.notify_all();
}

std::int64_t SampleService::Impl::Now() const {
  return options.now ? options.now() : SystemNow();
}

void SampleService::Impl::Post(std::function<void()> p_job, double p_delaySeconds) {
  // Delays are measured on the steady clock, whatever clock the match itself runs on.
  const auto due = SteadyClock::now() +
                   std::chrono::duration_cast<SteadyClock::duration>(std::chrono::duration<double>(p_delaySeconds));
  {
    const std::lock_guard guard(lock);
    jobs.emplace(due, std::move(p_job));
  }
  wake.notify_all();
}

// One turn waits for a due job, for 50 ms at most, and runs no more than one. Changes and frames
// get their turn after each job, so that a long queue does not hold them back until it is empty.
void SampleService::Impl::Run(std::stop_token p_stop) {
  while (!p_stop.stop_requested()) {
    std::function<void()> job;
    {
      std::unique_lock guard(lock);
      // The match's clock may be a test's own, so that it is looked at again and again.
      const auto latest = SteadyClock::now() + (viewers.empty() && !options.now ? 50ms : 10ms);
      const auto due = jobs.empty() ? latest : std::min(latest, jobs.begin()->first);
      wake.wait_until(guard, due, [&] {
        return p_stop.stop_requested() || (!jobs.empty() && jobs.begin()->first <= SteadyClock::now());
      });
      // Asked again, since the wait also ends when its time is up and no job is due.
      if (!jobs.empty() && jobs.begin()->first <= SteadyClock::now())
        job = std::move(jobs.extract(jobs.begin()).mapped());
    }
    // Runs without the lock, which the jobs take themselves. An exception costs the rest of this
    // turn but does not end the thread.
    try {
      if (job) job();
      const std::int64_t now = Now();
      // However many changes have come due since the last time, a single Publish covers them.
      if (const auto next = content->NextChange(published); next && *next <= now) Publish(now);
      if (!viewers.empty()) Stream();
    } catch (...) {
      Log::Exception("SampleService", std::current_exception());
    }
  }
}

void SampleService::Impl::Publish(std::int64_t p_now) {
  published = p_now;
  store->Publish(p_now);
  FlushWatchMessages();
}

// --- Files

/// With the lock held.
bool SampleService::Impl::IsOutOfLuck() {
  // With oneIn at 3, the third, sixth and ninth fail. Files and socket messages share the count,
  // which stands still while the fault is off.
  return faults.oneIn > 0 && ++answers % faults.oneIn == 0;
}

// Bad luck is asked first, and its 503 does not use up one of the `times`.
std::optional<HttpServerAnswer> SampleService::Impl::Misbehave(const std::string& p_path) {
  const std::lock_guard guard(lock);
  if (IsOutOfLuck()) return HttpServerAnswer{.status = 503};
  if (faults.path.empty() || faults.times == 0 || p_path.find(faults.path) == std::string::npos) return std::nullopt;
  // A negative number is never counted down, so that the fault stays until the faults are set
  // anew.
  if (faults.times > 0) --faults.times;
  // Status 0 stands for no answer at all: the connection is cut.
  return HttpServerAnswer{.status = faults.status, .cut = faults.status == 0};
}

void SampleService::Impl::Answer(const HttpServerRequest& p_request,
                                 const std::function<void(HttpServerAnswer)>& p_answer) {
  std::optional<HttpServerAnswer> answer = Misbehave(p_request.target);
  if (!answer) answer = Respond(p_request);
  {
    const std::lock_guard guard(lock);
    answer->delay = faults.delaySeconds;
    // Counts bodies only, without headers. An answer 304 adds nothing, and HEAD requests are left
    // out.
    if (p_request.method == "GET") sentBytes += static_cast<std::int64_t>(answer->body.size());
  }
  p_answer(std::move(*answer));
}

HttpServerAnswer SampleService::Impl::Respond(const HttpServerRequest& p_request) {
  if (p_request.method == "POST" && p_request.target == "/analytics") {
    const std::lock_guard guard(lock);
    constexpr std::size_t most = 1000;  // for other programs it may run for weeks
    if (reports.size() == most) reports.pop_front();
    reports.push_back(p_request.body);
    return {.status = 204};
  }
  if (p_request.method != "GET" && p_request.method != "HEAD") return {.status = 405};
  std::string type = "application/octet-stream";
  bool changes = false;
  // The query is cut off: "/tracking/a?v=2" looks for "/tracking/a". Without a "?", find gives
  // npos and the whole target stays.
  std::optional<std::string> body = FindFile(p_request.target.substr(0, p_request.target.find('?')), type, changes);
  if (!body) return {.status = 404};
  HttpServerAnswer answer;
  const std::string tag = '"' + Md5(*body) + '"';
  // Clients may keep files that change, but must ask again each time, and the tag lets an
  // unchanged one be answered with 304. The others are good for a day without asking.
  answer.headers = {{"Content-Type", type}, {"ETag", tag}, {"Cache-Control", changes ? "no-cache" : "max-age=86400"}};
  if (p_request.Header("If-None-Match") == tag) {
    answer.status = 304;
  } else {
    answer.body = std::move(*body);
  }
  return answer;
}

std::optional<std::string> SampleService::Impl::FindFile(std::string_view p_path, std::string& p_type,
                                                         bool& p_changes) {
  // On a match this also takes the folder off p_path, so that the branch sees only the rest.
  // Otherwise the path stays whole for the next test.
  const auto below = [&](std::string_view p_folder) {
    if (!p_path.starts_with(p_folder)) return false;
    p_path.remove_prefix(p_folder.size());
    return true;
  };
  if (p_path == "/region/authorized.json") {
    p_type = "application/json";
    p_changes = true;
    return R"({"authorized":true})";
  }
  if (below("/broadcasters/")) {
    const sample::Broadcaster* broadcaster = sample::FindBroadcaster(p_path);
    if (!broadcaster) return std::nullopt;
    p_type = "text/html; charset=utf-8";
    const std::string name(broadcaster->name);
    return "<!doctype html><title>" + name + "</title><body style='font-family:sans-serif;text-align:center'><h1>" +
           name + "</h1><img src='/pictures/broadcasters/" + std::string(broadcaster->country) +
           ".png' alt=''><p>The match is on now.</p>";
  }
  if (below("/pictures/")) {
    p_type = "image/png";
    const auto drawn = pictures.find(std::string(p_path));
    if (drawn != pictures.end()) return drawn->second;
    std::optional<std::string> picture = sample::DrawPicture(p_path);
    // Only pictures that could be drawn are kept, so that unknown paths do not fill the map.
    if (picture) pictures.emplace(p_path, *picture);
    return picture;
  }
  if (below("/tracking/")) {
    // Only ".yaml" files may change under one address. Whatever else lies here is cached for a
    // day, so its address must not come to mean other content.
    p_changes = p_path.ends_with(".yaml");
    if (p_changes) p_type = "application/yaml";
    return content->TrackingFile(p_path, Now());
  }
  if (below("/Translations/") && p_path.ends_with(".txt")) {
    // Addresses may have a folder for the project or a version in front of the name.
    p_type = "application/json";
    p_changes = true;
    // Only the last part counts: "/Translations/a/b/x.txt" asks for "x.txt".
    return content->Translations(std::string(p_path.substr(p_path.rfind('/') + 1)));
  }
  return std::nullopt;
}

// --- Sockets

void SampleService::Impl::ReceiveMessage(const SocketIoPeer& p_peer, const std::string& p_event,
                                         const Value& p_message) {
  Faults now;
  bool isOutOfLuck = false;
  {
    const std::lock_guard guard(lock);
    // Copied, so that the lock is free again before the store answers: its answers go through
    // Send, which takes the same lock.
    now = faults;
    isOutOfLuck = IsOutOfLuck();
  }
  const Value& request = p_message["request"];
  // Looks for part of "table/id": "matches/final" is found in table "a/matches" with id "final".
  // An empty part matches nothing, which is how these faults are switched off.
  const auto isMeant = [path = ReadRecord<std::string>(request["table"]) + "/" +
                               ReadRecord<std::string>(request["id"])](const std::string& p_part) {
    return !p_part.empty() && path.find(p_part) != path.npos;
  };
  // The client hears nothing at all. This goes before the failing kind, and the message has been
  // counted for oneIn already.
  if (isMeant(now.silentDocument)) return;
  if (isOutOfLuck || isMeant(now.failingDocument)) {
    // Carries the request's own id, by which the client can tell which request failed.
    Send(p_peer, p_event, Value::Map({{"requestId", p_message["requestId"]}, {"status", "out of order"}}), false);
  } else {
    store->Receive(p_peer, p_event, p_message, Now());
  }
}

void SampleService::Impl::Send(const SocketIoPeer& p_peer, const std::string& p_event, Value p_message,
                               bool p_isWatch) {
  // Not sent yet; the delay is applied later, in FlushWatchMessages.
  if (p_isWatch) {
    watchMessages.push_back({p_peer, p_event, std::move(p_message)});
    return;
  }
  double delay = 0;
  {
    const std::lock_guard guard(lock);
    delay = faults.delaySeconds;
  }
  if (delay <= 0) {
    p_peer.Emit(p_event, std::move(p_message));
  } else {
    // Goes back into the queue instead of sleeping, which would hold up everybody else.
    Post([p_peer, p_event, message = std::move(p_message)] { p_peer.Emit(p_event, message); }, delay);
  }
}

void SampleService::Impl::FlushWatchMessages() {
  Faults now;
  {
    const std::lock_guard guard(lock);
    now = faults;
  }
  // Empties the member first, so that nothing is sent again by the next flush.
  std::vector<Message> messages = std::exchange(watchMessages, {});
  if (now.reorderMessages) {
    // Neighbours on the way to one client change places.
    std::vector<bool> isMoved(messages.size());
    // Each message moves once at most: a1, a2, a3 become a2, a1, a3. Messages to others in between
    // stay put, so that a1, b1, a2 become a2, b1, a1.
    for (std::size_t i = 0; i < messages.size(); ++i) {
      for (std::size_t next = i + 1; !isMoved[i] && next < messages.size(); ++next) {
        if (isMoved[next] || !(messages[next].peer == messages[i].peer)) continue;
        std::swap(messages[i], messages[next]);
        isMoved[i] = isMoved[next] = true;
      }
    }
  }
  for (const Message& message : messages) {
    for (int copy = now.repeatMessages ? 2 : 1; copy > 0; --copy) {
      if (now.delaySeconds <= 0) {
        message.peer.Emit(message.event, message.content);
      } else {
        Post([message] { message.peer.Emit(message.event, message.content); }, now.delaySeconds);
      }
    }
  }
}

void SampleService::Impl::Stream() {
  std::int64_t now = Now();
  if (options.face == Face::Finished) {
    // A finished match is shown again from its first point, over and over.
    const std::int64_t first = match.Points().front().start;
    // With 5,400,000 ms from the first point to the end, 6,000,000 ms after the service started it
    // shows 600,000 ms into the second round.
    now = first + (now - started) % (match.End() - first);
  }
  now = now / SampleMatch::FrameMilliseconds * SampleMatch::FrameMilliseconds;
  // Nothing goes out before the match starts, nor twice for the same frame.
  if (now < match.Start() || now == streamed) return;
  // After a pause it goes on with the newest frame.
  std::int64_t next = streamed + SampleMatch::FrameMilliseconds;
  // Up to 200 ms are made good frame by frame. After a longer gap, at the first call, or when the
  // replay jumps back to its beginning, only the newest frame is sent.
  if (next > now || now - next > 200) next = now;
  for (; next <= now; next += SampleMatch::FrameMilliseconds) {
    const std::string frame = match.EncodedFrame(next);
    // Encoded once for all viewers, as bytes and not as text.
    const Value packet(Value::ByteList(frame.begin(), frame.end()));
    for (const SocketIoPeer& viewer : viewers) viewer.Emit("packet", packet);
  }
  streamed = now;
}

// --- The service itself

SampleService::SampleService() : SampleService(Options()) {}
SampleService::SampleService(Options p_options) : _impl(std::make_unique<Impl>(std::move(p_options))) {}
SampleService::~SampleService() = default;

int SampleService::Port() const {
  return _impl->server->Port();
}
std::string SampleService::Url() const {
  return _impl->server->Url();
}
const SampleMatch& SampleService::Match() const {
  return _impl->match;
}
std::vector<std::string> SampleService::Languages() const {
  return _impl->content->Languages();
}
std::string SampleService::MatchPath() const {
  return std::string(sample::SampleDatabase::Matches) + "final";
}
std::string SampleService::StreamUrl(std::string_view p_stream) const {
  // "3D" may run on another clock than the match, and then has a folder of its own. Other streams
  // use the folder of the match as it is.
  const std::string folder =
      p_stream == "3D" ? _impl->liveFolder : sample::SampleDatabase::FolderOf("final", _impl->match);
  return Url() + "/tracking/" + folder + "/" + std::string(p_stream);
}

void SampleService::SetDocument(const std::string& p_path, std::optional<Value> p_content) {
  // Returns before the change is made; calls from one thread take effect in their order. The plain
  // pointer stays good, since the thread ends before Impl does. Publishing in the same job tells
  // watchers without waiting for the next change by the clock.
  _impl->Post([impl = _impl.get(), p_path, content = std::move(p_content)] {
    impl->database->Replace(p_path, content);
    impl->Publish(impl->Now());
  });
}

void SampleService::SetField(const std::string& p_path, const std::string& p_field, std::optional<Value> p_value) {
  _impl->Post([impl = _impl.get(), p_path, p_field, value = std::move(p_value)] {
    // One time for both, so that the change already holds at the time that is published.
    const std::int64_t now = impl->Now();
    impl->database->Change(p_path, p_field, value, now);
    impl->Publish(now);
  });
}

// Waits until the service's thread has worked through the jobs due before this one, so that
// earlier changes are included. Called on that thread, as from `options.now`, it would wait for
// itself forever.
SampleService::Load SampleService::CurrentLoad() const {
  std::promise<int> watched;
  // Capturing by reference is sound here because the function does not go on before the value is
  // set.
  _impl->Post([&] { watched.set_value(static_cast<int>(_impl->store->WatcherCount())); });
  const int documents = watched.get_future().get();
  const std::lock_guard guard(_impl->lock);
  return {_impl->sockets, documents};
}

std::int64_t SampleService::SentBytes() const {
  const std::lock_guard guard(_impl->lock);
  return _impl->sentBytes;
}

std::vector<std::string> SampleService::Reports() const {
  const std::lock_guard guard(_impl->lock);
  // A copy, oldest first, of the last 1000 at most.
  return {_impl->reports.begin(), _impl->reports.end()};
}

void SampleService::RestoreDocuments() {
  _impl->Post([impl = _impl.get()] {
    impl->database->Restore();
    impl->Publish(impl->Now());
  });
}

void SampleService::SetFaults(Faults p_faults) {
  // Takes effect at once and not through the queue, so that it also touches requests that are
  // still waiting. The count for oneIn goes on from where it was.
  const std::lock_guard guard(_impl->lock);
  _impl->faults = std::move(p_faults);
}

void SampleService::LoseConnections() {
  // Done on the caller's thread, without waiting for queued jobs. The server itself stays up, so
  // that clients can connect again.
  for (const SocketIoPeer& peer : _impl->server->Peers()) peer.Drop();
}

}  // namespace orlax
