#pragma once

#include "engine/core/Event.h"
#include "engine/interface/Pointers.h"

namespace orlax {

/// An element that is slid with one finger, in a direction that the first movement chooses, or clicked.
class SlidingObject final : public Component,
                            public IPointerDownHandler,
                            public IPointerUpHandler,
                            public IDragHandler {
 public:
  enum Direction : unsigned { None = 0, up = 1, right = 2, down = 4, left = 8 };

  unsigned _SlideDirection = up | right | down | left;  // those that are allowed
  bool _canSwipe = true;
  bool _canClick = true;

  Event<> click;
  /// Units of the element since the press, positive to the right and upwards.
  Event<float> HorizontalMoving;
  Event<float> VerticalMoving;
  /// The same, each for one direction of the slide, and before those.
  Event<float> UpMoving, RightMoving, DownMoving, LeftMoving;
  Event<> DownTouch;
  Event<> UpTouch;
  /// After a slide: how fast it was, in units a second.
  Event<float> RollBackAnim;

  void OnPointerDown(const PointerEvent& p_event) override;
  void OnDrag(const PointerEvent& p_event) override;
  void OnPointerUp(const PointerEvent& p_event) override;

 private:
  Vector2 WayOf(const PointerEvent& p_event) const;
  bool IsStillClick(const PointerEvent& p_event);

  Direction _currentDirection = None;
  bool _isStillConsideredAsClick = true;
};

/// An element that is swiped: a quick movement, told once when the finger lifts. It doesn't scroll what lies behind.
class SwipableObject final : public Component,
                             public IPointerDownHandler,
                             public IPointerUpHandler,
                             public IDragHandler {
 public:
  Event<> SwipeLeftEvent;
  Event<> SwipeRightEvent;
  Event<> SwipeUpEvent;
  Event<> SwipeDownEvent;

  void OnPointerDown(const PointerEvent&) override {}
  void OnDrag(const PointerEvent&) override {}
  void OnPointerUp(const PointerEvent& p_event) override;
};

}  // namespace orlax
