/*
 * Keeps a socket.io connection going over a WebSocket: it signs in, watches for silence and tries
 * again after a loss. Public calls post their work to the network thread, which alone touches the
 * link, the timer and the counters. What handlers should learn goes through `_runner`, and only
 * there do `_visibleConnection` and the success or failure in `_outcome` change, so handlers see a
 * connection when they are told of it. `Connect` just waits until `_outcome` is no longer pending.
 */
#include "engine/network/socket_io/SocketIoClient.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <map>
#include <mutex>
#include <random>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/documents/Json.h"
#include "engine/loop/Waits.h"
#include "engine/loop/Workers.h"
#include "engine/network/Url.h"
#include "engine/network/socket_io/HandlerRunner.h"
#include "engine/network/socket_io/NetworkThread.h"
#include "engine/network/socket_io/SocketIoLink.h"
#include "engine/network/socket_io/WebSocket.h"

namespace orlax {

namespace {

using SteadyClock = std::chrono::steady_clock;

/// Takes "https://host:port/?query" apart.
WebSocket::Target ReadAddress(const std::string& p_url, const SocketIoOptions& p_options) {
  const auto fail = [&](const char* p_why) -> ArgumentError {
    return ArgumentError("not a socket.io address, " + std::string(p_why) + ": \"" + p_url + "\"");
  };
  WebSocket::Target target{
      .headers = p_options.headers, .certificateFile = p_options.certificateFile, .mostBytes = p_options.mostBytes};
  const std::optional<Url> url = Url::Parse(p_url);
  if (!url) throw fail("it can't be read");
  target.encrypted = url->scheme == "https" || url->scheme == "wss";
  if (!target.encrypted && url->scheme != "http" && url->scheme != "ws") {
    throw fail("it has to begin with http:// or https://");
  }
  // An empty path or "/" passes, while "/chat" is refused, as a path here would name a namespace.
  if (url->path.size() > 1) throw fail("only the default namespace is supported");
  target.host = url->host;
  target.port = !url->port.empty() ? url->port : target.encrypted ? "443" : "80";

  target.path = p_options.path;
  // With the default path and the query "a=1" this gives
  // "/socket.io/?EIO=4&transport=websocket&a=1".
  if (!target.path.ends_with('/')) target.path += '/';
  target.path += "?EIO=4&transport=websocket";
  if (!url->query.empty()) target.path += "&" + url->query;
  return target;
}

}  // namespace

/// What the client's operations and its network thread share.
class SocketIoClient::Connection {
 public:
  // `None` lasts until the first `Start` or `Close`. `Closed` is left only by another `Start`;
  // late results can't overwrite it.
  enum class Outcome { None, Pending, Connected, Failed, Closed };

  Connection(const std::string& p_url, SocketIoOptions p_options)
      : _target(ReadAddress(p_url, p_options)), _options(std::move(p_options)), _runner(_options.thread) {}
  // The thread stops first, so no callback runs while the timer and the link go. Both are declared
  // before `_thread` and would otherwise be destroyed after the loop they belong to.
  ~Connection() {
    _thread.Stop();
    _timer.reset();
    _link.reset();
  }

  // --- From any thread

  void SetHandler(std::string p_name, Handler p_handler) {
    const std::scoped_lock lock(_handlersLock);
    // Kept by shared pointer so that a handler can be called outside the lock, and may replace or
    // remove itself while it runs.
    _handlers.insert_or_assign(std::move(p_name), std::make_shared<const Handler>(std::move(p_handler)));
  }
  void RemoveHandler(const std::string& p_name) {
    const std::scoped_lock lock(_handlersLock);
    _handlers.erase(p_name);
  }
  void SetChangeHandler(ChangeHandler p_handler) {
    const std::scoped_lock lock(_handlersLock);
    _changeHandler = std::make_shared<const ChangeHandler>(std::move(p_handler));
  }

