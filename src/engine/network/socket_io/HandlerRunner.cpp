/*
 * Runs callbacks either at once on the calling thread or queued for the main thread's next frame,
 * and stops them for good on End. Run fills the queue, and a drain object registered with the
 * frame loop empties it. Both share a State, which outlives the runner while a callback is still
 * at work.
 */
#include "engine/network/socket_io/HandlerRunner.h"

#include <mutex>
#include <utility>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Ref.h"
#include "engine/loop/FrameLoop.h"

namespace orlax {

struct HandlerRunner::State {
  explicit State(SocketIoThread p_thread) : isMainThread(p_thread == SocketIoThread::Main) {}

  void Call(const std::function<void()>& p_handler) {
    try {
      p_handler();
    } catch (...) {
      Log::Exception("A socket.io handler failed", std::current_exception());
    }
  }

  const bool isMainThread;
  // Recursive, because a handler that runs under it may call End on the same thread.
  std::recursive_mutex lock;  // held while a handler runs on the network thread, so that `End` waits for it
  std::vector<std::function<void()>> waiting;
  bool ended = false;
};

/// Takes part in every frame.
class HandlerRunner::MainThreadDrain final : public Referable {
 public:
  explicit MainThreadDrain(std::shared_ptr<State> p_state) : _state(std::move(p_state)) {
    FrameLoop::Current().During(FramePhase::Input).Add(*this, &MainThreadDrain::Drain);
  }

  void Drain() {
    const auto state = _state;  // a handler may end the client, and this object with it
    // Taken out as a batch, so that handlers run without the lock; what is queued meanwhile waits
    // for the next frame.
    std::vector<std::function<void()>> now;
    {
      const std::scoped_lock lock(state->lock);
      now.swap(state->waiting);
    }
    for (auto& handler : now) {
      // An earlier handler of the batch may have called End; the rest is dropped.
      if (state->ended) return;
      state->Call(std::exchange(handler, nullptr));
    }
  }

 private:
  std::shared_ptr<State> _state;
};

HandlerRunner::HandlerRunner(SocketIoThread p_thread) : _state(std::make_shared<State>(p_thread)) {
  if (p_thread == SocketIoThread::Main) _drain = std::make_unique<MainThreadDrain>(_state);
}

HandlerRunner::~HandlerRunner() = default;

void HandlerRunner::Run(std::function<void()> p_handler) {
  // Keeps the lock alive until it is released, even if the handler destroys this runner.
  const auto state = _state;
  const std::scoped_lock lock(state->lock);
  if (state->ended) return;
  if (state->isMainThread) {
    state->waiting.push_back(std::move(p_handler));
  } else {
    state->Call(p_handler);
  }
}

void HandlerRunner::End() {
  _drain.reset();
  std::vector<std::function<void()>> dropped;  // ends outside the lock
  const std::scoped_lock lock(_state->lock);
  _state->ended = true;
  dropped.swap(_state->waiting);
}

}  // namespace orlax
