/*
 * Serves two kinds of time: values that stand still within a frame, and live readings from the
 * clock in use. Advance derives the frame's values once from a live reading, and the Time
 * functions hand them out. The clock's pointer is atomic because other threads may read the time
 * while it is exchanged.
 */
#include "engine/loop/Clock.h"

#include <atomic>
#include <chrono>
#include <ctime>

#include "engine/core/ProcessWide.h"
#include "engine/loop/FrameClock.h"

namespace orlax {

namespace {

class SystemClock final : public IClock {
 public:
  double Monotonic() const override {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);  // goes on while the device sleeps
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
  }
  std::int64_t WallMilliseconds() const override {
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
  }
  int UtcOffsetMinutes(std::int64_t p_unixMilliseconds) const override {
    const std::time_t seconds = p_unixMilliseconds / 1000;
    std::tm local{};
    localtime_r(&seconds, &local);
    // The offset comes in seconds and holds for the given instant, daylight saving included: 7200
    // gives 120.
    return static_cast<int>(local.tm_gmtoff / 60);
  }
};

const SystemClock s_systemClock;
std::atomic<const IClock*> s_clock = &s_systemClock;

ProcessWide<FrameClock> s_frame;

}  // namespace

std::unique_ptr<IClock> MakeSystemClock() {
  return std::make_unique<SystemClock>();
}

FrameClock& FrameClock::Current() {
  return *s_frame;
}

FrameClock::FrameClock() : _start(s_clock.load()->Monotonic()) {}
FrameClock::~FrameClock() {
  // A clock given to UseClock may not live longer than this object, so the system's takes its
  // place again.
  s_clock = &s_systemClock;
}

void FrameClock::Advance(float p_longestFrame) {
  const double now = Time::RealSinceStart();
  // Needs the previous realTime, so that is replaced only afterwards. With a limit of 1/3, a stall
  // of 5 s gives 0.333 here, while realTime moves by the full 5.
  unscaledDelta = std::clamp(static_cast<float>(now - realTime), 0.0f, p_longestFrame);
  realTime = now;
  delta = unscaledDelta * scale;
  gameTime += static_cast<double>(delta);
  ++frame;
}

void FrameClock::Restart() {
  _start = s_clock.load()->Monotonic();
  // The new clock counts from its own origin, so the next frame is measured from here. Game time
  // and frame number go on.
  realTime = 0;
}

float Time::Delta() {
  return s_frame->delta;
}
float Time::UnscaledDelta() {
  return s_frame->unscaledDelta;
}
float Time::FixedDelta() {
  return FrameClock::FixedStep;
}
double Time::Now() {
  return s_frame->gameTime;
}
double Time::RealSinceStart() {
  return s_clock.load()->Monotonic() - s_frame->Start();
}
std::int64_t Time::UtcNow() {
  return s_clock.load()->WallMilliseconds();
}
int Time::UtcOffsetMinutes(std::int64_t p_unixMilliseconds) {
  return s_clock.load()->UtcOffsetMinutes(p_unixMilliseconds);
}
std::int64_t Time::Frame() {
  return s_frame->frame;
}
float Time::Scale() {
  return s_frame->scale;
}
void Time::SetScale(float p_scale) {
  // A negative scale would turn game time back; zero halts it while unscaled time goes on.
  s_frame->scale = std::max(p_scale, 0.0f);
}

void Time::UseClock(IClock& p_clock) {
  // Has to come before Restart, which reads its start from the clock in use.
  s_clock = &p_clock;
  s_frame->Restart();
}

}  // namespace orlax
