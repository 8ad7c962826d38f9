#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/core/Event.h"
#include "engine/input/Input.h"
#include "engine/maths/Geometry.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

class Canvas;

/// A finger or the mouse over the interface. Positions are screen pixels, from the lower left corner.
struct PointerEvent {
  int pointer = 0;  // the finger's index, or -1 for the mouse
  MouseButton button = MouseButton::Left;
  Vector2 position;
  Vector2 pressPosition;
  Vector2 delta;   // since the last event
  Vector2 scroll;  // of the wheel or a trackpad
  bool isDragging = false;
  double pressTime = 0;   // real seconds since the start
  Ref<SceneObject> over;  // the front element under the pointer
  Ref<SceneObject> pressed;

  /// The pointer in the space of a rectangle; none when it looks along the rectangle's plane.
  std::optional<Vector2> PositionIn(const SceneObject& p_object) const;
};

// A component takes part in what it implements. An event goes to the nearest object, from the touched one upwards, that
// has a handler for it.
struct IPointerEnterHandler {
  virtual ~IPointerEnterHandler() = default;
  virtual void OnPointerEnter(const PointerEvent& p_event) = 0;
};
struct IPointerExitHandler {
  virtual ~IPointerExitHandler() = default;
  virtual void OnPointerExit(const PointerEvent& p_event) = 0;
};
struct IPointerDownHandler {
  virtual ~IPointerDownHandler() = default;
  virtual void OnPointerDown(const PointerEvent& p_event) = 0;
};
struct IPointerUpHandler {
  virtual ~IPointerUpHandler() = default;
  virtual void OnPointerUp(const PointerEvent& p_event) = 0;
};
struct IPointerClickHandler {
  virtual ~IPointerClickHandler() = default;
  virtual void OnPointerClick(const PointerEvent& p_event) = 0;
};
struct IDragHandler {
  virtual ~IDragHandler() = default;
  /// The pointer went down; it isn't known yet whether it will drag.
  virtual void OnPotentialDrag(const PointerEvent&) {}
  virtual void OnBeginDrag(const PointerEvent&) {}
  virtual void OnDrag(const PointerEvent& p_event) = 0;
  virtual void OnEndDrag(const PointerEvent&) {}
};
struct IScrollHandler {
  virtual ~IScrollHandler() = default;
  virtual void OnScroll(const PointerEvent& p_event) = 0;
};

/// Offers the pointer events of an element to anybody. It takes only those that somebody listens to; the others go on
/// to the objects above.
class PointerTrigger final : public Component {
 public:
  Event<const PointerEvent&> Entered;
  Event<const PointerEvent&> Exited;
  Event<const PointerEvent&> Pressed;
  Event<const PointerEvent&> Released;
  Event<const PointerEvent&> Clicked;
  Event<const PointerEvent&> DragBegan;
  Event<const PointerEvent&> Dragged;
  Event<const PointerEvent&> DragEnded;
  Event<const PointerEvent&> Scrolled;
};

/// A touch target under a point of the screen.
struct TouchHit {
  Ref<SceneObject> object;
  int layer = 0;
  Ref<Canvas> canvas;
  float distance = 0;  // from the camera, for those that stand in the scene
};

/// Brings fingers and mouse to the interface.
namespace Pointers {

/// Takes part in the input from now on. The first canvas calls it.
void Start();
/// One event of a finger, by its index, or of the mouse.
void Handle(const WindowEvent& p_event, int p_finger);

/// All touch targets under a point, front to back, on the screen and in the scene.
std::vector<TouchHit> HitsAt(Vector2 p_screenPosition);

}  // namespace Pointers

}  // namespace orlax
