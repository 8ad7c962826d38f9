#pragma once

#include <cmath>
#include <optional>

#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "foundation/touch/GestureDetector.h"

namespace orlax {

/// Where two fingers are.
struct FingerPair {
  Finger first, second;

  Vector2 Centroid() const { return (first.position + second.position) / 2; }
  /// From the first to the second.
  Vector2 Way() const { return second.position - first.position; }
  bool HasFingersOf(const FingerPair& p_other) const {
    return first.touch == p_other.first.touch && second.touch == p_other.second.touch;
  }
};

/// Degrees by which the second finger went around the first, without a sign.
inline float Turn(const FingerPair& p_from, const FingerPair& p_to) {
  const Vector2 from = p_from.Way();
  const Vector2 to = p_to.Way();
  return std::abs(std::atan2(from.x * to.y - from.y * to.x, Dot(from, to))) * RadiansToDegrees;
}

/// Base of the gestures of two fingers. They begin once their test holds, and go on until one finger lifts, whatever
/// the test says then.
template <class TData>
class TwoFingerDetector : public GestureDetectorOf<TData> {
 public:
  void Enable() override {
    if (std::exchange(_enabled, true)) return;
    Input::Current().FingerDown.Add(*this, &TwoFingerDetector::OnFingerDown);
  }
  void Disable() override {
    Input::Current().FingerDown.Remove(*this, &TwoFingerDetector::OnFingerDown);
    _enabled = false;
    _detection.Cancel();
    SetActive(false);
  }
  void OnWake() override {
    const Screen& screen = Screen::Current();
    _screenSize = {static_cast<float>(screen.Width()), static_cast<float>(screen.Height())};
  }

 protected:
  /// Whether two fingers may begin the gesture from here.
  virtual bool MayBegin(const FingerPair&) const { return true; }
  /// The fingers of the moment; none ends the gesture.
  virtual std::optional<FingerPair> Pair() const {
    const auto& fingers = Input::Current().Fingers();
    return fingers.size() < 2 ? std::nullopt : std::optional<FingerPair>({fingers[0], fingers[1]});
  }
  /// Writes what the gesture tells, and says whether the fingers make it.
  virtual bool Look(const FingerPair& p_start, const FingerPair& p_last, const FingerPair& p_now) = 0;

  /// Pixels as shares of the screen's size at the start.
  Vector2 Normalised(Vector2 p_pixels) const { return {p_pixels.x / _screenSize.x, p_pixels.y / _screenSize.y}; }
  bool IsEnabled() const { return _enabled; }
  bool IsDetecting() const { return _detection.IsRunning(); }
  void Detect() {
    const auto pair = Pair();
    if (pair && !IsDetecting() && MayBegin(*pair)) _detection = this->StartRoutine(Follow(*pair));
  }

 private:
  void OnFingerDown(const Finger&) { Detect(); }
  /// One more step of the gesture, or its end.
  void SetActive(bool p_active) {
    const bool was = std::exchange(_active, p_active);
    if (p_active && !was) this->OnGestureBegin();
    if (p_active && was) this->OnGesturePerformed();
    if (!p_active && was) this->OnGestureEnd();
  }
  Routine Follow(FingerPair p_start) {
    FingerPair last = p_start;
    for (auto now = Pair(); now; now = Pair()) {
      if (!now->HasFingersOf(last)) p_start = last = *now;  // it goes on with another finger, without a jump
      if (Look(p_start, last, *now) || _active) SetActive(true);
      last = *now;
      co_await NextFrame();
    }
    SetActive(false);
  }

  Task<> _detection;
  Vector2 _screenSize;
  bool _active = false;
  bool _enabled = false;
};

}  // namespace orlax
