#pragma once

#include <functional>
#include <memory>

namespace orlax {

/// The thread pool. Work takes values and gives back values, and touches nothing else. Most callers want
/// `co_await OnWorker(...)`.
namespace Workers {

void Run(std::function<void()> p_work);

/// Ends a large value there, if nobody else holds it. That can take longer than all that was done with it.
void Free(std::shared_ptr<const void> p_value);

/// Waits until nothing runs and nothing is queued. For tests and the end of the process.
void Finish();

}  // namespace Workers

}  // namespace orlax
