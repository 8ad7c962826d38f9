#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <string>

#include "engine/network/socket_io/SocketIoServer.h"
#include "engine/network/socket_io/WebSocket.h"

namespace orlax {

class NetworkThread;

/// Takes HTTP requests and WebSockets of programs on this machine, but none of web pages, on a port of the loopback
/// address. The handlers run on the network thread.
class HttpListener {
 public:
  struct Handlers {
    /// Whoever drops the function without an answer leaves the client with status 500.
    std::function<void(const HttpServerRequest&, std::function<void(HttpServerAnswer)>)> request;
    std::function<WebSocket::Events(std::shared_ptr<WebSocket>, const HttpServerRequest&)> webSocket;
    std::string webSocketPath;
    std::size_t mostBytes = 0, mostUnsentBytes = 0;
    double requestTime = 0;     // seconds
    double bytesPerSecond = 0;  // of all answers together; 0 for as many as can be sent
  };

  /// Raises `Error` when the port is taken.
  HttpListener(NetworkThread& p_thread, int p_port, Handlers p_handlers);
  ~HttpListener();

  int Port() const;

 private:
  struct State;
  std::shared_ptr<State> _state;
};

}  // namespace orlax
