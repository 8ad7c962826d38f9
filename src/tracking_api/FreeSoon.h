#pragma once

#include <memory>

#include "engine/loop/Waits.h"

namespace orlax {

/// Frees an object at the end of the frame, once the calls that may run inside it have returned.
template <class T>
Task<> FreeSoon(std::unique_ptr<T>) {
  co_await EndOfFrame();
}

}  // namespace orlax
