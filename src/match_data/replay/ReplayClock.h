#pragma once

#include <cstdint>

namespace orlax {

/// The time of a replay, in Unix milliseconds: runs from a start at a speed; 0 until it is set.
class ReplayClock {
 public:
  /// False, and nothing changes, for less than a second's move at the same speed. A negative speed keeps the old one.
  bool Set(std::int64_t p_timestamp, float p_speed);
  void Reset();
  std::int64_t Now() const;
  bool IsRunning() const { return _isSet && _speed > 0; }

 private:
  std::int64_t _startTimestamp = 0;
  double _startTime = 0;  // real time, in seconds
  float _speed = 1;
  bool _isSet = false;
};

}  // namespace orlax