  // Does nothing while an attempt runs or once connected. `Connected` also stays through later
  // losses while retries go on, so `Connect` then ends at once although `IsConnected` may be
  // false.
  void Start() {
    const Outcome before = _outcome.load();
    if (before == Outcome::Pending || before == Outcome::Connected) return;
    // Set here and not in the posted action, or `Connect` could look before the network thread got
    // to it and take an old outcome for the new one.
    _outcome = Outcome::Pending;
    Post([this] {
      _closed = false;
      _wasConnected = false;
      _attempt = 0;
      Open();
    });
  }
  void Close() {
    // The outcome changes at once, which ends a waiting `Connect`. If nothing was ever started,
    // there is nothing to take down.
    if (_outcome.exchange(Outcome::Closed) == Outcome::None) return;
    Post([this] {
      // Keeps `Lose` from reporting or retrying when the socket tells of its end later.
      _closed = true;
      _timer.reset();
      const bool wasConnected = std::exchange(_isConnected, false);
      if (const auto link = std::exchange(_link, nullptr)) {
        if (wasConnected) {
          link->Close();
        } else {
          link->Drop();
        }
      }
      if (wasConnected) Report({SocketIoChange::Disconnected, "io client disconnect"});
    });
  }
  void Ping() {
    Post([this] {
      if (_isConnected) _link->Ping();
    });
  }
  void Reconnect() {
    Post([this] {
      // Takes the same way as a real loss, with its report, its pause and its retries. During an
      // attempt or a pause it does nothing.
      if (_isConnected) Lose("given up", "given up");
    });
  }
  void EndHandlers() {
    // Lets a `Connect` that still waits end as cancelled, since no handler will settle the outcome
    // any more.
    _outcome = Outcome::Closed;
    _runner.End();
  }
  void Emit(std::string p_name, Value p_argument, ReplyHandler p_onReply) {
    // The connection's number is taken when the caller calls, not when the action runs. If the
    // handlers know of connection 1 but number 2 has been made by then, the message is dropped.
    // With 0, for none, it never matches, as the count starts at 1.
    Post([this, connection = _visibleConnection.load(), name = std::move(p_name), argument = std::move(p_argument),
          onReply = std::move(p_onReply)] {
      if (_isConnected && connection == _connection) _link->Emit(name, argument, onReply);
    });
  }

  bool IsConnected() const { return _visibleConnection != 0; }
  std::uint64_t HeardSoFar() const { return _heard; }
  Outcome State() const { return _outcome; }
  std::string Failure() {
    const std::scoped_lock lock(_handlersLock);
    return _failure;
  }

 private:
  // --- On the network thread

  void Post(std::function<void()> p_action) { _thread.GetMailbox().Post(std::move(p_action)); }

  void Open() {
    const auto socket =
        WebSocket::Open(_thread, _target,
                        {.heard =
                             [this] {
                               ++_heard;
                               _lastSign = SteadyClock::now();
                             },
                         .text = [this](std::string p_text) { Read([&] { OnText(p_text); }); },
                         .bytes =
                             [this](Value::ByteList p_bytes) {
                               Read([&] { OnPacket(_link->Reader().TakeBytes(std::move(p_bytes))); });
                             },
                         .closed =
                             [this](const std::string& p_error) {
                               _lastSign = SteadyClock::now();  // that is one, too
                               Lose("transport close", p_error.empty() ? "the server hung up" : p_error);
                             }});
    _link = std::make_shared<SocketIoLink>(socket, _thread.GetMailbox(), _options.mostBytes);
    _opened = SteadyClock::now();
    // Covers the whole attempt including the sign-in. `OnConnected` replaces it with the watch for
    // silence.
    _timer = _thread.After(LongestAttempt(), [this] { Lose("timeout", "timeout"); });
  }

  double LongestAttempt() const {
    if (!_wasConnected) return _options.connectSeconds;
    // When that was too short for about a minute, the server may have much to do.
    constexpr double growth = 1.5;
    constexpr int alike = 5;
    // With a usual attempt of 0.5 s and the default options, the first five attempts get 6 s each,
    // the seventh 6 * 1.5^2 = 13.5 s, and from the eighth on the limit of 20 s holds. If good
    // attempts took 2 s, it starts at 8 s.
    const double first = std::max(_options.reconnectSeconds, 4 * _usualAttempt);
    return std::min(first * std::pow(growth, std::clamp(_attempt - alike, 0, 30)), _options.connectSeconds);
  }

