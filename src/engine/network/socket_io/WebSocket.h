#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/documents/Value.h"

namespace orlax {

class NetworkThread;

/// One WebSocket connection, on its network thread.
class WebSocket {
 public:
  struct Events {
    std::function<void()> opened = {};
    /// After each piece that comes, which may be a part of a message or the answer to a ping.
    std::function<void()> heard = {};
    std::function<void(std::string)> text = {};
    std::function<void(Value::ByteList)> bytes = {};
    /// The last event, also when it never opened. Empty when the other side closed in good order.
    std::function<void(const std::string& p_error)> closed = {};
  };
  struct Target {
    bool encrypted = false;
    std::string host = {};
    std::string port = {};
    std::string path = {};  // with the query
    std::vector<std::pair<std::string, std::string>> headers;
    std::string certificateFile;
    std::size_t mostBytes = 0;
  };

  static std::shared_ptr<WebSocket> Open(NetworkThread& p_thread, Target p_target, Events p_events);

  virtual ~WebSocket() = default;

  virtual void SendText(std::string p_text) = 0;
  virtual void SendBytes(Value p_bytes) = 0;
  /// The other side answers it at once, however long it thinks about messages.
  virtual void Ping() = 0;
  /// Ends in good order, once everything has gone out. No event comes any more.
  virtual void Close() = 0;
  /// Ends at once. No event comes any more.
  virtual void Drop() = 0;
};

}  // namespace orlax
