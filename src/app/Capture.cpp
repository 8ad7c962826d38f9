/*
 * Runs the application without a person and gives back a picture of it. ReadGesture turns the text
 * of --tap and --drag into gestures with a time, and RunCapture performs them while it steps the
 * frame loop up to the moment of the picture. Normally a manual clock moves on by a sixtieth of a
 * second for each step, so that the picture doesn't depend on the machine's speed; a plan in real
 * time follows the system's clock instead. The static clocks are shared by all calls.
 */
#include "app/Capture.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <optional>
#include <thread>

#include "engine/core/Error.h"
#include "engine/interface/Hand.h"
#include "engine/loop/Clock.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Workers.h"
#include "engine/render/Drawing.h"

namespace orlax {

namespace {

/// Numbers with commas between them; none when there is anything else.
std::optional<std::vector<float>> ReadNumbers(std::string_view p_text) {
  std::vector<float> numbers;
  for (const char* next = p_text.data(); const char* end = p_text.data() + p_text.size();) {
    float& number = numbers.emplace_back();
    const auto [rest, error] = std::from_chars(next, end, number);
    // A number has to end at a comma or at the end of the text, so "0.5,0.9" gives two, and "0.5,
    // 0.9" none, as from_chars skips no spaces. After a last comma there is nothing left to read,
    // which is an error too.
    if (error != std::errc() || (rest != end && *rest != ',')) return {};
    if (rest == end) return numbers;
    next = rest + 1;
  }
  return {};
}

void Do(const CaptureGesture& p_gesture) {
  if (p_gesture.isDrag) {
    Hand::Drag(p_gesture.from, p_gesture.to);
  } else if (p_gesture.text.empty()) {
    Hand::Tap(p_gesture.from);
  } else {
    Hand::Tap(p_gesture.text);
  }
}

}  // namespace

CaptureGesture ReadGesture(const std::string& p_text, bool p_isDrag) {
  CaptureGesture gesture;
  gesture.isDrag = p_isDrag;
  // The last @ counts, so that a text may contain one: a@b@3 taps "a@b" after 3 seconds.
  const auto at = p_text.rfind('@');
  const auto time = at == std::string::npos ? std::nullopt : ReadNumbers(std::string_view(p_text).substr(at + 1));
  if (!time || time->size() != 1 || time->front() < 0) {
    throw ArgumentError("when does " + p_text + " happen? Its time is missing: " + p_text.substr(0, at) + "@SECONDS");
  }
  gesture.at = time->front();
  const std::string what = p_text.substr(0, at);
  const auto places = ReadNumbers(what);
  const std::size_t wanted = p_isDrag ? 4 : 2;
  // Only the right count of numbers makes a place. --tap 15@2 has one number, so it looks for the
  // text 15.
  if (places && places->size() == wanted) {
    gesture.from = {(*places)[0], (*places)[1]};
    gesture.to = p_isDrag ? Vector2{(*places)[2], (*places)[3]} : gesture.from;
  } else if (p_isDrag) {
    throw ArgumentError("a drag needs two places, as 0.2,0.5,0.8,0.5@1, not " + p_text);
  } else {
    gesture.text = what;
  }
  return gesture;
}

Image RunCapture(const CapturePlan& p_plan, const std::function<void()>& p_open,
                 const std::function<bool()>& p_isLoading, const std::function<bool()>& p_isWaiting) {
  // For whatever still asks for the time at the end
  static ManualClock clock;
  static const std::unique_ptr<IClock> realClock = MakeSystemClock();
  const double speed = p_plan.isRealTime ? 1 : p_plan.speed;
  Time::UseClock(p_plan.isRealTime ? *realClock : clock);
  p_open();
  std::vector<CaptureGesture> gestures = p_plan.gestures;
  // Stable, so that gestures with the same time happen in the order they were given. The loop then
  // passes through them once.
  std::ranges::stable_sort(gestures, {}, &CaptureGesture::at);
  constexpr double frame = 1.0 / 60;
  bool isMatch = false;
  auto next = gestures.begin();
  const auto isCounting = [&] { return p_plan.whileLoading || !p_isLoading(); };
  constexpr double longestWait = 20;  // seconds
  // What doesn't come for so long isn't waited for again, until some of it does.
  double lastComplete = realClock->Monotonic();
  // Goes on while something loads, even when at is 0. Gestures that are due only after at are left
  // out: with --at 2, a tap at 3 never happens.
  for (double time = 0; time < p_plan.at || !isCounting();) {
    if (!p_isWaiting()) {
      lastComplete = realClock->Monotonic();
    } else if (realClock->Monotonic() - lastComplete < longestWait) {
      // Steps without moving the manual clock on, so that waiting takes no time in the picture.
      // After 20 seconds the loop runs on regardless, and it waits again only once p_isWaiting has
      // been false.
      FrameLoop::Current().Step();
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
      continue;
    }
    for (; next != gestures.end() && isCounting() && next->at <= time; ++next) Do(*next);
    const double begin = realClock->Monotonic();
    clock.Advance(frame);
    Workers::Finish();
    FrameLoop::Current().Step();
    // The match comes over the network, which needs its time.
    isMatch = isMatch || p_isLoading();
    // Once something has loaded, each frame sleeps: a whole frame during loading, later about 8 ms
    // at a speed of 2.
    if (isMatch) std::this_thread::sleep_for(std::chrono::duration<double>(p_isLoading() ? frame : frame / speed));
    // Real time counts what the frame took, its sleep included; otherwise each counts a sixtieth,
    // so --at 2 takes about 120 frames.
    if (isCounting()) time += p_plan.isRealTime ? realClock->Monotonic() - begin : frame;
  }
  Drawing::Current().Start();
  for (int i = 0; i < 2; ++i) FrameLoop::Current().Step();
  return Drawing::Current().Capture();
}

}  // namespace orlax
