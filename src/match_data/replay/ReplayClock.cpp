/*
 * Works out the replay's time on demand from a start, the real seconds since then and the speed,
 * so that nothing has to tick.
 */
#include "match_data/replay/ReplayClock.h"

#include <cmath>

#include "engine/loop/Clock.h"

namespace orlax {

bool ReplayClock::Set(std::int64_t p_timestamp, float p_speed) {
  constexpr std::int64_t smallestMove = 1000;
  const float speed = p_speed < 0 ? _speed : p_speed;
  // At 10000 a set to 10999 is ignored, one to 11000 taken.
  if (_isSet && std::abs(p_timestamp - Now()) < smallestMove && speed == _speed) return false;
  _startTimestamp = p_timestamp;
  _startTime = Time::RealSinceStart();
  _speed = speed;
  _isSet = true;
  return true;
}

void ReplayClock::Reset() {
  _startTimestamp = 0;
  _isSet = false;
}

std::int64_t ReplayClock::Now() const {
  if (!_isSet) return 0;
  const double elapsed = (Time::RealSinceStart() - _startTime) * static_cast<double>(_speed) * 1000.0;
  // The cast cuts off decimals: without the small addition, 1999.9999999 would become 1999.
  return _startTimestamp + static_cast<std::int64_t>(elapsed + 1e-6);
}

}  // namespace orlax
