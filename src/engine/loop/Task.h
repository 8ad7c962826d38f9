#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <memory>
#include <optional>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "engine/core/Error.h"
#include "engine/core/Ref.h"

// Everything that waits is a coroutine on the main thread:
//
//   Task<> Panel::HideSoon() {
//     co_await Seconds(1);
//     _group->SetAlpha(0);
//   }
//
// - A task runs at once, up to its first unfinished wait. Waiting for something that is over doesn't pause it.
// - `Cancel` ends a task where it waits: nothing after the wait runs, its local objects are destroyed.
// - A member coroutine of a `Referable` object ends with that object. So does a free coroutine whose first parameter is
//   a reference to one.
// - `co_await Load()` makes Load a part of the waiting task, which takes it along when it is cancelled.
//   `co_await task` on a named task only watches it.
// - Waiting for a task that failed raises its error. Waiting for one that was cancelled cancels the waiter too;
//   `co_await task.Ended()` only waits, and `task.State()` tells how it went.
// - A failure that nobody waits for is logged.
// - A `Routine` is the same, but does nothing until a host starts it (see Component::StartRoutine and RoutineManager).
//
// Traps: a coroutine lambda must not capture (its captures die at the first wait; pass parameters instead, or use
// `StartTask`), and parameters that outlive the call go by value. g++ 12 destroys a lambda twice when it is written
// within a co_await expression and captures objects such as texts or pointers that share: give it a name first.

namespace orlax {

template <class T = void>
class Task;
class Routine;
class TaskGroup;

namespace detail {
template <class T>
struct Promise;
}

enum class TaskStatus : std::uint8_t { Running, Done, Failed, Cancelled };

namespace detail {

/// A place in a doubly linked ring. Leaves it when destroyed.
class Link {
 public:
  Link() = default;
  Link(const Link&) = delete;
  Link& operator=(const Link&) = delete;
  ~Link() { Unlink(); }

  void Unlink() {
    _previous->_next = _next;
    _next->_previous = _previous;
    _previous = _next = this;
  }
  void InsertBefore(Link& p_place) {
    Unlink();
    _previous = p_place._previous;
    _next = &p_place;
    _previous->_next = this;
    p_place._previous = this;
  }
  bool IsLinked() const { return _next != this; }
  Link* Next() const { return _next; }
  Link* Previous() const { return _previous; }
  /// Moves all that is in the other ring to the end of this one.
  void TakeAll(Link& p_other) {
    while (p_other.IsLinked()) p_other._next->InsertBefore(*this);
  }

 private:
  Link* _previous = this;
  Link* _next = this;
};

class TaskState;

/// One coroutine's wait for something. Lives in the coroutine's frame and leaves its list when that is destroyed.
class Wait : public Link {
 public:
  void Begin(TaskState& p_state) { _state = &p_state; }
  /// What was waited for has come. Leaves the list and goes on with the task; the wait is gone afterwards.
  void Resume();
  /// What was waited for was cancelled.
  void EndAsCancelled();
  /// Goes on with the task if the wait is over. False when it has to be asked again; else the wait is gone.
  bool Poll();

 protected:
  explicit Wait(bool p_outlivesCancelledTarget = false) : _outlivesCancelledTarget(p_outlivesCancelledTarget) {}
  ~Wait() = default;

 private:
  virtual bool IsOver() { return true; }

  TaskState* _state = nullptr;
  bool _outlivesCancelledTarget;
};

/// A task's place in a group.
struct Membership : Link {
  TaskState* state = nullptr;
};

/// What a task and its handles share. Outlives the coroutine for as long as there are handles.
class TaskState {
 public:
  TaskState();
  TaskState(const TaskState&) = delete;
  TaskState& operator=(const TaskState&) = delete;
  virtual ~TaskState();

  void AddReference() { ++_references; }
  void DropReference() {
    if (--_references == 0) delete this;
  }

  TaskStatus Status() const { return _status; }
  bool IsRunning() const { return _status == TaskStatus::Running; }
  const std::exception_ptr& Failure() const { return _failure; }
  /// The waiter takes the failure over; it won't be logged.
  void MarkObserved() { _observed = true; }

  void SetFrame(std::coroutine_handle<> p_frame) { _frame = p_frame; }
  void SetOrigin(const std::type_info& p_type) { _origin = &p_type; }
  void Resume();
  /// The coroutine stops at a wait. False when it was cancelled meanwhile: its frame is destroyed then, and the caller
  /// must touch nothing any more.
  bool Suspend();
  void Enter() { _executing = true; }
  bool WasCancelled() const { return _status == TaskStatus::Cancelled; }

