#pragma once

#include <cstddef>
#include <functional>
#include <string>

#include "engine/documents/Value.h"

namespace orlax {

/// Where the handlers of a connection run. Either way they run one at a time, in order of arrival.
enum class SocketIoThread {
  Main,    // on the main thread, in the first frame after the arrival, before its frame steps
  Network  // at once, on the connection's own thread
};

/// An event from the other side. Its JSON is read before a handler sees it, on the connection's own thread.
/// Attachments stand in the arguments as bytes, and {"$date": ...} as a time; both are written in the same way.
struct SocketIoEvent {
  std::string name;
  Value::ValueList arguments;
  /// Answers the sender, from any thread. Empty when it asked for no answer.
  std::function<void(Value p_answer)> reply;

  /// Null when the sender gave fewer.
  const Value& Argument(std::size_t p_index = 0) const {
    static const Value none;
    return p_index < arguments.size() ? arguments[p_index] : none;
  }
};

}  // namespace orlax
