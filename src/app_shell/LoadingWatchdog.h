#pragma once

#include "engine/core/Callback.h"
#include "engine/loop/Task.h"

namespace orlax {

/// Ends a loading that stands still: calls back once nothing has come for 30 seconds. Time in the background, during
/// which nothing can come, doesn't count.
class LoadingWatchdog final : public Referable {
 public:
  static constexpr double MaxLoadingTime = 30;

  LoadingWatchdog();

  void Start(Callback<> p_onTimeout);
  void Stop() { _watching.Cancel(); }
  bool IsRunning() const { return _watching.IsRunning(); }
  void NoteProgress();

 private:
  Task<> Watch(Callback<> p_onTimeout);

  double _lastProgress = 0;
  Task<> _watching;
};

}  // namespace orlax
