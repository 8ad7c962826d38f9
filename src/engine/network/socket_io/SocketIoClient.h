#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/loop/Task.h"
#include "engine/network/socket_io/SocketIoEvent.h"

namespace orlax {

struct SocketIoOptions {
  Value authentication = {};                                      // a map that goes with the connect packet
  std::vector<std::pair<std::string, std::string>> headers = {};  // sent with the handshake
  std::string path = "/socket.io";
  double connectSeconds = 20;  // the longest that one attempt may take
  /// The same for the first attempt after a loss; the next ones get more and more. What began without a network may
  /// stay without an answer after its return.
  double reconnectSeconds = 6;

  bool reconnects = true;  // also when the first attempt fails, and after the server sent us away
  double firstDelay = 1;   // seconds; doubles with each failed attempt
  double longestDelay = 5;
  double randomisation = 0.5;  // each delay is shortened or lengthened by up to this part
  int attempts = 2147483647;

  std::size_t mostBytes = 64 * 1024 * 1024;  // a longer message ends the connection
  std::string certificateFile = {};          // PEM file of roots to trust in place of the system's
  SocketIoThread thread = SocketIoThread::Main;
};

/// What happened to the connection.
struct SocketIoChange {
  enum Kind {
    Connected,         // the first time
    Disconnected,      // `text` is the reason: "transport close", "ping timeout", "io server disconnect" ...
    Error,             // an attempt failed or the sign-in was refused; `text` says how
    ReconnectAttempt,  // `attempt` counts from 1
    Reconnected,       // after `attempt` attempts
    ReconnectError,    // that attempt failed; `text` says how
    ReconnectFailed    // no further attempts
  };
  Kind kind;
  std::string text = {};
  int attempt = 0;
  double silence = 0;  // seconds since the last sign of life, when the connection was lost
};
ORLAX_ENUM_NAMES(SocketIoChange::Kind, Connected, Disconnected, Error, ReconnectAttempt, Reconnected, ReconnectError,
                 ReconnectFailed)

/// A socket.io connection, over WebSocket only (Engine.IO 4, default namespace). Addresses are http:, https:, ws: and
/// wss:. The operations may be called from any thread, but for `Connect`, which belongs to the main thread.
///
///   SocketIoClient client("http://127.0.0.1:8000", {.authentication = Value::Map({{"token", token}})});
///   client.On("news", [](const SocketIoEvent& p_event) { Show(p_event.Argument().AsText()); });
///   co_await client.Connect();
///   client.Emit("read", Value::Map({{"id", 7}}), [](const Value& p_answer) { ... });
class SocketIoClient {
 public:
  using Handler = std::function<void(const SocketIoEvent&)>;
  using ChangeHandler = std::function<void(const SocketIoChange&)>;
  using ReplyHandler = std::function<void(const Value&)>;

  /// Whether nobody on the way can read what is sent to an address: it is encrypted, or this machine.
  static bool KeepsSecrets(const std::string& p_url);

  /// Raises `ArgumentError` for an address that it can't use.
  explicit SocketIoClient(const std::string& p_url, SocketIoOptions p_options = {});
  SocketIoClient(const SocketIoClient&) = delete;
  SocketIoClient& operator=(const SocketIoClient&) = delete;
  /// Cuts the connection. No handler runs afterwards.
  ~SocketIoClient();

  /// The handler of an event name. A second one replaces the first.
  void On(std::string p_name, Handler p_handler);
  void Off(const std::string& p_name);
  /// The one handler of everything that happens to the connection. Set it before connecting.
  void OnChange(ChangeHandler p_handler);

  /// Starts connecting. Ends once connected; fails when the sign-in is refused or no attempt is left.
  Task<> Connect();
  /// Says goodbye and stays closed: "io client disconnect".
  void Close();
  bool IsConnected() const;

  /// Grows with everything that comes from the server, be it a part of a message or a sign of life. After a `Ping`,
  /// whoever waits for an answer can tell by it a slow server from a connection that is dead.
  std::uint64_t HeardSoFar() const;
  void Ping();
  /// Gives the connection up, and makes a new one as after any loss.
  void Reconnect();

  /// What is sent while there is no connection is lost. There is one from the moment in which the handlers hear of it.
  void Emit(std::string p_name, Value p_argument);
  /// With a question: the handler gets the first argument of the answer, and is forgotten when the connection ends.
  void Emit(std::string p_name, Value p_argument, ReplyHandler p_onReply);

 private:
  class Connection;
  std::shared_ptr<Connection> _connection;
};

}  // namespace orlax