  /// Ends the connection when the other side doesn't keep to the protocol.
  template <class F>
  void Read(F p_read) {
    try {
      p_read();
    } catch (...) {
      Lose("parse error", MessageOf(std::current_exception()));
    }
  }

  void OnText(const std::string& p_text) {
    // The first character is the Engine.IO packet type: 0 opens, 1 closes, 2 is a ping, 4 carries
    // a socket.io packet. An empty text counts as an unknown type and is ignored.
    switch (p_text.empty() ? '\0' : p_text[0]) {
      case '0': {
        const Value greeting = ParseJson(std::string_view(p_text).substr(1));
        // The server gives milliseconds: 25000 and 20000 make 45 s. A ping is due within that
        // time, so a longer silence means a loss.
        _patience = (greeting["pingInterval"].AsDouble() + greeting["pingTimeout"].AsDouble()) / 1000;
        // The sign-in may only follow the greeting. The connection counts as made when the server
        // answers with a connect packet of its own.
        _link->Send({.type = SocketIoPacket::Connect, .data = _options.authentication});
        break;
      }
      case '1':
        Lose("transport close", "the server hung up");
        break;
      case '2':
        // The pong repeats whatever followed the ping's type, so "2probe" is answered by "3probe".
        _link->SendRaw("3" + p_text.substr(1));
        break;
      case '4':
        OnPacket(_link->Reader().TakeText(std::string_view(p_text).substr(1)));
        break;
      default:
        break;
    }
  }

  void OnPacket(std::optional<SocketIoPacket> p_packet) {
    if (!p_packet) return;
    switch (p_packet->type) {
      case SocketIoPacket::Connect:
        // A repeated connect packet is ignored; it would otherwise raise the connection's number
        // and cut off what handlers send.
        if (!_isConnected) OnConnected();
        break;
      case SocketIoPacket::ConnectError:
        OnRefused(p_packet->data["message"]);
        break;
      case SocketIoPacket::Disconnect:
        Lose("io server disconnect", "io server disconnect");
        break;
      case SocketIoPacket::Event:
        // The event is built on the network thread, but its handler is looked up only when it
        // runs, so a change made with `On` or `Off` in between counts.
        _runner.Run([this, event = _link->ToEvent(std::move(*p_packet))] { Handle(event); });
        break;
      case SocketIoPacket::Answer:
        if (const auto handler = _link->TakeQuestion(*p_packet)) {
          _runner.Run([handler, answer = p_packet->data.At(0)] { handler(answer); });
        }
        break;
      default:
        break;
    }
  }

  void OnConnected() {
    _isConnected = true;
    // Raised before the report, which takes a copy of the number for the handlers.
    ++_connection;
    _usualAttempt = std::chrono::duration<double>(SteadyClock::now() - _opened).count();
    // `_wasConnected` decides the kind: success after failed first attempts is still `Connected`.
    // The report comes before `_attempt` is cleared, so a third attempt that succeeds after a loss
    // is reported with 3.
    if (std::exchange(_wasConnected, true)) {
      Report({SocketIoChange::Reconnected, {}, _attempt});
    } else {
      Report({SocketIoChange::Connected});
    }
    _attempt = 0;
    Watch(_patience);
  }

  void OnRefused(const Value& p_message) {
    const std::string message = p_message.IsText() ? p_message.AsText() : "the sign-in was refused";
    if (_wasConnected) {  // it was good before, so the server may come to its senses
      Lose("refused", message);
      return;
    }
    // A refusal before any success is final, even with `reconnects` set: the link is dropped
    // without `Lose`, which would schedule another attempt.
    std::exchange(_link, nullptr)->Drop();
    _timer.reset();
    Report({SocketIoChange::Error, message});
    GiveUp(message);
  }

