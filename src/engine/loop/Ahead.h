#pragma once

#include <chrono>
#include <future>
#include <memory>
#include <utility>

#include "engine/loop/Workers.h"

namespace orlax {

/// Something that a worker makes before it is needed:
///
///   Ahead<Image> _sky;
///   _sky.Start([hour] { return DrawSky(hour); });  // while the match loads
///   ...
///   Show(_sky.Get());
///
/// - Only the first `Start` counts.
/// - `Get` waits for the worker, and raises what the work raised. It comes after `Start`.
/// - The work takes values, as `Workers` tells, and goes on when nobody wants it any more.
///
/// Tasks, which can wait without holding up the frame, use `co_await OnWorker(...)` instead.
template <class T>
class Ahead {
 public:
  template <class F>
  void Start(F p_work) {
    if (_result.valid()) return;
    const auto task = std::make_shared<std::packaged_task<T()>>(std::move(p_work));
    _result = task->get_future().share();
    Workers::Run([task] { (*task)(); });
  }

  bool IsReady() const {
    return _result.valid() && _result.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
  }
  decltype(auto) Get() const { return _result.get(); }

 private:
  std::shared_future<T> _result;
};

}  // namespace orlax