  void Cancel();
  void Finish(TaskStatus p_status, std::exception_ptr p_failure);
  void AddWaiter(Wait& p_wait) { p_wait.InsertBefore(_waiters); }
  /// The task that is a part of this one while it waits for it, or null.
  void SetPart(TaskState* p_part) { _part = p_part; }

  Membership& ByOwner() { return _byOwner; }
  Membership& ByHost() { return _byHost; }

 private:
  /// Some of its code is on the call stack: its frame has to stay.
  bool IsExecuting() const { return _executing || (_part && _part->IsExecuting()); }
  /// Frees the frame and tells those who wait.
  void End();

  std::coroutine_handle<> _frame;
  const std::type_info* _origin = nullptr;  // for the log
  std::exception_ptr _failure;
  Link _waiters;
  Membership _amongAll;
  Membership _byOwner;
  Membership _byHost;
  TaskState* _part = nullptr;
  int _references = 0;
  TaskStatus _status = TaskStatus::Running;
  bool _executing = false;
  bool _ended = false;
  bool _observed = false;
};

template <class T>
class ResultState final : public TaskState {
 public:
  std::optional<T> result;
};
template <>
class ResultState<void> final : public TaskState {};

template <class State>
class StateHandle {
 public:
  StateHandle() = default;
  explicit StateHandle(State* p_state) : _state(p_state) {
    if (_state) _state->AddReference();
  }
  StateHandle(const StateHandle& p_other) : StateHandle(p_other._state) {}
  StateHandle(StateHandle&& p_other) noexcept : _state(std::exchange(p_other._state, nullptr)) {}
  StateHandle& operator=(StateHandle p_other) noexcept {
    std::swap(_state, p_other._state);
    return *this;
  }
  ~StateHandle() {
    if (_state) _state->DropReference();
  }
  State* operator->() const { return _state; }
  State& operator*() const { return *_state; }
  explicit operator bool() const { return _state != nullptr; }
  State* Get() const { return _state; }

 private:
  State* _state = nullptr;
};

struct PromiseBase;

}  // namespace detail

/// Several tasks that end together. Cancels them when it is destroyed.
class TaskGroup {
 public:
  TaskGroup() = default;
  TaskGroup(const TaskGroup&) = delete;
  TaskGroup& operator=(const TaskGroup&) = delete;
  ~TaskGroup() { CancelAll(); }

  template <class T>
  void Add(const Task<T>& p_task);
  void CancelAll();
  bool IsEmpty() const { return !_ring.IsLinked(); }

 private:
  friend struct detail::PromiseBase;

  detail::Link _ring;
};

/// Handle on a running or ended piece of work, with the value that it gives. Copies speak of the same task; the task
/// goes on when the last one is dropped.
template <class T>
class Task {
 public:
  using promise_type = detail::Promise<T>;
  using Shared = detail::ResultState<T>;

  /// No task: counts as ended.
  Task() = default;
  explicit Task(detail::StateHandle<Shared> p_state) : _state(std::move(p_state)) {}

  bool IsRunning() const { return _state && _state->IsRunning(); }
  TaskStatus State() const { return _state ? _state->Status() : TaskStatus::Done; }

  /// Ends the task where it waits. An ended one stays as it is.
  void Cancel() const {
    const auto state = _state;  // the handle may live in what the cancelled coroutine owns
    if (state) state->Cancel();
  }

  /// The value of a task that is done. Raises the task's error, or `InvalidOperation` while there is no value.
  std::add_lvalue_reference_t<const T> Result() const {
    if (_state && _state->Status() == TaskStatus::Failed) {
      _state->MarkObserved();
      std::rethrow_exception(_state->Failure());
    }
    if constexpr (!std::is_void_v<T>) {
      if (!_state || !_state->result) throw InvalidOperation("a task was asked for its result before it had one");
      return *_state->result;
    }
  }
  /// The error of a task that failed, or null. Asking takes it over: it won't be logged.
  std::exception_ptr Failure() const {
    if (!_state || _state->Status() != TaskStatus::Failed) return nullptr;
    _state->MarkObserved();
    return _state->Failure();
  }

  /// Waits for the end, however it comes: `co_await task.Ended()`.
  auto Ended() const;

  const detail::StateHandle<Shared>& Handle() const { return _state; }

 private:
  detail::StateHandle<Shared> _state;
};

/// Work that a host will start. See Component::StartRoutine.
class [[nodiscard("a routine does nothing until a host starts it")]] Routine {
 public:
  struct promise_type;

  explicit Routine(detail::StateHandle<detail::ResultState<void>> p_state) : _state(std::move(p_state)) {}
  Routine(Routine &&) = default;
  Routine& operator=(Routine&&) = default;
  ~Routine();

  /// Runs it up to its first wait.
  Task<> Start()&&;