  /// Waits for a sign of life. Whatever comes is one: behind a long backlog the ping comes late.
  void Watch(double p_seconds) {
    _timer = _thread.After(p_seconds, [this] {
      // The timer isn't moved with each message; it checks when it ends. With a patience of 45 s
      // and the last sign 30 s ago, it waits for another 15 s.
      if (Silence() < _patience) {
        Watch(_patience - Silence());
        return;
      }
      // What came while this thread was busy may lie behind the timer, so it looks once more.
      _timer = _thread.After(0.05, [this] {
        if (Silence() < _patience) {
          Watch(_patience - Silence());
        } else {
          Lose("ping timeout", "ping timeout");
        }
      });
    });
  }
  double Silence() const { return std::chrono::duration<double>(SteadyClock::now() - _lastSign).count(); }

  /// The connection, or the attempt to make one, has come to its end.
  void Lose(const std::string& p_reason, const std::string& p_error) {
    // One loss may be noticed several times, by a timer, the socket and the parser. The first
    // takes the link away, so the others, and calls during the pause before a retry, end here.
    if (_closed || !_link) return;
    std::exchange(_link, nullptr)->Drop();
    _timer.reset();
    if (std::exchange(_isConnected, false)) {
      Report({.kind = SocketIoChange::Disconnected, .text = p_reason, .silence = Silence()});
    } else if (_attempt > 0) {
      Report({SocketIoChange::ReconnectError, p_error, _attempt});
    } else {
      Report({SocketIoChange::Error, p_error});
    }

    if (_options.reconnects && _attempt < _options.attempts) {
      // By default the pauses are 1, 2, 4 and then 5 s, each multiplied by 0.5 to 1.5. The spread
      // comes after the limit, so 7.5 s is possible; it keeps many clients from returning at the
      // same moment. The exponent is held at 30 so that the power stays finite.
      const double delay = std::min(_options.longestDelay, _options.firstDelay * std::exp2(std::min(_attempt, 30)));
      std::uniform_real_distribution<double> spread(1 - _options.randomisation, 1 + _options.randomisation);
      // Counted after the delay is worked out, so the first retry waits `firstDelay` and is
      // reported as attempt 1.
      ++_attempt;
      _timer = _thread.After(delay * spread(_random), [this] {
        Report({SocketIoChange::ReconnectAttempt, {}, _attempt});
        Open();
      });
    } else {
      if (_attempt > 0) Report({SocketIoChange::ReconnectFailed, p_error, _attempt});
      GiveUp(p_error);
    }
  }

  void GiveUp(const std::string& p_error) {
    _runner.Run([this, p_error] {
      {
        const std::scoped_lock lock(_handlersLock);
        // Stored before the outcome turns to `Failed`, so that `Connect` finds the text once it
        // sees the failure.
        _failure = p_error;
      }
      Settle(Outcome::Failed);
    });
  }

  void Report(SocketIoChange p_change) {
    // The number is copied here because `_connection` belongs to the network thread and may have
    // moved on when this runs.
    _runner.Run([this, connection = _connection, change = std::move(p_change)] {
      if (change.kind == SocketIoChange::Connected || change.kind == SocketIoChange::Reconnected) {
        // Set just before the handler is called, so what it emits from within already goes to the
        // new connection.
        _visibleConnection = connection;
        Settle(Outcome::Connected);
      } else if (change.kind == SocketIoChange::Disconnected) {
        _visibleConnection = 0;
      }
      std::shared_ptr<const ChangeHandler> handler;
      {
        const std::scoped_lock lock(_handlersLock);
        handler = _changeHandler;
      }
      if (handler) (*handler)(change);
    });
  }

  // --- Where the handlers run

  /// Unless it was closed meanwhile.
  void Settle(Outcome p_outcome) {
    Outcome before = _outcome;
    // A failed exchange reloads `before`, so a `Close` that comes in between ends the loop and
    // stays in force.
    while (before != Outcome::Closed && !_outcome.compare_exchange_weak(before, p_outcome)) {
    }
  }

