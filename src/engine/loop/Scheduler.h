#pragma once

#include "engine/loop/Task.h"
#include "engine/loop/Waits.h"

namespace orlax {

/// Knows all running tasks, and asks once per frame whose wait is over.
class Scheduler {
 public:
  static Scheduler& Current();

  Scheduler() = default;
  ~Scheduler();

  void Register(detail::Membership& p_task) { p_task.InsertBefore(_tasks); }
  /// How many are running.
  int TaskCount() const;
  void Keep(detail::WaitList p_list, detail::Wait& p_wait);
  /// Goes on with all whose wait is over, in order of waiting. What begins to wait meanwhile is asked next time.
  void Run(detail::WaitList p_list);

 private:
  detail::Link _tasks;
  detail::Link _waiting[2];
};

}  // namespace orlax