 private:
  detail::StateHandle<detail::ResultState<void>> _state;
};

/// Ends the task that waits here: `co_await CancelThis()`.
struct CancelThis {};

namespace detail {

/// Base of what `co_await` works with; D has Ready(), Attach(TaskState&) and Take().
template <class D>
class Awaiter {
 public:
  explicit Awaiter(TaskState& p_state) : _task(&p_state) {}
  Awaiter(const Awaiter&) = delete;
  Awaiter& operator=(const Awaiter&) = delete;

  bool await_ready() { return !_task->WasCancelled() && static_cast<D*>(this)->Ready(); }
  void await_suspend(std::coroutine_handle<>) {
    if (_task->Suspend()) static_cast<D*>(this)->Attach(*_task);
  }
  decltype(auto) await_resume() { return static_cast<D*>(this)->Take(); }

 protected:
  TaskState& Waiting() const { return *_task; }

 private:
  TaskState* _task;
};

/// Waits for another task's end.
template <class T, bool Propagate, bool Owning>
class TaskAwaiter final : public Awaiter<TaskAwaiter<T, Propagate, Owning>>, Wait {
 public:
  TaskAwaiter(TaskState& p_state, StateHandle<ResultState<T>> p_target)
      : Awaiter<TaskAwaiter>(p_state), Wait(!Propagate), _target(std::move(p_target)) {}
  ~TaskAwaiter() {
    if constexpr (Owning) {
      this->Waiting().SetPart(nullptr);
      if (_target && _target->IsRunning()) {
        Unlink();
        _target->Cancel();
      }
    }
  }

  bool Ready() const {
    if (!_target) return true;
    if constexpr (Propagate) return _target->Status() == TaskStatus::Done || _target->Status() == TaskStatus::Failed;
    return !_target->IsRunning();
  }
  void Attach(TaskState& p_state) {
    if (_target->WasCancelled()) {  // only with Propagate
      p_state.Cancel();
      return;
    }
    if constexpr (Owning) p_state.SetPart(_target.Get());
    Begin(p_state);
    _target->AddWaiter(*this);
  }
  auto Take() {
    if constexpr (Propagate) {
      if (_target && _target->Status() == TaskStatus::Failed) {
        _target->MarkObserved();
        std::rethrow_exception(_target->Failure());
      }
      if constexpr (!std::is_void_v<T>) {
        if (!_target) throw InvalidOperation("waited for the value of a task that doesn't exist");
        if constexpr (Owning) {
          return T(std::move(*_target->result));
        } else {
          return T(*_target->result);
        }
      }
    }
  }

 private:
  StateHandle<ResultState<T>> _target;
};

template <class T>
struct EndedWait {
  StateHandle<ResultState<T>> target;
};

class CancelAwaiter final : public Awaiter<CancelAwaiter> {
 public:
  using Awaiter::Awaiter;
  bool Ready() const { return false; }
  void Attach(TaskState& p_state) { p_state.Cancel(); }
  void Take() {}
};

struct PromiseBase {
  template <class First, class... Rest>
  void BindOwner(TaskState& p_state, First& p_first, Rest&...) {
    if constexpr (std::derived_from<std::remove_cvref_t<First>, Referable>) JoinOwner(p_state, p_first);
  }
  static void JoinOwner(TaskState& p_state, const Referable& p_owner);

  std::exception_ptr failure;
};

template <class T>
struct PromiseReturn : PromiseBase {
  template <class U = T>
  void return_value(U&& p_value) {
    state->result.emplace(std::forward<U>(p_value));
  }
  StateHandle<ResultState<T>> state{new ResultState<T>()};
};
template <>
struct PromiseReturn<void> : PromiseBase {
  void return_void() {}
  StateHandle<ResultState<void>> state{new ResultState<void>()};
};

template <class T>
struct PromiseCommon : PromiseReturn<T> {
  using PromiseReturn<T>::state;

  struct FinalAwaiter {
    bool await_ready() noexcept { return false; }
    template <class P>
    void await_suspend(std::coroutine_handle<P> p_frame) noexcept {
      const auto state = p_frame.promise().state;
      const auto failure = std::move(p_frame.promise().failure);
      state->Finish(failure ? TaskStatus::Failed : TaskStatus::Done, failure);
    }
    void await_resume() noexcept {}
  };

  FinalAwaiter final_suspend() noexcept { return {}; }
  void unhandled_exception() { this->failure = std::current_exception(); }

