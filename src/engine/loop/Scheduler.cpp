/*
 * Holds the ring of running tasks and one ring of waits for each list. Waits enter at the end of a
 * ring, and Run polls them from its front. The functions in detail pass requests on to the
 * scheduler, the clock and the workers.
 */
#include "engine/loop/Scheduler.h"

#include "engine/core/ProcessWide.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Workers.h"

namespace orlax {

namespace {
ProcessWide<Scheduler, Ending::Services> s_scheduler;
}

Scheduler& Scheduler::Current() {
  return *s_scheduler;
}

Scheduler::~Scheduler() {
  while (_tasks.IsLinked()) {
    auto& task = *static_cast<detail::Membership*>(_tasks.Next());
    // Leaves the ring first: Cancel may free the state, or put off its end while the task
    // executes, and the loop must still advance.
    task.Unlink();
    task.state->Cancel();
  }
}

int Scheduler::TaskCount() const {
  int count = 0;
  for (const detail::Link* task = _tasks.Next(); task != &_tasks; task = task->Next()) ++count;
  return count;
}

void Scheduler::Keep(detail::WaitList p_list, detail::Wait& p_wait) {
  p_wait.InsertBefore(_waiting[static_cast<int>(p_list)]);
}

void Scheduler::Run(detail::WaitList p_list) {
  detail::Link& waiting = _waiting[static_cast<int>(p_list)];
  // A ring of its own keeps waits that begin during this run out of it, so the loop ends.
  detail::Link now;
  now.TakeAll(waiting);
  while (now.IsLinked()) {
    auto& wait = *static_cast<detail::Wait*>(now.Next());
    // After true the wait is gone and must not be touched; after false it moves back to be asked
    // next time.
    if (!wait.Poll()) wait.InsertBefore(waiting);
  }
}

namespace detail {

void KeepWait(WaitList p_list, Wait& p_wait) {
  Scheduler::Current().Keep(p_list, p_wait);
}
std::int64_t CurrentFrame() {
  return Time::Frame();
}
double GameTime() {
  return Time::Now();
}
double RealTime() {
  return Time::RealSinceStart();
}
void RunOnWorker(std::function<void()> p_work) {
  Workers::Run(std::move(p_work));
}

}  // namespace detail

}  // namespace orlax
