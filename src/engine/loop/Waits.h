#pragma once

#include <atomic>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <stop_token>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "engine/loop/Task.h"

// What a coroutine can wait for:
//
//   co_await NextFrame();
//   co_await EndOfFrame();                        // after drawing
//   co_await Seconds(0.3);                        // of game time
//   co_await RealSeconds(10);                     // whatever the time scale, and while the application sleeps
//   co_await Until([&] { return p_call->IsDone(); });   // asked once per frame
//   auto parse = [bytes] { return Parse(bytes); };      // named: see the traps in Task.h
//   auto frames = co_await OnWorker(parse);
//   co_await WhenAll(std::move(tasks));
//   const auto permit = co_await _slots.Acquire();

namespace orlax {

namespace detail {

enum class WaitList { Frame, EndOfFrame };
void KeepWait(WaitList p_list, Wait& p_wait);
std::int64_t CurrentFrame();
double GameTime();
double RealTime();
void RunOnWorker(std::function<void()> p_work);

/// For functions written within a co_await expression: see the traps in Task.h.
template <class F>
constexpr void RefuseUnnamed() {
  static_assert(std::is_trivially_destructible_v<F>, "g++ 12 would destroy what this lambda holds twice: name it");
}

/// A wait that the scheduler asks once per frame, from the next frame on.
template <class Condition>
class PolledAwaiter final : public Awaiter<PolledAwaiter<Condition>>, Wait {
 public:
  PolledAwaiter(TaskState& p_state, WaitList p_list, Condition p_condition)
      : Awaiter<PolledAwaiter>(p_state), _condition(std::move(p_condition)), _list(p_list) {}

  bool Ready() { return _condition.IsOverAtOnce(); }
  void Attach(TaskState& p_state) {
    Begin(p_state);
    KeepWait(_list, *this);
  }
  auto Take() {
    if (_failure) std::rethrow_exception(_failure);
    return _condition.Take();
  }

 private:
  bool IsOver() override {
    try {
      return _condition.IsOver();
    } catch (...) {  // the waiting task's failure, not the scheduler's
      _failure = std::current_exception();
      return true;
    }
  }

  Condition _condition;
  std::exception_ptr _failure;
  WaitList _list;
};

/// Runs on a worker; shared with the task that waits, which may be gone before the work ends.
template <class R>
struct WorkerJob {
  std::conditional_t<std::is_void_v<R>, std::monostate, std::optional<R>> result;
  std::exception_ptr failure;
  std::stop_source stop;
  std::atomic<bool> done = false;
};

template <class F>
auto CallWork(F& p_work, const std::stop_token& p_stop) {
  if constexpr (std::is_invocable_v<F&, std::stop_token>) {
    return p_work(p_stop);
  } else {
    return p_work();
  }
}

}  // namespace detail

struct NextFrame {
  std::int64_t start = detail::CurrentFrame();

  bool IsOverAtOnce() const { return false; }
  bool IsOver() const { return detail::CurrentFrame() > start; }
  void Take() const {}
  auto Await(detail::TaskState& p_state) const {
    return detail::PolledAwaiter<NextFrame>(p_state, detail::WaitList::Frame, *this);
  }
};

struct EndOfFrame {
  bool IsOverAtOnce() const { return false; }
  bool IsOver() const { return true; }
  void Take() const {}
  auto Await(detail::TaskState& p_state) const {
    return detail::PolledAwaiter<EndOfFrame>(p_state, detail::WaitList::EndOfFrame, *this);
  }
};

class Seconds {
 public:
  explicit Seconds(double p_seconds) : _due(detail::GameTime() + p_seconds), _start(detail::CurrentFrame()) {}

  bool IsOverAtOnce() const { return false; }
  bool IsOver() const { return detail::CurrentFrame() > _start && detail::GameTime() >= _due - 1e-7; }
  void Take() const {}
  auto Await(detail::TaskState& p_state) const {
    return detail::PolledAwaiter<Seconds>(p_state, detail::WaitList::Frame, *this);
  }

 private:
  double _due;
  std::int64_t _start;
};

class RealSeconds {
 public:
  explicit RealSeconds(double p_seconds) : _due(detail::RealTime() + p_seconds), _start(detail::CurrentFrame()) {}

  bool IsOverAtOnce() const { return false; }
  bool IsOver() const { return detail::CurrentFrame() > _start && detail::RealTime() >= _due - 1e-7; }
  void Take() const {}
  auto Await(detail::TaskState& p_state) const {
    return detail::PolledAwaiter<RealSeconds>(p_state, detail::WaitList::Frame, *this);
  }

 private:
  double _due;
  std::int64_t _start;
};

/// Asked at once, and then once per frame. A condition that holds objects has to have a name: see the traps in Task.h.
template <class F>
class Until {
 public:
  explicit Until(const F& p_condition) : _condition(p_condition) {}
  explicit Until(F&& p_condition) : _condition(std::move(p_condition)) { detail::RefuseUnnamed<F>(); }

  bool IsOverAtOnce() { return _condition(); }
  bool IsOver() { return _condition(); }
  void Take() const {}
  auto Await(detail::TaskState& p_state) const {
    return detail::PolledAwaiter<Until>(p_state, detail::WaitList::Frame, *this);
  }

 private:
  F _condition;
};

/// Runs a function on the thread pool and comes back with its result on the main thread. The function takes values and
/// gives back values; it may take a std::stop_token that tells when nobody waits any more. Work that has not begun when
/// the waiting task is cancelled never does.
template <class F>
class OnWorker {
 public:
  using R = decltype(detail::CallWork(std::declval<F&>(), std::declval<std::stop_token>()));

