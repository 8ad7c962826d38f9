/*
 * Turns window events into calls on the scene objects under a finger or the mouse. Handle updates
 * the record of the pointer, finds the front element with HitsAt, lets Hover send the enter and
 * exit events, and then passes on to Press, Move, Lift or the scroll handlers. Press decides who
 * takes the click, the drag and the press itself; Move and Lift only work with those takers, so
 * they depend on a Press before them. The records live in one process-wide state, by pointer index
 * and button.
 */
#include "engine/interface/Pointers.h"

#include <algorithm>
#include <exception>
#include <map>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/CanvasRenderer.h"
#include "engine/interface/Graphic.h"
#include "engine/loop/Clock.h"
#include "engine/render/Camera.h"

namespace orlax {

namespace {

// --- Which elements lie under a point

/// A point of the screen in the plane of an object, and its distance from the camera.
struct PlanePoint {
  // In the object's own space, so it can be compared directly with the area of its rectangle.
  Vector2 point;
  float distance = 0;
};

// On a screen canvas the pixel only has to be brought into the object's space. Elsewhere a ray
// from the camera is cut with the object's plane, z = 0. There is no result without a camera, when
// the camera doesn't show the canvas's layer, or when the plane is parallel to the ray or not in
// front of it.
std::optional<PlanePoint> PointIn(const SceneObject& p_object, const Canvas& p_canvas, Vector2 p_screen) {
  const Matrix4 toLocal = p_object.LocalToWorld().Inverse();
  if (p_canvas.GetRenderer().onScreen) {
    const Vector3 point = toLocal.Point({p_screen.x, p_screen.y, 0});
    return PlanePoint{{point.x, point.y}, 0};
  }
  const Ref<Camera> camera = p_canvas.EventCamera();
  // The shift binds before the &, so this tests the one bit of the canvas's layer. Layer 5 needs
  // bit 5 in the camera's layers.
  if (!camera || !(camera->layers >> p_canvas.Object().Layer() & 1)) return {};
  const Ray ray = camera->ScreenRay(p_screen);
  const Vector3 origin = toLocal.Point(ray.origin);
  const Vector3 direction = toLocal.Direction(ray.direction);
  if (std::abs(direction.z) < 1e-7f) return {};
  // Where z becomes 0 along the ray: an origin at z 10 with a direction of -2 gives 5.
  const float distance = -origin.z / direction.z;
  if (distance <= 0) return {};
  const Vector3 point = origin + direction * distance;
  return PlanePoint{{point.x, point.y}, distance};
}

bool IsWithinMasks(const std::vector<CanvasRenderer::Clip>& p_clips, int p_clip, const Canvas& p_canvas,
                   Vector2 p_screen) {
  // Clips form a chain through their parents, and a negative index ends it. The point is worked
  // out anew for each mask, as each may be turned in its own way.
  for (int i = p_clip; i >= 0; i = p_clips[static_cast<std::size_t>(i)].parent) {
    const Rectangle& mask = *p_clips[static_cast<std::size_t>(i)].rectangle;
    const auto point = PointIn(mask.Object(), p_canvas, p_screen);
    if (!point || !mask.Area().Contains(point->point)) return false;
  }
  return true;
}

void AddHits(const Canvas& p_canvas, Vector2 p_screen, std::vector<TouchHit>& p_hits) {
  CanvasRenderer& renderer = p_canvas.GetRenderer();
  const auto& elements = renderer.Elements();
  // Backwards, because what is drawn later lies in front. HitsAt counts on this order within a
  // canvas.
  for (auto element = elements.rbegin(); element != elements.rend(); ++element) {
    const Graphic& graphic = *element->graphic;
    if (!graphic.IsTouchTarget()) continue;
    SceneObject& object = graphic.Object();
    const auto point = PointIn(object, p_canvas, p_screen);
    if (!point || !element->rectangle->Area().Contains(point->point)) continue;
    if (element->clip >= 0 && !IsWithinMasks(renderer.Clips(), element->clip, p_canvas, p_screen)) continue;
    if (!CanvasGroup::Over(object).blocksTouches) continue;
    p_hits.push_back({object, object.Layer(), const_cast<Canvas&>(p_canvas), point->distance});
  }
}

// --- Who gets an event

template <class F>
void Guard(const Component& p_component, F p_call) {
  // An exception is logged with its component and goes no further, so the other components of the
  // object still get the event.
  try {
    p_call();
  } catch (...) {
    Log::Exception(ClassNameOf(p_component) + ", on a pointer event", std::current_exception(), p_component);
  }
}

/// Whether an object takes a kind of event, and calls those of its components that do.
template <class Handler>
bool Offer(SceneObject& p_object, Event<const PointerEvent&> PointerTrigger::*p_notice,
           void (Handler::*p_operation)(const PointerEvent&), const PointerEvent* p_event) {
  // Without an event this only asks and calls nobody. The loop doesn't end at the first taker:
  // each active component that handles the event is called. A trigger without listeners doesn't
  // count, so it can't keep the event from the objects above.
  bool takes = false;
  for (Component* component : p_object.Components()) {
    if (!component->IsActiveAndEnabled()) continue;
    if (auto* trigger = dynamic_cast<PointerTrigger*>(component)) {
      if (!(trigger->*p_notice).HasListeners()) continue;
      takes = true;
      if (p_event) (trigger->*p_notice).Raise(*p_event);
    } else if (auto* handler = dynamic_cast<Handler*>(component)) {
      takes = true;
      if (p_event) Guard(*component, [&] { (handler->*p_operation)(*p_event); });
    }
  }
  return takes;
}

/// The nearest object from one upwards that takes a kind of event. Calls it when there is an event.
template <class Handler>
Ref<SceneObject> Nearest(const Ref<SceneObject>& p_from, Event<const PointerEvent&> PointerTrigger::*p_notice,
                         void (Handler::*p_operation)(const PointerEvent&), const PointerEvent* p_event) {
  Ref<SceneObject> object = p_from;
  while (object) {
    if (Offer<Handler>(*object, p_notice, p_operation, p_event)) return object;
    object = object->Parent();
  }
  return {};
}

// --- What each pointer does

struct Pointer {
  PointerEvent event;
  std::vector<Ref<SceneObject>> entered;  // the element under it, and all above that
  // The three takers can differ. For a button in a list, the button may take the press and the
  // click while the list takes the drag.
  Ref<SceneObject> downTaker;
  Ref<SceneObject> clickTaker;
  Ref<SceneObject> dragTaker;
  bool isDown = false;
};

struct State {
  // A finger has one record, under the left button; the mouse gets one for each button used.
  // Handle holds references to two records at once, which a map keeps valid when it grows.
  std::map<std::pair<int, MouseButton>, Pointer> pointers;
};
ProcessWide<State> s_state;

/// Pixels that a pointer may move before a click becomes a drag: about 1.5 millimetres.
float DragThreshold() {
  constexpr float Least = 8;
  // A density of 100 would give 6, so 8 is used; one of 300 gives 18.
  return std::max(Least, Screen::Current().Density() * 0.06f);
}

// Compares the chain of objects under the pointer with the one before. Objects in both hear
// nothing, so moving between two children doesn't make their parent exit and enter again. Exits
// come before enters, and an empty reference leaves everything.
void Hover(Pointer& p_pointer, const Ref<SceneObject>& p_over) {
  PointerEvent& event = p_pointer.event;
  event.over = p_over;
  std::vector<Ref<SceneObject>> now;
  for (Ref<SceneObject> object = p_over; object; object = object->Parent()) now.push_back(object);
  const auto before = std::exchange(p_pointer.entered, now);
  const auto isIn = [](const std::vector<Ref<SceneObject>>& p_list, const Ref<SceneObject>& p_object) {
    return std::ranges::find(p_list, p_object) != p_list.end();
  };
  for (const auto& object : before) {
    if (!object || isIn(now, object)) continue;
    Offer<IPointerExitHandler>(*object, &PointerTrigger::Exited, &IPointerExitHandler::OnPointerExit, &event);
  }
  for (const auto& object : now) {
    if (!object || isIn(before, object)) continue;
    Offer<IPointerEnterHandler>(*object, &PointerTrigger::Entered, &IPointerEnterHandler::OnPointerEnter, &event);
  }
}

void Press(Pointer& p_pointer) {
  PointerEvent& event = p_pointer.event;
  p_pointer.isDown = true;
  event.pressPosition = event.position;
  event.pressTime = Time::RealSinceStart();
  event.isDragging = false;
  event.pressed = event.over;
  // The takers of the click and the drag are looked up without an event, before the press is sent.
  // So whatever a press handler changes has no influence on this choice.
  p_pointer.clickTaker = Nearest<IPointerClickHandler>(event.over, &PointerTrigger::Clicked,
                                                       &IPointerClickHandler::OnPointerClick, nullptr);
  p_pointer.dragTaker = Nearest<IDragHandler>(event.over, &PointerTrigger::Dragged, &IDragHandler::OnDrag, nullptr);
  p_pointer.downTaker =
      Nearest<IPointerDownHandler>(event.over, &PointerTrigger::Pressed, &IPointerDownHandler::OnPointerDown, &event);
  const Ref<SceneObject> dragTaker = p_pointer.dragTaker;
  if (!dragTaker) return;
  // Done by hand rather than with Offer, since PointerTrigger has no event for a potential drag.
  for (Component* component : dragTaker->Components()) {
    auto* handler = component->IsActiveAndEnabled() ? dynamic_cast<IDragHandler*>(component) : nullptr;
    if (handler) Guard(*component, [&] { handler->OnPotentialDrag(event); });
  }
}

void LiftFrom(Pointer& p_pointer) {
  // Clearing the taker first makes sure that the release is sent once. When Move has already sent
  // it, Lift finds nobody here.
  const Ref<SceneObject> taker = std::exchange(p_pointer.downTaker, {});
  if (!taker) return;
  Offer<IPointerUpHandler>(*taker, &PointerTrigger::Released, &IPointerUpHandler::OnPointerUp, &p_pointer.event);
}

void Move(Pointer& p_pointer) {
  PointerEvent& event = p_pointer.event;
  if (!p_pointer.isDown || !p_pointer.dragTaker) return;
  if (!event.isDragging) {
    // Measured from where the press began, not from the last event, so that many small steps add
    // up to a drag.
    if (Distance(event.position, event.pressPosition) < DragThreshold()) return;
    event.isDragging = true;
    // Who drags a list doesn't press the button that the finger came down on.
    if (p_pointer.dragTaker != p_pointer.downTaker) {
      LiftFrom(p_pointer);
      p_pointer.clickTaker = {};
    }
    Offer<IDragHandler>(*p_pointer.dragTaker, &PointerTrigger::DragBegan, &IDragHandler::OnBeginDrag, &event);
  }
  // Asked again because the handlers of the drag's beginning have run in between.
  if (p_pointer.dragTaker) {
    Offer<IDragHandler>(*p_pointer.dragTaker, &PointerTrigger::Dragged, &IDragHandler::OnDrag, &event);
  }
}

// Sends the release, then the click, then the end of the drag. The click and drag takers are taken
// out of the record before the click is sent, and isDragging stays set until the end, so handlers
// can still read it.
void Lift(Pointer& p_pointer) {
  PointerEvent& event = p_pointer.event;
  p_pointer.isDown = false;
  LiftFrom(p_pointer);
  const Ref<SceneObject> clickTaker = std::exchange(p_pointer.clickTaker, {});
  const Ref<SceneObject> dragTaker = std::exchange(p_pointer.dragTaker, {});
  if (clickTaker) {
    // A click counts only when the pointer is lifted over the object that would have taken it at
    // the press. Another child of the same button will do, as the search goes upwards again.
    const auto under = Nearest<IPointerClickHandler>(event.over, &PointerTrigger::Clicked,
                                                     &IPointerClickHandler::OnPointerClick, nullptr);
    if (under == clickTaker) {
      Offer<IPointerClickHandler>(*clickTaker, &PointerTrigger::Clicked, &IPointerClickHandler::OnPointerClick, &event);
    }
  }
  if (event.isDragging && dragTaker) {
    Offer<IDragHandler>(*dragTaker, &PointerTrigger::DragEnded, &IDragHandler::OnEndDrag, &event);
  }
  event.isDragging = false;
  event.pressed = {};
}

Ref<SceneObject> FrontAt(Vector2 p_position) {
  const auto hits = Pointers::HitsAt(p_position);
  return hits.empty() ? Ref<SceneObject>() : hits.front().object;
}

}  // namespace

std::optional<Vector2> PointerEvent::PositionIn(const SceneObject& p_object) const {
  // There is also no position for an object that belongs to no canvas.
  const Canvas* canvas = Canvas::Of(p_object);
  if (!canvas) return {};
  const auto point = PointIn(p_object, *canvas, position);
  return point ? std::optional(point->point) : std::nullopt;
}

void Pointers::Start() {
  // The state also marks that the callback has been added. A second one would deliver each event
  // twice.
  if (s_state.Exists()) return;
  *s_state;
  orlax::Input::Current().Handled.Add(Callback<const WindowEvent&, int>(&Pointers::Handle));
}

void Pointers::Handle(const WindowEvent& p_event, int p_finger) {
  using Kind = WindowEvent::Kind;
  const bool isFinger = p_finger >= 0;
  // Depends on the order of the enum: kinds that come after Wheel are dropped.
  const bool isKnown = p_event.kind <= Kind::Wheel;
  if (!isKnown) return;
  if (p_event.kind == Kind::MouseLeft) {  // a drag goes on where it was when the mouse comes back
    Hover(s_state->pointers[{p_finger, MouseButton::Left}], {});
    return;
  }
  const bool isButton = p_event.kind == Kind::MouseDown || p_event.kind == Kind::MouseUp;
  // Buttons beyond the third count as the third. Events that name no button use the left one's
  // record.
  const auto button = isButton ? static_cast<MouseButton>(std::clamp(p_event.button, 0, 2)) : MouseButton::Left;

  Pointer& pointer = s_state->pointers[{p_finger, button}];
  PointerEvent& event = pointer.event;
  event.pointer = p_finger;
  event.button = button;
  const bool isNew = isFinger && p_event.kind == Kind::FingerDown;
  // A new finger has no earlier position; without this its first delta would be a jump from (0,
  // 0).
  event.delta = isNew ? Vector2() : p_event.position - event.position;
  event.position = p_event.position;
  // Otherwise the last turn of the wheel would still be in the events that follow.
  event.scroll = {};

  // The mouse is over a thing once, whichever of its buttons is used there.
  Pointer& hovering = s_state->pointers[{p_finger, MouseButton::Left}];
  hovering.event.pointer = p_finger;
  hovering.event.position = p_event.position;
  Hover(hovering, FrontAt(p_event.position));
  event.over = hovering.event.over;
  switch (p_event.kind) {
    case Kind::FingerDown:
    case Kind::MouseDown:
      Press(pointer);
      break;
    case Kind::FingerMoved:
      Move(pointer);
      break;
    case Kind::MouseMoved:
      // A move names no button, so each record of this pointer gets it, and whichever is held down
      // may begin or continue its drag.
      for (auto& [key, other] : s_state->pointers) {
        if (key.first != p_finger) continue;
        other.event.delta = event.delta;
        other.event.position = event.position;
        other.event.over = event.over;
        Move(other);
      }
      break;
    case Kind::FingerUp:
    case Kind::MouseUp:
      Lift(pointer);
      break;
    case Kind::Wheel:
      event.scroll = p_event.wheel;
      Nearest<IScrollHandler>(event.over, &PointerTrigger::Scrolled, &IScrollHandler::OnScroll, &event);
      break;
    default:
      break;
  }
  // A lifted finger is over nothing any more, while the mouse stays where it is. The record goes
  // last, because the references above point into it.
  if (p_event.kind != Kind::FingerUp) return;
  Hover(pointer, {});
  s_state->pointers.erase({p_finger, button});
}

std::vector<TouchHit> Pointers::HitsAt(Vector2 p_screenPosition) {
  std::vector<TouchHit> hits;
  for (const Canvas* canvas : Canvas::All()) AddHits(*canvas, p_screenPosition, hits);
  // Hits on the screen have distance 0 and come before those in the scene, which are always
  // further. The sort must be stable to keep the order of the canvases, and of the elements within
  // them, among equal distances.
  std::ranges::stable_sort(hits, {}, &TouchHit::distance);
  return hits;
}

}  // namespace orlax
