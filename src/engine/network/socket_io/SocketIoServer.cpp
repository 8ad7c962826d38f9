/*
 * Runs the server's side of socket.io connections: it greets a client, asks whether it may come
 * in, passes its events on, pings it, and reports its end. Listener does the work; a SocketIoPeer
 * is a handle on the shared State of one connection. That state belongs to the network thread, so
 * a peer's sending and closing are posted to its mailbox, while the service's handlers go through
 * the HandlerRunner. A connection passes through Welcome, Greet, OnPacket and Admit, and ends in
 * Lose unless the server is destroyed first.
 */
#include "engine/network/socket_io/SocketIoServer.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <cctype>
#include <chrono>
#include <cmath>
#include <mutex>
#include <random>
#include <set>

#include "engine/core/Log.h"
#include "engine/documents/Json.h"
#include "engine/network/socket_io/HandlerRunner.h"
#include "engine/network/socket_io/HttpListener.h"
#include "engine/network/socket_io/NetworkThread.h"
#include "engine/network/socket_io/SocketIoLink.h"

namespace orlax {

namespace {

std::string_view FindHeader(const HttpHeaders& p_headers, std::string_view p_name) {
  const auto sameName = [&](const auto& p_header) {
    return std::ranges::equal(p_header.first, p_name, [](unsigned char p_a, unsigned char p_b) {
      return std::tolower(p_a) == std::tolower(p_b);
    });
  };
  const auto found = std::ranges::find_if(p_headers, sameName);
  return found == p_headers.end() ? std::string_view() : std::string_view(found->second);
}

std::string MakeId() {
  static constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
  std::random_device random;
  std::uniform_int_distribution<std::size_t> place(0, letters.size() - 1);
  std::string id(20, ' ');
  for (char& letter : id) letter = letters[place(random)];
  return id;
}

}  // namespace

std::string_view HttpServerRequest::Header(std::string_view p_name) const {
  return FindHeader(headers, p_name);
}

/// One connection. All but the first group is the network thread's own.
struct SocketIoPeer::State {
  State(NetworkThread::Mailbox p_mailbox, HttpHeaders p_headers)
      : mailbox(std::move(p_mailbox)), headers(std::move(p_headers)) {}

  const NetworkThread::Mailbox mailbox;
  const HttpHeaders headers;
  const std::string id = MakeId();
  Value authentication;  // set before anybody sees the peer
  // Atomic, as IsConnected reads it from other threads. For code on the network thread, link is
  // set while this is true.
  std::atomic<bool> isConnected = false;

  std::shared_ptr<SocketIoLink> link;  // none once the connection has ended
  std::function<void(const std::string& p_reason)> lose;
  NetworkThread::Timer timer;
  bool sentSign = false;  // since the last ping
  bool isAsking = false;  // to be let in
};

const std::string& SocketIoPeer::Id() const {
  return _state->id;
}
const Value& SocketIoPeer::Authentication() const {
  return _state->authentication;
}
std::string_view SocketIoPeer::Header(std::string_view p_name) const {
  return FindHeader(_state->headers, p_name);
}
bool SocketIoPeer::IsConnected() const {
  return _state->isConnected;
}

void SocketIoPeer::Emit(std::string p_name, Value p_argument) const {
  Emit(std::move(p_name), std::move(p_argument), nullptr);
}
void SocketIoPeer::Emit(std::string p_name, Value p_argument, std::function<void(const Value&)> p_onReply) const {
  _state->mailbox.Post(
      [state = _state, name = std::move(p_name), argument = std::move(p_argument), onReply = std::move(p_onReply)] {
        // Tested when the call reaches the network thread, so an emit that comes before Admit or
        // after the end is dropped.
        if (state->isConnected) state->link->Emit(name, argument, onReply);
      });
}
void SocketIoPeer::Disconnect() const {
  _state->mailbox.Post([state = _state] {
    if (!state->isConnected) return;
    state->link->Close();
    state->lose("server namespace disconnect");
  });
}
void SocketIoPeer::Drop() const {
  _state->mailbox.Post([state = _state] {
    // Asks for the link and not for isConnected, so that a client still waiting for Admit can be
    // cut too.
    if (!state->link) return;
    state->link->Drop();
    state->lose("transport close");
  });
}

class SocketIoServer::Listener {
 public:
  Listener(SocketIoService p_service, Options p_options)
      : _service(std::move(p_service)),
        _options(std::move(p_options)),
        _runner(_options.thread),
        _http(_thread, _options.port, MakeHandlers()) {}

  ~Listener() {
    // The order matters: first no more handlers, then no more network work. After that the network
    // thread no longer uses the states, and this one may clear them. Peers that are still held
    // elsewhere then report that they are disconnected.
    _runner.End();
    _thread.Stop();
    for (const auto& state : _states) {
      state->isConnected = false;
      state->timer.reset();
      state->link.reset();
    }
  }

