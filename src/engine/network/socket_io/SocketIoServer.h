#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/network/socket_io/SocketIoEvent.h"

namespace orlax {

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

struct HttpServerRequest {
  std::string method;
  std::string target;  // path and query, as sent
  HttpHeaders headers;
  std::string body;

  /// By name, any case; empty when it wasn't sent.
  std::string_view Header(std::string_view p_name) const;
};

struct HttpServerAnswer {
  int status = 200;
  HttpHeaders headers = {};
  std::string body = {};  // not sent in answer to HEAD, which only tells its length
  double delay = 0;       // seconds to wait before it goes out
  bool cut = false;       // ends the connection in place of an answer
};

/// One client of the server. Copies speak of the same client; every operation may be called from any thread, and does
/// nothing once the client is gone.
class SocketIoPeer {
 public:
  /// Differs for each connection.
  const std::string& Id() const;
  /// The map that came with its connect packet; null when it sent none.
  const Value& Authentication() const;
  /// Of its handshake, by name, any case.
  std::string_view Header(std::string_view p_name) const;
  bool IsConnected() const;

  void Emit(std::string p_name, Value p_argument) const;
  void Emit(std::string p_name, Value p_argument, std::function<void(const Value&)> p_onReply) const;
  /// Sends it away: "io server disconnect" at its end.
  void Disconnect() const;
  /// Cuts the line without a word: "transport close" at its end.
  void Drop() const;

  bool operator==(const SocketIoPeer& p_other) const { return _state == p_other._state; }

  struct State;
  explicit SocketIoPeer(std::shared_ptr<State> p_state) : _state(std::move(p_state)) {}

 private:
  std::shared_ptr<State> _state;
};

/// What a server does. All of them may be left out.
struct SocketIoService {
  /// Answers plain HTTP requests: within the call or later, from any thread. Without it everything is "404".
  std::function<void(const HttpServerRequest&, std::function<void(HttpServerAnswer)> p_answer)> http = {};
  /// Looks at a client that wants in. A text refuses it, and is the message that it gets.
  std::function<std::optional<std::string>(const SocketIoPeer&)> refuse = {};
  std::function<void(const SocketIoPeer&)> connected = {};
  std::function<void(const SocketIoPeer&, const SocketIoEvent&)> event = {};
  std::function<void(const SocketIoPeer&, const std::string& p_reason)> disconnected = {};
};

/// Plain HTTP and socket.io (WebSocket only, default namespace) on one port of this machine's loopback address. Web
/// pages get nothing but "403": any page that a person visits could talk to the port, and names its `Origin` then.
///
///   SocketIoServer server({.connected = [](const SocketIoPeer& p_peer) { p_peer.Emit("welcome", 1); }});
///   Open(server.Url());
class SocketIoServer {
 public:
  struct Options {
    int port = 0;  // 0 for any free one
    std::string path = "/socket.io";
    double pingInterval = 25;  // seconds
    double pingTimeout = 20;
    std::size_t mostBytes = 64 * 1024 * 1024;        // of a request or a message
    std::size_t mostUnsentBytes = 64 * 1024 * 1024;  // for a client that doesn't take them; then it is dropped
    double requestTime = 15;                         // seconds to ask something, and to take the answer
    /// What all connections share, to see how clients do behind a slow network. 0 for as many as can be sent.
    double bytesPerSecond = 0;
    SocketIoThread thread = SocketIoThread::Network;
  };

  /// Listens at once. Raises `Error` when the port is taken.
  explicit SocketIoServer(SocketIoService p_service);
  SocketIoServer(SocketIoService p_service, Options p_options);
  SocketIoServer(const SocketIoServer&) = delete;
  SocketIoServer& operator=(const SocketIoServer&) = delete;
  /// Cuts all connections. No handler runs afterwards. Its own handlers mustn't end it.
  ~SocketIoServer();

  int Port() const;
  /// "http://127.0.0.1:<port>"
  std::string Url() const;
  /// All clients that are connected now.
  std::vector<SocketIoPeer> Peers() const;

 private:
  class Listener;
  std::unique_ptr<Listener> _listener;
};

}  // namespace orlax
