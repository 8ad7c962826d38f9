/*
 * Runs an event loop on a thread of its own until `Stop`, with a work guard that keeps it going
 * while nothing is pending. Actions from other threads arrive through a mailbox, which shares the
 * loop's address under a lock. Timers live on the same loop.
 */
#include "engine/network/socket_io/NetworkThread.h"

#include <algorithm>
#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <chrono>
#include <mutex>
#include <thread>

#include "engine/core/Log.h"

namespace orlax {

namespace asio = boost::asio;

// Shared by all copies of a mailbox, so a copy can still be called after the thread object is
// gone.
struct NetworkThread::Mailbox::State {
  std::mutex lock;
  asio::io_context* context;  // null once the thread has ended
};

struct NetworkThread::State {
  State() {
    mailbox._state = std::make_shared<Mailbox::State>();
    mailbox._state->context = &context;
  }

  asio::io_context context{1};
  asio::executor_work_guard<asio::io_context::executor_type> work = asio::make_work_guard(context);
  Mailbox mailbox;
  // Declared last, since it starts at once and needs the loop and its guard.
  std::thread thread{[this] {
    for (;;) {
      try {
        context.run();
        return;
      } catch (...) {  // one connection's failure doesn't end the others
        Log::Exception("A network thread went on after a failure", std::current_exception());
      }
    }
  }};
};

NetworkThread::NetworkThread() : _state(std::make_unique<State>()) {}

NetworkThread::~NetworkThread() {
  Stop();
}

void NetworkThread::Stop() {
  {
    // Cleared before the loop stops. `Post` holds the same lock, so none is still using the loop
    // afterwards.
    const std::scoped_lock lock(_state->mailbox._state->lock);
    _state->mailbox._state->context = nullptr;
  }
  _state->context.stop();
  if (_state->thread.joinable()) _state->thread.join();
}

void NetworkThread::Mailbox::Post(std::function<void()> p_action) const {
  const std::scoped_lock lock(_state->lock);
  if (_state->context) asio::post(*_state->context, std::move(p_action));
}

const NetworkThread::Mailbox& NetworkThread::GetMailbox() const {
  return _state->mailbox;
}

NetworkThread::Timer NetworkThread::After(double p_seconds, std::function<void()> p_action) {
  const auto timer = std::make_shared<asio::steady_timer>(_state->context);
  // The other side may have told the time, and a number beyond the clock's range would be over at once, again and
  // again.
  constexpr double longest = 1e9;
  timer->expires_after(std::chrono::microseconds(static_cast<std::int64_t>(std::clamp(p_seconds, 0.0, longest) * 1e6)));
  // A finished wait may already be queued when its timer is dropped. The weak pointer stops that
  // action too, without keeping the timer alive.
  timer->async_wait([watch = std::weak_ptr(timer), action = std::move(p_action)](const auto& p_error) {
    if (!p_error && !watch.expired()) action();
  });
  return timer;
}

asio::io_context& NetworkThread::Context() {
  return _state->context;
}

}  // namespace orlax