  int Port() const { return _http.Port(); }
  std::vector<SocketIoPeer> Peers() {
    const std::scoped_lock lock(_peersLock);
    return _peers;
  }

 private:
  using StatePtr = std::shared_ptr<SocketIoPeer::State>;

  HttpListener::Handlers MakeHandlers() {
    HttpListener::Handlers handlers;
    handlers.request = [this](const HttpServerRequest& p_request, std::function<void(HttpServerAnswer)> p_answer) {
      if (!_service.http) {
        p_answer({.status = 404});
        return;
      }
      _runner.Run([this, request = p_request, answer = std::move(p_answer)] { _service.http(request, answer); });
    };
    handlers.webSocket = [this](std::shared_ptr<WebSocket> p_socket, const HttpServerRequest& p_request) {
      return Welcome(std::move(p_socket), p_request);
    };
    handlers.webSocketPath = _options.path.ends_with('/') ? _options.path : _options.path + "/";
    handlers.mostBytes = _options.mostBytes;
    handlers.mostUnsentBytes = _options.mostUnsentBytes;
    handlers.requestTime = _options.requestTime;
    handlers.bytesPerSecond = _options.bytesPerSecond;
    return handlers;
  }

  // Sets up a connection before its handshake is done. The returned events hold the state
  // strongly, and so does _states until Lose removes it.
  WebSocket::Events Welcome(std::shared_ptr<WebSocket> p_socket, const HttpServerRequest& p_request) {
    const auto state = std::make_shared<SocketIoPeer::State>(_thread.GetMailbox(), p_request.headers);
    state->link = std::make_shared<SocketIoLink>(std::move(p_socket), _thread.GetMailbox(), _options.mostBytes);
    // The state keeps the function and the table keeps the state, so neither may be kept by the function.
    state->lose = [this, watch = std::weak_ptr(state)](const std::string& p_reason) { Lose(watch.lock(), p_reason); };
    _states.insert(state);

    // Wraps the handling of an incoming message, which counts as a sign of life whatever it says.
    // An exception, such as a FormatError of the reader, costs the client its connection. The link
    // is tested again in the catch, because p_read itself may have ended the connection.
    const auto read = [this, state](auto p_read) {
      state->sentSign = true;
      try {
        if (state->link) p_read();
      } catch (...) {
        Log::Warning("A socket.io client was sent away: " + MessageOf(std::current_exception()));
        if (state->link) state->link->Drop();
        Lose(state, "parse error");
      }
    };
    return {.opened = [this, state] { Greet(state); },
            .text = [this, state, read](std::string p_text) { read([&] { OnText(state, p_text); }); },
            .bytes =
                [this, state, read](Value::ByteList p_bytes) {
                  read([&] { OnPacket(state, state->link->Reader().TakeBytes(std::move(p_bytes))); });
                },
            .closed = [this, state](const std::string&) { Lose(state, "transport close"); }};
  }

  void Greet(const StatePtr& p_state) {
    const auto milliseconds = [](double p_seconds) { return std::llround(p_seconds * 1000); };
    // This sid names the transport and differs from the peer's Id, which Admit sends. Times go out
    // in milliseconds: 25 seconds become 25000.
    p_state->link->SendRaw("0" + WriteJson(Value::Map({{"sid", MakeId()},
                                                       {"upgrades", Value::List()},
                                                       {"pingInterval", milliseconds(_options.pingInterval)},
                                                       {"pingTimeout", milliseconds(_options.pingTimeout)},
                                                       {"maxPayload", _options.mostBytes}})));
    PingLater(p_state);
  }

  void PingLater(const StatePtr& p_state) {
    // The state owns the timer, so the function holds the state weakly; otherwise they would keep
    // each other alive.
    p_state->timer = _thread.After(_options.pingInterval, [this, watch = std::weak_ptr(p_state)] {
      if (const auto state = watch.lock()) Ping(state);
    });
  }

  /// The answer leads to the next ping. Behind a long backlog it comes late, but then other messages do come.
  void Ping(const StatePtr& p_state) {
    // Cleared before the ping goes out, so that what comes later counts. With the defaults, a
    // client that falls silent is pinged after 25 seconds and dropped 20 seconds later.
    p_state->sentSign = false;
    p_state->link->SendRaw("2");
    p_state->timer = _thread.After(_options.pingTimeout, [this, watch = std::weak_ptr(p_state)] {
      const auto state = watch.lock();
      if (!state) return;
      // Something came, but no answer to the ping, which would have replaced this timer through
      // PingLater. The client is alive, so it is asked again at once.
      if (state->sentSign) {
        Ping(state);
      } else {
        state->link->Drop();
        Lose(state, "ping timeout");
      }
    });
  }

