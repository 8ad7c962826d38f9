#pragma once

#include <functional>
#include <memory>

namespace boost::asio {
class io_context;
}

namespace orlax {

/// The thread of one client or server, on which all its connections live.
class NetworkThread {
 public:
  NetworkThread();
  NetworkThread(const NetworkThread&) = delete;
  NetworkThread& operator=(const NetworkThread&) = delete;
  ~NetworkThread();

  /// Waits for what is running, at worst for a name look-up of several seconds, and drops the rest. Afterwards the
  /// owner has to let go of its connections and timers before this object ends.
  void Stop();

  /// Takes actions for the thread, from any other one, and drops them once the thread has ended.
  class Mailbox {
   public:
    void Post(std::function<void()> p_action) const;

   private:
    friend class NetworkThread;
    struct State;
    std::shared_ptr<State> _state;
  };
  const Mailbox& GetMailbox() const;

  /// Runs an action after a time. Dropping the timer cancels it. Only to be used on the thread.
  using Timer = std::shared_ptr<void>;
  [[nodiscard]] Timer After(double p_seconds, std::function<void()> p_action);

  boost::asio::io_context& Context();

 private:
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace orlax