  template <class U>
  auto await_transform(Task<U>&& p_task) {
    return TaskAwaiter<U, true, true>(*state, p_task.Handle());
  }
  template <class U>
  auto await_transform(const Task<U>& p_task) {
    return TaskAwaiter<U, true, false>(*state, p_task.Handle());
  }
  template <class U>
  auto await_transform(Task<U>& p_task) {
    return TaskAwaiter<U, true, false>(*state, p_task.Handle());
  }
  template <class U>
  auto await_transform(EndedWait<U> p_wait) {
    return TaskAwaiter<U, false, false>(*state, std::move(p_wait.target));
  }
  auto await_transform(Routine&& p_routine) {
    return TaskAwaiter<void, true, true>(*state, std::move(p_routine).Start().Handle());
  }
  auto await_transform(CancelThis) { return CancelAwaiter(*state); }
  /// Everything else tells how to wait for it: `auto Await(detail::TaskState&)`.
  template <class A>
  requires requires(A&& p_awaitable, TaskState& p_state) { std::forward<A>(p_awaitable).Await(p_state); }
  auto await_transform(A&& p_awaitable) { return std::forward<A>(p_awaitable).Await(*state); }
};

template <class T>
struct Promise : PromiseCommon<T> {
  Promise() { Begin(); }
  template <class First, class... Rest>
  explicit Promise(First& p_first, Rest&... p_rest) {
    Begin();
    this->BindOwner(*this->state, p_first, p_rest...);
  }

  Task<T> get_return_object() { return Task<T>(this->state); }
  std::suspend_never initial_suspend() noexcept { return {}; }

 private:
  void Begin() {
    this->state->SetFrame(std::coroutine_handle<Promise>::from_promise(*this));
    this->state->Enter();
  }
};

}  // namespace detail

struct Routine::promise_type : detail::PromiseCommon<void> {
  promise_type() { Begin(); }
  template <class First, class... Rest>
  explicit promise_type(First& p_first, Rest&... p_rest) {
    Begin();
    BindOwner(*state, p_first, p_rest...);
  }

  /// Its owner may be gone already. The frame can be freed from here on, and not while it is being made.
  struct Rest {
    detail::TaskState* state;
    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<>) const { state->Suspend(); }
    void await_resume() const noexcept {}
  };

  Routine get_return_object() { return Routine(state); }
  Rest initial_suspend() noexcept { return {state.Get()}; }

 private:
  void Begin() {
    state->SetFrame(std::coroutine_handle<promise_type>::from_promise(*this));
    state->Enter();
  }
};

template <class T>
auto Task<T>::Ended() const {
  return detail::EndedWait<T>{_state};
}

template <class T>
void TaskGroup::Add(const Task<T>& p_task) {
  if (!p_task.IsRunning()) return;
  auto& link = p_task.Handle()->ByHost();
  link.state = p_task.Handle().Get();
  link.InsertBefore(_ring);
}

/// Runs a function that gives back a task, and keeps the function (with all it captured) until the task ends:
///   StartTask([this, id = p_id]() -> Task<> { co_await Seconds(1); Open(id); });
template <class F>
auto StartTask(F p_function) -> std::invoke_result_t<F&> {
  if constexpr (std::is_same_v<std::invoke_result_t<F&>, Task<>>) {
    co_await p_function();
  } else {
    co_return co_await p_function();
  }
}
/// The same, ended with an owner.
template <class F>
auto StartTask(const Referable&, F p_function) -> std::invoke_result_t<F&> {
  if constexpr (std::is_same_v<std::invoke_result_t<F&>, Task<>>) {
    co_await p_function();
  } else {
    co_return co_await p_function();
  }
}

/// A task that something else ends: a server's answer, an event, a button. Completing it twice does nothing; dropping
/// the last copy of the completion cancels those who wait.
template <class T = void>
class Completion {
 public:
  Completion() : _state(new detail::ResultState<T>()), _promise(std::make_shared<Promise>(_state)) {}

  template <class... V>
  void Complete(V&&... p_value) const {
    if (!_state->IsRunning()) return;
    if constexpr (!std::is_void_v<T>) _state->result.emplace(std::forward<V>(p_value)...);
    const auto state = _state;
    state->Finish(TaskStatus::Done, nullptr);
  }
  void Fail(std::exception_ptr p_failure) const {
    const auto state = _state;
    if (state->IsRunning()) state->Finish(TaskStatus::Failed, std::move(p_failure));
  }
  void Cancel() const {
    const auto state = _state;
    state->Cancel();
  }
  bool IsRunning() const { return _state->IsRunning(); }

  orlax::Task<T> Task() const { return orlax::Task<T>(_state); }

 private:
  struct Promise {
    explicit Promise(detail::StateHandle<detail::ResultState<T>> p_state) : state(std::move(p_state)) {}
    ~Promise() { state->Cancel(); }
    detail::StateHandle<detail::ResultState<T>> state;
  };

  detail::StateHandle<detail::ResultState<T>> _state;
  std::shared_ptr<Promise> _promise;
};

}  // namespace orlax