  void Handle(const SocketIoEvent& p_event) {
    std::shared_ptr<const Handler> handler;
    {
      const std::scoped_lock lock(_handlersLock);
      const auto found = _handlers.find(p_event.name);
      if (found != _handlers.end()) handler = found->second;
    }
    // Called without the lock, since the handler may itself call `On` or `Off`. An event that has
    // no handler is dropped.
    if (handler) (*handler)(p_event);
  }

  const WebSocket::Target _target;
  const SocketIoOptions _options;

  std::mutex _handlersLock;  // for these three
  std::map<std::string, std::shared_ptr<const Handler>> _handlers;
  std::shared_ptr<const ChangeHandler> _changeHandler;
  std::string _failure;

  /// The connection that the handlers know of; 0 for none. What they send goes to no other one, since they begin anew
  /// with each.
  std::atomic<int> _visibleConnection = 0;
  std::atomic<std::uint64_t> _heard = 0;
  std::atomic<Outcome> _outcome = Outcome::None;

  // The network thread's own.
  std::shared_ptr<SocketIoLink> _link;
  NetworkThread::Timer _timer;  // of the attempt, of the pause before one, or of the silence
  SteadyClock::time_point _lastSign;
  SteadyClock::time_point _opened;  // the latest attempt
  double _usualAttempt = 0;         // seconds that the last good one took
  double _patience = 45;            // seconds of silence that mean a broken connection
  int _attempt = 0;                 // since the connection was lost; 0 for the very first one
  int _connection = 0;              // counts those that were made
  bool _isConnected = false;
  bool _wasConnected = false;
  bool _closed = false;
  std::minstd_rand _random{std::random_device()()};

  HandlerRunner _runner;
  NetworkThread _thread;  // last: ends before what it uses
};

bool SocketIoClient::KeepsSecrets(const std::string& p_url) {
  const std::optional<Url> url = Url::Parse(p_url);
  // An address that can't be read counts as not secret.
  return url && (url->scheme == "https" || url->scheme == "wss" || url->IsOnThisMachine());
}

SocketIoClient::SocketIoClient(const std::string& p_url, SocketIoOptions p_options)
    : _connection(std::make_shared<Connection>(p_url, std::move(p_options))) {}

SocketIoClient::~SocketIoClient() {
  // Comes first, because the connection may outlive the client in the worker's job or in a
  // `Connect` that still waits.
  _connection->EndHandlers();
  // Its thread may be held up by a name look-up, which the caller shouldn't wait for.
  Workers::Run([connection = std::move(_connection)] {});
}

void SocketIoClient::On(std::string p_name, Handler p_handler) {
  _connection->SetHandler(std::move(p_name), std::move(p_handler));
}
void SocketIoClient::Off(const std::string& p_name) {
  _connection->RemoveHandler(p_name);
}
void SocketIoClient::OnChange(ChangeHandler p_handler) {
  _connection->SetChangeHandler(std::move(p_handler));
}

Task<> SocketIoClient::Connect() {
  const auto connection = _connection;  // the client may end meanwhile
  connection->Start();
  co_await Until([&] { return connection->State() != Connection::Outcome::Pending; });
  const auto outcome = connection->State();
  // Closing isn't an error: the waiting task is cancelled instead of raising one.
  if (outcome == Connection::Outcome::Closed) co_await CancelThis();
  if (outcome == Connection::Outcome::Failed) {
    throw Error("the socket.io connection failed: " + connection->Failure());
  }
}
void SocketIoClient::Close() {
  _connection->Close();
}
bool SocketIoClient::IsConnected() const {
  return _connection->IsConnected();
}

std::uint64_t SocketIoClient::HeardSoFar() const {
  return _connection->HeardSoFar();
}
void SocketIoClient::Ping() {
  _connection->Ping();
}
void SocketIoClient::Reconnect() {
  _connection->Reconnect();
}

void SocketIoClient::Emit(std::string p_name, Value p_argument) {
  Emit(std::move(p_name), std::move(p_argument), nullptr);
}
void SocketIoClient::Emit(std::string p_name, Value p_argument, ReplyHandler p_onReply) {
  _connection->Emit(std::move(p_name), std::move(p_argument), std::move(p_onReply));
}

}  // namespace orlax
