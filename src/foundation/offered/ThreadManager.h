#pragma once

#include <functional>
#include <mutex>
#include <queue>
#include <thread>
#include <utility>

#include "engine/loop/Waits.h"
#include "engine/scene/Component.h"

namespace orlax {

/// Actions that any thread may give and only the owner thread runs.
class ThreadDispatcher {
 public:
  /// The thread that makes it is the owner, unless another one is given.
  explicit ThreadDispatcher(std::thread::id p_ownerThread = std::this_thread::get_id()) : _threadId(p_ownerThread) {}

  /// Whether the calling thread has to use `Invoke`.
  bool InvokeRequired() const;
  void Invoke(std::function<void()> p_action);
  /// Runs what was queued when it was called. What is queued meanwhile runs next time; when an action fails, the rest
  /// does too.
  void Update();
  /// Drops what is queued and takes nothing any more.
  void Dispose();

 private:
  mutable std::mutex _lock;
  std::thread::id _threadId;  // no thread once closed
  std::queue<std::function<void()>> _queueAction;
};

/// Brings results of other threads to the main thread, once per frame and before all other frame steps.
class ThreadManager final : public Component {
 public:
  static constexpr int StepOrder = -1000;

  static Ref<ThreadManager> Instance();

  /// From any thread: runs the action on the main thread in the next frame's drain.
  static void BeginInvoke(std::function<void()> p_action);

  /// Runs on the thread pool. `co_await OnWorker(...)` does the same inside a task.
  template <class F>
  static auto ExecuteOnOtherThread(F p_action) -> Task<typename OnWorker<F>::R> {
    if constexpr (std::is_void_v<typename OnWorker<F>::R>) {
      co_await OnWorker<F>(std::move(p_action));
    } else {
      co_return co_await OnWorker<F>(std::move(p_action));
    }
  }

  void OnWake() override;
  void OnStep() override { _threadDispatcher.Update(); }
  void OnDestroy() override;

 private:
  ThreadDispatcher _threadDispatcher;
};

/// Hands a task that has ended in any way to a function, in the main thread's next drain.
template <class T, class F>
Task<> ContinueOnMainThread(Task<T> p_task, F p_continuation) {
  co_await p_task.Ended();
  ThreadManager::BeginInvoke([p_task, continuation = std::move(p_continuation)]() mutable { continuation(p_task); });
}

}  // namespace orlax
