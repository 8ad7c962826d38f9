#pragma once

#include <functional>
#include <memory>

#include "engine/network/socket_io/SocketIoEvent.h"

namespace orlax {

/// Runs the handlers of one client or server where its options say, in order.
class HandlerRunner {
 public:
  /// On the main thread, when that is where they shall run.
  explicit HandlerRunner(SocketIoThread p_thread);
  ~HandlerRunner();

  /// From the network thread.
  void Run(std::function<void()> p_handler);
  /// From the thread of the owner. Nothing runs afterwards; a handler may call it for its own client.
  void End();

 private:
  struct State;
  class MainThreadDrain;
  std::shared_ptr<State> _state;
  std::unique_ptr<MainThreadDrain> _drain;
};

}  // namespace orlax