  void OnText(const StatePtr& p_state, const std::string& p_text) {
    if (p_text.starts_with('2')) p_state->link->SendRaw("3" + p_text.substr(1));
    if (p_text.starts_with('3')) PingLater(p_state);
    if (p_text.starts_with('4'))
      OnPacket(p_state, p_state->link->Reader().TakeText(std::string_view(p_text).substr(1)));
  }

  void OnPacket(const StatePtr& p_state, std::optional<SocketIoPacket> p_packet) {
    if (!p_packet) return;
    const SocketIoPeer peer(p_state);
    if (p_packet->type == SocketIoPacket::Connect) {
      // A second connect packet is ignored while the first is being decided, and once the client
      // is in. After a refusal Admit clears isAsking, so the client may try again.
      if (p_state->isConnected || std::exchange(p_state->isAsking, true)) return;
      p_state->authentication = std::move(p_packet->data);
      _runner.Run([this, p_state, peer] {
        std::optional<std::string> refusal;
        if (_service.refuse) refusal = _service.refuse(peer);
        // The decision was made where handlers run, but the state belongs to the network thread,
        // so the result travels back.
        _thread.GetMailbox().Post([this, p_state, refusal] { Admit(p_state, refusal); });
      });
    } else if (p_packet->type == SocketIoPacket::Disconnect) {
      p_state->link->Drop();
      Lose(p_state, "client namespace disconnect");
    } else if (p_packet->type == SocketIoPacket::Event && p_state->isConnected && _service.event) {
      // ToEvent runs here, on the network thread, and the handler gets the finished event. Events
      // from a client that isn't in yet are dropped.
      _runner.Run([this, peer, event = p_state->link->ToEvent(std::move(*p_packet))] { _service.event(peer, event); });
    } else if (p_packet->type == SocketIoPacket::Answer) {
      // TakeQuestion removes the handler, so a repeated answer finds none and is ignored.
      if (const auto handler = p_state->link->TakeQuestion(*p_packet)) {
        _runner.Run([handler, answer = p_packet->data.At(0)] { handler(answer); });
      }
    }
  }

  void Admit(const StatePtr& p_state, const std::optional<std::string>& p_refusal) {
    p_state->isAsking = false;
    // The client may have left while refuse was running.
    if (!p_state->link) return;
    if (p_refusal) {
      p_state->link->Send({.type = SocketIoPacket::ConnectError, .data = Value::Map({{"message", *p_refusal}})});
      return;
    }
    p_state->link->Send({.type = SocketIoPacket::Connect, .data = Value::Map({{"sid", p_state->id}})});
    // Set after the connect packet was sent, so that no event of ours goes ahead of it. The peer
    // enters the list before connected is called, so that handler finds it in Peers unless it has
    // left meanwhile.
    p_state->isConnected = true;
    const SocketIoPeer peer(p_state);
    {
      const std::scoped_lock lock(_peersLock);
      _peers.push_back(peer);
    }
    if (_service.connected) _runner.Run([this, peer] { _service.connected(peer); });
  }

  void Lose(const StatePtr& p_state, const std::string& p_reason) {
    // The first cause wins: Lose drops the link, so a later call with another reason returns here.
    if (!p_state || !p_state->link) return;
    p_state->link.reset();
    p_state->timer.reset();
    _states.erase(p_state);
    // A client that wasn't let in is in no list, and its end isn't reported.
    if (!p_state->isConnected.exchange(false)) return;
    const SocketIoPeer peer(p_state);
    {
      const std::scoped_lock lock(_peersLock);
      std::erase(_peers, peer);
    }
    if (_service.disconnected) _runner.Run([this, peer, p_reason] { _service.disconnected(peer, p_reason); });
  }

  const SocketIoService _service;
  const Options _options;
  HandlerRunner _runner;

  std::mutex _peersLock;
  std::vector<SocketIoPeer> _peers;  // those who are in

  // Stands before _http, which is built with it and is destroyed first.
  NetworkThread _thread;
  std::set<StatePtr> _states;  // all connections; the network thread's own
  HttpListener _http;
};

SocketIoServer::SocketIoServer(SocketIoService p_service) : SocketIoServer(std::move(p_service), Options()) {}
SocketIoServer::SocketIoServer(SocketIoService p_service, Options p_options)
    : _listener(std::make_unique<Listener>(std::move(p_service), std::move(p_options))) {}
// Defined here, where Listener is a complete type, as unique_ptr needs to delete it.
SocketIoServer::~SocketIoServer() = default;

int SocketIoServer::Port() const {
  return _listener->Port();
}
std::string SocketIoServer::Url() const {
  return "http://127.0.0.1:" + std::to_string(Port());
}
std::vector<SocketIoPeer> SocketIoServer::Peers() const {
  return _listener->Peers();
}

}  // namespace orlax
