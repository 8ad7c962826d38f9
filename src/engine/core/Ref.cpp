#include "engine/core/Ref.h"

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/loop/Task.h"

namespace orlax {

namespace detail {

void ThrowMissingObject(const std::type_info& p_type) {
  throw MissingObject("a reference to a " + ClassNameOf(p_type) + " was used, but there is no such object any more");
}

LifeHandle LifeOf(const Referable& p_object) {
  return p_object._life;
}

}  // namespace detail

Referable::Referable() : _life(new detail::Life{this, 0}) {}

Referable::Referable(const Referable&) : Referable() {}

Referable::~Referable() {
  EndReferences();
}

TaskGroup& Referable::Tasks() const {
  if (!_tasks) _tasks = std::make_unique<TaskGroup>();
  return *_tasks;
}

void Referable::EndReferences() {
  if (!_life.IsAlive()) return;
  // Ended tasks may still speak to the object while they tidy up, and even ask for this again.
  if (_tasks) _tasks->CancelAll();
  _life.End();
}

}  // namespace orlax
