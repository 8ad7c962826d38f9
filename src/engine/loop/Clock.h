#pragma once

#include <atomic>
#include <cstdint>
#include <memory>

namespace orlax {

/// Where all time comes from. The application reads the system's clocks; a test moves its own.
class IClock {
 public:
  virtual ~IClock() = default;
  /// Seconds that only grow, also while the application sleeps.
  virtual double Monotonic() const = 0;
  /// Unix time in milliseconds.
  virtual std::int64_t WallMilliseconds() const = 0;
  /// Minutes that local time is ahead of UTC at an instant.
  virtual int UtcOffsetMinutes(std::int64_t p_unixMilliseconds) const = 0;
};

std::unique_ptr<IClock> MakeSystemClock();

/// Stands still until it is told to go on. Other threads may read it meanwhile.
class ManualClock final : public IClock {
 public:
  double Monotonic() const override { return _seconds; }
  std::int64_t WallMilliseconds() const override { return _wallStart + static_cast<std::int64_t>(_seconds * 1000.0); }
  int UtcOffsetMinutes(std::int64_t) const override { return _utcOffset; }

  void Advance(double p_seconds) { _seconds = _seconds + p_seconds; }
  void SetWall(std::int64_t p_unixMilliseconds) {
    _wallStart = p_unixMilliseconds - static_cast<std::int64_t>(_seconds * 1000.0);
  }
  void SetUtcOffset(int p_minutes) { _utcOffset = p_minutes; }

 private:
  std::atomic<double> _seconds = 0.0;
  std::atomic<std::int64_t> _wallStart = 1'750'000'000'000;
  int _utcOffset = 0;
};

/// The time as scene code sees it. Main thread only, but for `RealSinceStart` and `UtcNow`.
namespace Time {

/// Seconds that this frame lasts, scaled; what movement and animation go by.
float Delta();
/// The same without the time scale.
float UnscaledDelta();
/// Seconds of one fixed step.
float FixedDelta();
/// Scaled seconds since the start, as of this frame.
double Now();
/// Real seconds since the start. Goes on within a frame, and while the application is in the background.
double RealSinceStart();
/// Unix time in milliseconds.
std::int64_t UtcNow();
/// Minutes that the device's local time is ahead of UTC at an instant.
int UtcOffsetMinutes(std::int64_t p_unixMilliseconds);
/// Number of the frame; grows by one with each.
std::int64_t Frame();

float Scale();
void SetScale(float p_scale);

/// Takes another clock. Whoever gives it keeps it alive until the next call or reset.
void UseClock(IClock& p_clock);

}  // namespace Time

}  // namespace orlax