  /// Takes over what a named function holds.
  explicit OnWorker(F& p_work) : _work(std::move(p_work)) {}
  explicit OnWorker(F&& p_work) : _work(std::move(p_work)) { detail::RefuseUnnamed<F>(); }

  class Condition {
   public:
    explicit Condition(F p_work) : _job(std::make_shared<detail::WorkerJob<R>>()) {
      detail::RunOnWorker([job = _job, work = std::move(p_work)]() mutable {
        if (job->stop.stop_requested()) return;
        try {
          if constexpr (std::is_void_v<R>) {
            detail::CallWork(work, job->stop.get_token());
          } else {
            job->result.emplace(detail::CallWork(work, job->stop.get_token()));
          }
        } catch (...) {
          job->failure = std::current_exception();
        }
        job->done.store(true, std::memory_order_release);
      });
    }
    Condition(Condition&&) = default;
    ~Condition() {
      if (_job) _job->stop.request_stop();
    }

    bool IsOverAtOnce() const { return false; }
    bool IsOver() const { return _job->done.load(std::memory_order_acquire); }
    R Take() {
      if (_job->failure) std::rethrow_exception(_job->failure);
      if constexpr (!std::is_void_v<R>) return std::move(*_job->result);
    }

   private:
    std::shared_ptr<detail::WorkerJob<R>> _job;
  };

  auto Await(detail::TaskState& p_state) {
    return detail::PolledAwaiter<Condition>(p_state, detail::WaitList::Frame, Condition(std::move(_work)));
  }

 private:
  F _work;
};

namespace detail {

template <class T>
Task<> CountEnd(Task<T> p_task, std::shared_ptr<std::size_t> p_running, Completion<> p_isSettled) {
  co_await p_task.Ended();
  if (--*p_running == 0 || p_task.State() != TaskStatus::Done) p_isSettled.Complete();
}

/// Waits until all are done, or until one has ended otherwise, which ends this task in the same way.
template <class T>
Task<> Settle(std::vector<Task<T>> p_tasks) {
  const Completion<> isSettled;
  const auto running = std::make_shared<std::size_t>(p_tasks.size());
  for (const auto& task : p_tasks) CountEnd(task, running, isSettled);
  if (!p_tasks.empty()) co_await isSettled.Task();
  for (const auto& task : p_tasks) {
    if (!task.IsRunning()) co_await task;
  }
}

}  // namespace detail

/// Ends when all of them have ended, with their values in order. The first that fails or is cancelled passes that on
/// at once and cancels the rest.
template <class T>
Task<std::vector<T>> WhenAll(std::vector<Task<T>> p_tasks) {
  TaskGroup group;
  for (const auto& task : p_tasks) group.Add(task);
  co_await detail::Settle(p_tasks);
  std::vector<T> results;
  for (const auto& task : p_tasks) results.push_back(task.Result());
  co_return results;
}
inline Task<> WhenAll(std::vector<Task<>> p_tasks) {
  TaskGroup group;
  for (const auto& task : p_tasks) group.Add(task);
  co_await detail::Settle(p_tasks);
}

/// Lets a number of tasks at once into a place. Those who wait come in by order of arrival.
class Semaphore {
  struct Counter {
    explicit Counter(int p_free) : free(p_free) {}
    void Free() {
      if (waiting.IsLinked()) {
        static_cast<detail::Wait*>(waiting.Next())->Resume();  // the place goes straight to the next one
      } else {
        ++free;
      }
    }

    int free;
    detail::Link waiting;
  };

 public:
  /// One place, given back when it is destroyed.
  class Permit {
   public:
    explicit Permit(std::shared_ptr<Counter> p_counter) : _counter(std::move(p_counter)) {}
    Permit(Permit&&) = default;
    Permit& operator=(Permit&& p_other) {
      Release();
      _counter = std::move(p_other._counter);
      return *this;
    }
    ~Permit() { Release(); }
    void Release();

   private:
    std::shared_ptr<Counter> _counter;
  };

  explicit Semaphore(int p_permits) : _counter(std::make_shared<Counter>(p_permits)) {}
  Semaphore(const Semaphore&) = delete;
  Semaphore& operator=(const Semaphore&) = delete;
  ~Semaphore() {  // nobody will come in any more
    while (_counter->waiting.IsLinked()) static_cast<detail::Wait*>(_counter->waiting.Next())->EndAsCancelled();
  }

  class Acquisition {
   public:
    explicit Acquisition(std::shared_ptr<Counter> p_counter) : _counter(std::move(p_counter)) {}

    class Waiter final : public detail::Awaiter<Waiter>, detail::Wait {
     public:
      Waiter(detail::TaskState& p_state, std::shared_ptr<Counter> p_counter)
          : Awaiter(p_state), _counter(std::move(p_counter)) {}
      bool Ready() const {
        if (_counter->free == 0) return false;
        --_counter->free;
        return true;
      }
      void Attach(detail::TaskState& p_state) {
        Begin(p_state);
        InsertBefore(_counter->waiting);
      }
      Permit Take() { return Permit(_counter); }

     private:
      std::shared_ptr<Counter> _counter;
    };

    auto Await(detail::TaskState& p_state) const { return Waiter(p_state, _counter); }

   private:
    std::shared_ptr<Counter> _counter;
  };

  Acquisition Acquire() const { return Acquisition(_counter); }
  int FreePermits() const { return _counter->free; }

 private:
  std::shared_ptr<Counter> _counter;
};

inline void Semaphore::Permit::Release() {
  if (const auto counter = std::move(_counter)) counter->Free();
}

}  // namespace orlax
