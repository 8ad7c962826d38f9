/*
 * Turns pointer events into clicks, slides and swipes, and ignores them while another finger is
 * down. A slide builds up over several calls: the press resets the click flag and the direction,
 * drags clear the flag and choose a direction, and the release reads the flag to tell a click from
 * the end of a slide. A swipe keeps no state and is judged at the release, from its time and its
 * way.
 */
#include "ui_kit/controls/SlidingObject.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/loop/Clock.h"
#include "foundation/picture/Utils.h"

namespace orlax {

namespace {

/// Two fingers mean something else.
bool IsAlone(const PointerEvent& p_event) {
  return std::ranges::all_of(Input::Current().Fingers(),
                             [&](const Finger& p_finger) { return p_finger.index == p_event.pointer; });
}

}  // namespace

Vector2 SlidingObject::WayOf(const PointerEvent& p_event) const {
  const Vector3 scale = Object().WorldScale();
  const Vector2 way = p_event.position - p_event.pressPosition;
  return {way.x / scale.x, way.y / scale.y};
}

bool SlidingObject::IsStillClick(const PointerEvent& p_event) {
  constexpr float distance = 0.2f;
  constexpr double seconds = 0.2;
  // Once lost, the flag stays lost until the next press, even if the finger returns. The time is
  // checked only during drags, so a press without one still clicks however long it lasts.
  _isStillConsideredAsClick &=
      WayOf(p_event).Length() < distance && Time::RealSinceStart() - p_event.pressTime < seconds;
  return _isStillConsideredAsClick;
}

void SlidingObject::OnPointerDown(const PointerEvent& p_event) {
  if (!IsAlone(p_event)) return;
  _isStillConsideredAsClick = true;
  _currentDirection = None;
  DownTouch.Raise();
}

void SlidingObject::OnDrag(const PointerEvent& p_event) {
  if (!IsAlone(p_event) || IsStillClick(p_event) || !_canSwipe) return;
  const Vector2 way = WayOf(p_event);
  if (_currentDirection == None) {
    if (std::abs(way.x) == std::abs(way.y)) return;
    const bool isHorizontal = std::abs(way.x) > std::abs(way.y);
    const Direction wanted = isHorizontal ? (way.x > 0 ? right : left) : (way.y > 0 ? up : down);
    // A direction that isn't allowed isn't kept, so a later drag of the same press may still
    // choose another.
    if (!(_SlideDirection & wanted)) return;
    _currentDirection = wanted;
  }
  // The direction stays for the whole slide, so `RightMoving` brings negative values once the
  // finger is back past its start.
  if (_currentDirection == left || _currentDirection == right) {
    (_currentDirection == left ? LeftMoving : RightMoving).Raise(way.x);
    HorizontalMoving.Raise(way.x);
  } else {
    (_currentDirection == up ? UpMoving : DownMoving).Raise(way.y);
    VerticalMoving.Raise(way.y);
  }
}

void SlidingObject::OnPointerUp(const PointerEvent& p_event) {
  if (!IsAlone(p_event)) return;
  if (_isStillConsideredAsClick) {
    if (_canClick) click.Raise();
    return;
  }
  if (!_canSwipe) return;
  const Vector2 way = WayOf(p_event);
  // The least time of a millisecond keeps the speed from being divided by zero.
  const double seconds = std::max(Time::RealSinceStart() - p_event.pressTime, 0.001);
  UpTouch.Raise();
  RollBackAnim.Raise(std::abs(way.x != 0 ? way.x : way.y) / static_cast<float>(seconds));
}

void SwipableObject::OnPointerUp(const PointerEvent& p_event) {
  constexpr double maxTimeToSwipe = 0.5, minTimeToSwipe = 0.13;
  constexpr float threshold = 0.15f, mostAcross = 0.3f;  // of the screen, which is 2 wide and 2 high
  const double seconds = Time::RealSinceStart() - p_event.pressTime;
  if (!IsAlone(p_event) || seconds > maxTimeToSwipe || seconds < minTimeToSwipe) return;
  const Vector2 way = ToScreenRatio(p_event.position) - ToScreenRatio(p_event.pressPosition);
  // Horizontal goes first: 0.2 to the right and 0.25 up is a swipe to the right, while 0.4 both
  // ways is none.
  if (std::abs(way.x) > threshold && std::abs(way.y) < mostAcross) {
    (way.x > 0 ? SwipeRightEvent : SwipeLeftEvent).Raise();
  } else if (std::abs(way.y) > threshold && std::abs(way.x) < mostAcross) {
    (way.y > 0 ? SwipeUpEvent : SwipeDownEvent).Raise();
  }
}

}  // namespace orlax
