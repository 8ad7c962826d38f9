#include "engine/core/ProcessWide.h"

#include <vector>

namespace orlax {

namespace {

std::vector<detail::Resettable*>& InUse() {
  static auto* inUse = new std::vector<detail::Resettable*>();  // outlives every static object
  return *inUse;
}

}  // namespace

void detail::Resettable::NoteFirstUse() {
  InUse().push_back(this);
}

void ResetProcessWideState() {
  // A destructor may use, and so make again, what was already reset.
  while (!InUse().empty()) {
    detail::Resettable* last = InUse().back();
    InUse().pop_back();
    last->Reset();
  }
}

}  // namespace orlax
