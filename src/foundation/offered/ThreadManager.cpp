/*
 * Carries actions from any thread to the owner of a dispatcher: BeginInvoke queues them with the
 * current manager, and its OnStep runs them. The lock of s_host guards which dispatcher is
 * current, the one in each dispatcher guards its queue and owner. Where both are held, the host's
 * is taken first.
 */
#include "foundation/offered/ThreadManager.h"

#include <atomic>

#include "engine/core/Error.h"

namespace orlax {

bool ThreadDispatcher::InvokeRequired() const {
  const std::scoped_lock lock(_lock);
  return _threadId != std::thread::id() && _threadId != std::this_thread::get_id();
}

void ThreadDispatcher::Invoke(std::function<void()> p_action) {
  const std::scoped_lock lock(_lock);
  if (_threadId == std::thread::id()) throw InvalidOperation("ThreadManager had been closed");
  if (!p_action) throw ArgumentError("action");
  _queueAction.push(std::move(p_action));
}

void ThreadDispatcher::Update() {
  std::size_t count = 0;
  {
    const std::scoped_lock lock(_lock);
    if (_threadId == std::thread::id()) return;
    if (_threadId != std::this_thread::get_id()) {
      throw InvalidOperation("ThreadManager.Update can only be updated on the thread that was designated its owner.");
    }
    // Counted once, so an action that queues itself again can't keep this loop going for ever.
    count = _queueAction.size();
  }
  for (; count > 0; --count) {
    std::function<void()> action;
    {
      const std::scoped_lock lock(_lock);
      if (_queueAction.empty()) return;  // an action has closed it
      // Taken off the queue before it runs, so one that throws isn't run a second time. It runs
      // without the lock, because it may call Invoke or Dispose, which take it themselves.
      action = std::move(_queueAction.front());
      _queueAction.pop();
    }
    action();
  }
}

void ThreadDispatcher::Dispose() {
  // Declared before the lock and so destroyed after it: what the actions hold may call back into
  // this dispatcher as it ends.
  std::queue<std::function<void()>> dropped;  // ends outside the lock
  const std::scoped_lock lock(_lock);
  dropped.swap(_queueAction);
  _threadId = {};
}

namespace {

// Other threads post through it, so it has a lock of its own.
struct Host {
  std::mutex lock;
  Ref<ThreadManager> manager;
  ThreadDispatcher* dispatcher = nullptr;
};
Host s_host;

}  // namespace

Ref<ThreadManager> ThreadManager::Instance() {
  return s_host.manager;
}

void ThreadManager::BeginInvoke(std::function<void()> p_action) {
  // Held during Invoke too, so that OnDestroy can't close the dispatcher in between.
  const std::scoped_lock lock(s_host.lock);
  if (!s_host.dispatcher)
    throw InvalidOperation("an action was posted to the main thread, but there is no ThreadManager");
  s_host.dispatcher->Invoke(std::move(p_action));
}

void ThreadManager::OnWake() {
  if (s_host.manager && s_host.manager != Ref<ThreadManager>(*this)) {
    DestroyNow();
    return;
  }
  const std::scoped_lock lock(s_host.lock);
  s_host.manager = *this;
  s_host.dispatcher = &_threadDispatcher;
}

void ThreadManager::OnDestroy() {
  {
    const std::scoped_lock lock(s_host.lock);
    // A second manager that OnWake turned away comes through here as well, and must leave the
    // first one in place.
    if (s_host.dispatcher == &_threadDispatcher) {
      s_host.manager = nullptr;
      s_host.dispatcher = nullptr;
    }
  }
  _threadDispatcher.Dispose();
}

}  // namespace orlax
