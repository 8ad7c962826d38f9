/*
 * Runs queued functions on a fixed set of threads owned by one pool, which starts on first use.
 * Run and Free feed the same queue; work leaves it in order of arrival but may end in another
 * order. The mutex guards both the queue and the busy count, and Finish waits for both to reach
 * zero.
 */
#include "engine/loop/Workers.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/core/Log.h"

namespace orlax {

namespace {

class Pool {
 public:
  Pool() {
    // The count may be reported as 0 when unknown, which becomes 2; 16 becomes 8.
    const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 8u);
    for (unsigned i = 0; i < count; ++i) {
      _threads.emplace_back([this](const std::stop_token& p_stop) { Work(p_stop); });
    }
  }

  void Add(std::function<void()> p_work) {
    {
      const std::scoped_lock lock(_mutex);
      _queue.push_back(std::move(p_work));
    }
    _wake.notify_one();
  }

  void Finish() {
    std::unique_lock lock(_mutex);
    _idle.wait(lock, [this] { return _queue.empty() && _busy == 0; });
  }

 private:
  void Work(const std::stop_token& p_stop) {
    std::unique_lock lock(_mutex);
    // After a stop request this still returns true while work is queued, so the pool empties its
    // queue before its threads end.
    while (_wake.wait(lock, p_stop, [this] { return !_queue.empty(); })) {
      auto work = std::move(_queue.front());
      _queue.pop_front();
      // Counted under the lock that covered the pop, or Finish could see an empty queue while this
      // work is still to run.
      ++_busy;
      lock.unlock();
      try {
        work();
      } catch (...) {
        Log::Exception("Work on a worker failed", std::current_exception());
      }
      work = nullptr;  // what it captured ends before it counts as finished
      lock.lock();
      --_busy;
      if (_busy == 0 && _queue.empty()) _idle.notify_all();
    }
  }

  std::mutex _mutex;
  std::condition_variable_any _wake;
  std::condition_variable _idle;
  std::deque<std::function<void()>> _queue;
  int _busy = 0;
  std::vector<std::jthread> _threads;  // last: joined first
};

Pool& ThePool() {
  static Pool pool;
  return pool;
}

}  // namespace

void Workers::Run(std::function<void()> p_work) {
  ThePool().Add(std::move(p_work));
}
void Workers::Free(std::shared_ptr<const void> p_value) {
  if (p_value) Run([value = std::move(p_value)] {});
}
void Workers::Finish() {
  ThePool().Finish();
}

}  // namespace orlax
