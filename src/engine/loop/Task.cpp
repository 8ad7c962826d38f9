#include "engine/loop/Task.h"

#include "engine/core/Log.h"
#include "engine/loop/Scheduler.h"

namespace orlax {

namespace detail {

void Wait::Resume() {
  Unlink();
  const StateHandle<TaskState> state(_state);  // the last other handle may go meanwhile
  state->Resume();
}

void Wait::EndAsCancelled() {
  if (_outlivesCancelledTarget) {
    Resume();
    return;
  }
  Unlink();
  const StateHandle<TaskState> state(_state);
  state->Cancel();
}

bool Wait::Poll() {
  const StateHandle<TaskState> state(_state);
  state->Enter();  // the condition may cancel its own task, and needs its memory until it returns
  const bool isOver = IsOver();
  if (!state->Suspend()) return true;
  if (isOver) Resume();
  return isOver;
}

TaskState::TaskState() {
  _amongAll.state = _byOwner.state = _byHost.state = this;
  Scheduler::Current().Register(_amongAll);
}

TaskState::~TaskState() {
  if (_status != TaskStatus::Failed || _observed) return;
  Log::Exception(_origin ? "A task of " + ClassNameOf(*_origin) + " failed" : std::string("A task failed"), _failure);
}

void TaskState::Resume() {
  _executing = true;
  _frame.resume();  // may end the coroutine, and this state with it
}

bool TaskState::Suspend() {
  _executing = false;
  if (!WasCancelled()) return true;
  End();  // cancelled while it ran
  return false;
}

void TaskState::Cancel() {
  if (IsRunning()) {
    _status = TaskStatus::Cancelled;
    _byOwner.Unlink();
    _byHost.Unlink();
  }
  if (!WasCancelled() || _ended) return;
  if (!IsExecuting()) {
    End();
  } else if (_part) {
    _part->Cancel();  // which comes back here once it has left the stack
  }
}

void TaskState::Finish(TaskStatus p_status, std::exception_ptr p_failure) {
  _executing = false;
  if (IsRunning()) {  // else it was cancelled during its last steps
    _status = p_status;
    _failure = std::move(p_failure);
  }
  End();
}

void TaskState::End() {
  if (_ended) return;
  _ended = true;
  const StateHandle<TaskState> keep(this);
  if (_frame) std::exchange(_frame, nullptr).destroy();
  _amongAll.Unlink();
  _byOwner.Unlink();
  _byHost.Unlink();
  while (_waiters.IsLinked()) {
    auto& wait = *static_cast<Wait*>(_waiters.Next());
    if (WasCancelled()) {
      wait.EndAsCancelled();
    } else {
      wait.Resume();
    }
  }
}

void PromiseBase::JoinOwner(TaskState& p_state, const Referable& p_owner) {
  p_state.SetOrigin(typeid(p_owner));
  if (LifeOf(p_owner).IsAlive()) {
    p_state.ByOwner().InsertBefore(p_owner.Tasks()._ring);
  } else {
    p_state.Cancel();
  }
}

}  // namespace detail

void TaskGroup::CancelAll() {
  while (_ring.IsLinked()) {
    // Latest first: who waits for a semaphore's place ends before the one who would leave it to them.
    auto& membership = *static_cast<detail::Membership*>(_ring.Previous());
    membership.Unlink();
    membership.state->Cancel();
  }
}

Routine::~Routine() {
  if (_state) _state->Cancel();  // never started
}

Task<> Routine::Start() && {
  const auto state = std::exchange(_state, {});
  if (state->IsRunning()) state->Resume();
  return Task<>(state);
}

}  // namespace orlax
