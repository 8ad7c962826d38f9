#pragma once

#include <algorithm>
#include <cstdint>

namespace orlax {

/// The frame's times, behind `Time`. Only the frame loop moves them on.
class FrameClock {
 public:
  static constexpr float FixedStep = 0.02f;

  static FrameClock& Current();

  FrameClock();
  ~FrameClock();

  void Advance(float p_longestFrame);
  /// Another clock was taken.
  void Restart();
  double Start() const { return _start; }

  float delta = 0;
  float unscaledDelta = 0;
  float scale = 1;
  double gameTime = 0;
  double realTime = 0;  // since the start, as of this frame: for what moves evenly from picture to picture
  std::int64_t frame = 0;

 private:
  double _start;
};

}  // namespace orlax
