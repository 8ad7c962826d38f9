#pragma once

#include <functional>

namespace orlax {

/// The thread pool. Work takes values and gives back values, and touches nothing else. Most callers want
/// `co_await OnWorker(...)`.
namespace Workers {

void Run(std::function<void()> p_work);

/// Waits until nothing runs and nothing is queued. For tests and the end of the process.
void Finish();

}  // namespace Workers

}  // namespace orlax
