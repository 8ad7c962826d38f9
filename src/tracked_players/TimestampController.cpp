/*
 * Runs a playback clock and brings the registered sources along with it. The time is worked out at
 * the end of a frame from an anchor: a timestamp, the real time at which it was set, and a speed.
 * Seeks and changes of speed set a new anchor and then tell sources and listeners. A seek puts the
 * speed to 0, waits for the sources, and resumes; a newer seek makes an older one give up at its
 * next check. `Init` has to come first, as it starts the frame loop.
 */
#include "tracked_players/TimestampController.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"

namespace orlax {

namespace {

/// Ends with the source, too, and makes its errors the task's.
Task<> Request(Ref<ISeekable> p_seekable, std::int64_t p_timestamp, SeekMode p_seekMode) {
  // The `Ref` is taken by value because a coroutine keeps its own parameters, while the list that
  // the caller loops over is gone before the wait ends.
  if (p_seekable) co_await p_seekable->RequestSeek(p_timestamp, p_seekMode);
}

}  // namespace

bool TimestampControllerOptions::Equals(const Options* p_other) const {
  // Null, or options of another type, give null here and so count as unequal.
  const auto* other = dynamic_cast<const TimestampControllerOptions*>(p_other);
  return other && other->instanceId == instanceId && other->startTimestamp == startTimestamp &&
         other->clampValues == clampValues && other->logCallback == logCallback;
}

void TimestampController::Init(const Options* p_options) {
  const auto* options = dynamic_cast<const TimestampControllerOptions*>(p_options);
  if (!options) {
    Log::Error("TimestampControllerOptions is null", *this);
    return;
  }
  _instanceId = options->instanceId;
  _logCallback = options->logCallback;
  if (options->clampValues) {
    ClampValuesInfos range = *options->clampValues;
    // An open end is fixed once, at `Init`; it doesn't move on with the present.
    if (range.endTime < range.startTime) range.endTime = Time::UtcNow();
    _clampValues = std::make_shared<ClampValuesInfos>(range);
  }
  // A negative start speed keeps the field's value, which is 1 at first.
  StartFrom(options->startTimestamp, options->startSpeed >= 0 ? static_cast<float>(options->startSpeed) : _speed);
  TellListeners();
  _isInit = true;
  UpdateEachFrame();
}

// As the clock moves at the end of a frame, readers within one frame get the same time unless a
// seek comes between.
Task<> TimestampController::UpdateEachFrame() {
  while (true) {
    co_await EndOfFrame();
    UpdateTimestamp();
  }
}

void TimestampController::UpdateTimestamp() {
  // Measured from the anchor and not added up frame by frame, so rounding errors can't build up.
  // With a start of 10000, 2.5 real seconds at speed 2 give 10000 + 2500 * 2 = 15000.
  const double elapsed = (Time::RealSinceStart() - _timeWhenSettingTimestamp) * 1000;
  _currentTimestamp = _startTimestamp + static_cast<std::int64_t>(elapsed * static_cast<double>(_speed));
  if (!_clampValues) return;
  if (_currentTimestamp < _clampValues->startTime || _currentTimestamp > _clampValues->endTime) {
    // Holds for both ends of the range, and for a seek whose target lies outside it. The -1 lets
    // playback go on at the speed it had.
    SetTimestamp(_clampValues->startTime, -1);
  }
}

void TimestampController::SetTimestamp(std::int64_t p_timestamp, float p_speed, SeekMode p_seekMode) {
  _logCallback("(" + _instanceId + ") Seek → " + std::to_string(p_timestamp));
  Seek(p_timestamp, p_speed, p_seekMode);
}

Task<> TimestampController::Seek(std::int64_t p_timestamp, float p_speed, SeekMode p_seekMode) {
  // Whoever is called from here may start the next seek. This one is over then.
  const auto isReplaced = [this, seek = ++_seekCount] { return seek != _seekCount; };
  _seekRequests.CancelAll();
  if (p_speed >= 0) _pauseRequested = false;
  // Only the first in a row of seeks may note the speed. A later one would find the 0 that holds
  // the clock, and playback would stay paused afterwards.
  if (Status.Value() != TimestampStatus::Seeking) {
    _speedBeforeSeeking = _speed;
    _stoodBeforeSeeking = _speed == 0;
  }
  // A clock that stood has no other speed to keep than that of the seek that lets it go on.
  if (_stoodBeforeSeeking && p_speed >= 0) _speedBeforeSeeking = p_speed;
  StartFrom(p_timestamp, 0);

  if (!_seekables.empty()) {
    Status.SetValue(TimestampStatus::Seeking);
    std::vector<Task<>> requests;
    // Loops over a copy, since a source may register or unregister others while it is called. All
    // are asked before the first is awaited, so the seek lasts about as long as its slowest
    // source.
    for (const auto& seekable : std::vector(_seekables)) {
      if (isReplaced()) co_return;
      requests.push_back(Request(seekable, p_timestamp, p_seekMode));
      _seekRequests.Add(requests.back());
    }
    for (const Task<>& request : requests) {
      co_await request.Ended();
      if (isReplaced()) co_return;
      // The other sources play on.
      if (const auto failure = request.Failure()) Log::Exception("TimestampController.Seek", failure, *this);
    }
  }

  const float speed = p_speed >= 0 ? p_speed : _speedBeforeSeeking;
  StartFrom(p_timestamp, _pauseRequested ? 0 : speed);
  ForEachSeekable([&](ISeekable& p_seekable) {
    // If a source starts another seek from here, the rest are left out: the newer seek resumes
    // them itself.
    if (!isReplaced()) p_seekable.OnResume(p_timestamp, _speed);
  });
  if (!isReplaced()) TellListeners();
}

void TimestampController::SetSpeed(float p_speed) {
  // Noted before the early return, because the speed is already 0 during a seek and a pause would
  // otherwise be forgotten.
  _pauseRequested = p_speed == 0;
  if (p_speed == CurrentSpeed()) return;
  StartFrom(_currentTimestamp, p_speed);
  ForEachSeekable([&](ISeekable& p_seekable) { p_seekable.OnSpeedChanged(p_speed); });
  TellListeners();
}

// The three belong together. If only the speed changed, from 1 to 2 after two seconds, the new
// speed would count for the time already played and the clock would jump by 2000.
void TimestampController::StartFrom(std::int64_t p_timestamp, float p_speed) {
  _currentTimestamp = _startTimestamp = p_timestamp;
  _timeWhenSettingTimestamp = Time::RealSinceStart();
  _speed = p_speed;
}

void TimestampController::TellListeners() {
  Status.SetValue(_speed == 0 ? TimestampStatus::Pause : TimestampStatus::Play);
  _refreshTimestampEvent.Raise(_currentTimestamp, _speed);
}

void TimestampController::ForEachSeekable(const std::function<void(ISeekable&)>& p_call) {
  for (const auto& seekable : std::vector(_seekables)) {
    // Caught for each source, so that one that throws doesn't keep the call from those after it.
    try {
      if (seekable) p_call(*seekable);
    } catch (...) {
      Log::Exception("TimestampController", std::current_exception(), *this);
    }
  }
}

void TimestampController::RegisterToTimestampChanged(const Callback<std::int64_t, float>& p_callback,
                                                     bool p_refreshImmediately) {
  _refreshTimestampEvent.Add(p_callback);
  if (p_refreshImmediately) p_callback(_currentTimestamp, _speed);
}

void TimestampController::UnregisterSeekable(ISeekable& p_seekable) {
  // Takes out one entry; a source that was registered twice still takes part once.
  const auto found = std::ranges::find(_seekables, Ref<ISeekable>(p_seekable));
  if (found != _seekables.end()) _seekables.erase(found);
}

}  // namespace orlax
