#include "engine/core/ProcessWide.h"

#include <algorithm>
#include <array>
#include <vector>

namespace orlax {

namespace {

using States = std::vector<detail::Resettable*>;  // in order of their first use

/// By their ending.
std::array<States, 3>& InUse() {
  static auto* inUse = new std::array<States, 3>();  // outlives every static object
  return *inUse;
}

}  // namespace

void detail::Resettable::NoteFirstUse(Ending p_ending) {
  InUse()[static_cast<std::size_t>(p_ending)].push_back(this);
}

void ResetProcessWideState() {
  // A destructor may use, and so make again, what was already reset.
  const auto next = [] { return std::ranges::find_if_not(InUse(), &States::empty); };
  for (auto states = next(); states != InUse().end(); states = next()) {
    detail::Resettable* last = states->back();
    states->pop_back();
    last->Reset();
  }
}

}  // namespace orlax
