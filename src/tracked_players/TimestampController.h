#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/loop/Task.h"
#include "foundation/Builder.h"
#include "foundation/Observable.h"

namespace orlax {

enum class TimestampStatus { Play = 0, Pause = 1, Seeking = 2 };

/// What a seek is for; the sources decide what they make of it.
enum class SeekMode { Main = 0, Follower = 1 };

/// A source that plays along with a `TimestampController`.
class ISeekable {
 public:
  virtual ~ISeekable() = default;
  /// Ends when the source stands at the timestamp. Cancelled when another seek takes its place.
  virtual Task<> RequestSeek(std::int64_t p_timestamp, SeekMode p_seekMode) = 0;
  /// All sources are there. Speed 0 means to stay paused.
  virtual void OnResume(std::int64_t p_timestamp, float p_speed) = 0;
  /// The speed changed without a seek; 0 means a pause.
  virtual void OnSpeedChanged(float p_speed) = 0;
};

/// Where playback starts again when it leaves the range. An end before the start means now.
struct ClampValuesInfos {
  std::int64_t startTime = 0;
  std::int64_t endTime = 0;
};

struct TimestampControllerOptions final : Options {
  std::string instanceId;
  std::int64_t startTimestamp = 0;
  int startSpeed = 1;
  std::shared_ptr<const ClampValuesInfos> clampValues;
  Callback<const std::string&> logCallback;

  /// The speed doesn't count, and a range equals only itself.
  bool Equals(const Options* p_other) const override;
};

/// The clock of a playback: a match time in milliseconds that goes on with real time at some speed, and can be sought.
/// A seek holds it at its target until all sources have arrived there.
class TimestampController final : public IBuildable {
 public:
  Observable<TimestampStatus> Status;

  void Init(const Options* p_options) override;

  /// Starts a seek, in place of a running one. A negative speed keeps the speed from before the seek.
  void SetTimestamp(std::int64_t p_timestamp, float p_speed, SeekMode p_seekMode = SeekMode::Main);
  /// A pause asked for during a seek holds when the seek ends. Another speed only lasts until then.
  void SetSpeed(float p_speed);

  /// Called with the timestamp and the speed after each seek and each change of speed.
  void RegisterToTimestampChanged(const Callback<std::int64_t, float>& p_callback, bool p_refreshImmediately);
  void UnRegisterToTimestampsRefresh(const Callback<std::int64_t, float>& p_callback) {
    _refreshTimestampEvent.Remove(p_callback);
  }

  /// A source takes part until it is unregistered or ends.
  template <std::derived_from<Referable> T>
  requires std::derived_from<T, ISeekable>
  void RegisterSeekable(T& p_seekable) { _seekables.emplace_back(p_seekable); }
  void UnregisterSeekable(ISeekable& p_seekable);

  /// As of the end of the last frame; -1 before `Init`.
  std::int64_t CurrentTimestamp() const { return _isInit ? _currentTimestamp : -1; }
  /// -1 before `Init`.
  float CurrentSpeed() const { return _isInit ? _speed : -1; }

 private:
  Task<> UpdateEachFrame();
  void UpdateTimestamp();
  Task<> Seek(std::int64_t p_timestamp, float p_speed, SeekMode p_seekMode);
  void StartFrom(std::int64_t p_timestamp, float p_speed);
  void TellListeners();
  void ForEachSeekable(const std::function<void(ISeekable&)>& p_call);

  bool _isInit = false;
  std::string _instanceId;
  Callback<const std::string&> _logCallback;
  std::shared_ptr<const ClampValuesInfos> _clampValues;
  Event<std::int64_t, float> _refreshTimestampEvent;
  std::vector<Ref<ISeekable>> _seekables;

  std::int64_t _currentTimestamp = 0;
  std::int64_t _startTimestamp = 0;      // where the clock was...
  double _timeWhenSettingTimestamp = 0;  // ...at this real time
  float _speed = 1;

  TaskGroup _seekRequests;
  int _seekCount = 0;
  float _speedBeforeSeeking = 1;
  bool _stoodBeforeSeeking = false;
  bool _pauseRequested = false;
};

}  // namespace orlax
