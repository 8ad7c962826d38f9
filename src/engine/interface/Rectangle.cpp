/*
 * Works out the size and place of an interface element from its anchors, pivot, size delta and
 * anchored position. The setters change these inputs and end in Follow, which sets the object's
 * local position and goes down to the children while sizes or pivots change. Because others may
 * move the object directly, TakeOverMove first turns such a move into anchored position, before
 * Follow can overwrite it. A real change of size is also told to the layout and to the listeners
 * of Resized.
 */
#include "engine/interface/Rectangle.h"

#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Graphic.h"
#include "engine/interface/LayoutPass.h"
#include "engine/interface/Mask.h"
#include "engine/scene/Layers.h"

namespace orlax {

namespace {

bool AreSame(Vector2 p_a, Vector2 p_b) {
  return p_a.x == p_b.x && p_a.y == p_b.y;
}

}  // namespace

Rectangle* Rectangle::Parent() const {
  const SceneObject* parent = Object().Parent();
  return parent ? parent->FindComponent<Rectangle>() : nullptr;
}

/// Whoever gave the object another local position meant to move the element.
void Rectangle::TakeOverMove() const {
  // _place holds the local position as last known here, so a difference is a move from outside.
  // Moved from x 10 to 25, the anchored position grows by 15. It is const and writes mutable
  // fields, so that AnchoredPosition can call it too.
  const Vector3 local = Object().LocalPosition();
  const Vector2 place{local.x, local.y};
  if (AreSame(place, _place)) return;
  _anchoredPosition += place - _place;
  _place = place;
}

/// Takes size and place from the parent's rectangle, and brings all below along.
void Rectangle::Follow() {
  // Without a parent rectangle the room is zero, and the size is then the size delta alone. In a
  // parent 200 wide with both pivots at 0.5, anchors 0 and 1 and a delta of -20 give a width of
  // 180; the anchor point and the origin are both 100, so the place is the anchored position.
  const Rectangle* parent = Parent();
  const Vector2 room = parent ? parent->_size : Vector2();
  const Vector2 origin = parent ? parent->_pivot * room : Vector2();
  const Vector2 size = (_anchorMax - _anchorMin) * room + _sizeDelta;
  const Vector2 anchor = (_anchorMin + (_anchorMax - _anchorMin) * _pivot) * room;
  const Vector2 place = anchor - origin + _anchoredPosition;
  if (!AreSame(place, _place)) {
    _place = place;
    Object().SetLocalPosition({place.x, place.y, Object().LocalPosition().z});
  }
  const bool isResized = !AreSame(size, _size);
  // Children depend on this size and pivot only, so a mere move ends here: their local positions
  // stay valid below the moved object.
  if (!isResized && AreSame(_pivot, _shownPivot)) return;
  _size = size;
  _shownPivot = _pivot;
  ++_sizeVersion;
  for (int i = 0; i < Object().ChildCount(); ++i) {
    Rectangle* child = Object().Child(i).FindComponent<Rectangle>();
    if (!child) continue;
    // Has to come before the child's Follow, which would otherwise overwrite a move given to the
    // child directly.
    child->TakeOverMove();
    child->Follow();
  }
  // A changed pivot moves the children but is no change of size, so neither the layout nor the
  // listeners hear of it. By now the children have their new sizes, and their own Resized came
  // first.
  if (!isResized) return;
  LayoutPass::NoteChange(*this);
  const LayoutPass::Placing outside(false);  // what listeners resize is a change of its own
  Resized.Raise();
}

void Rectangle::SetAnchors(Vector2 p_min, Vector2 p_max) {
  if (AreSame(_anchorMin, p_min) && AreSame(_anchorMax, p_max)) return;
  // An outside move is taken over while _place still belongs to the old anchors; Follow then
  // computes a new place.
  TakeOverMove();
  _anchorMin = p_min;
  _anchorMax = p_max;
  Follow();
}

void Rectangle::SetPivot(Vector2 p_pivot) {
  if (AreSame(_pivot, p_pivot)) return;
  TakeOverMove();
  _pivot = p_pivot;
  Follow();
}

Vector2 Rectangle::AnchoredPosition() const {
  TakeOverMove();
  return _anchoredPosition;
}

void Rectangle::SetAnchoredPosition(Vector2 p_position) {
  // Comes before the comparison here, since an outside move changes the very value that is
  // compared.
  TakeOverMove();
  if (AreSame(_anchoredPosition, p_position)) return;
  _anchoredPosition = p_position;
  Follow();
}

void Rectangle::SetSizeDelta(Vector2 p_delta) {
  if (AreSame(_sizeDelta, p_delta)) return;
  TakeOverMove();
  _sizeDelta = p_delta;
  Follow();
}

Vector2 Rectangle::OffsetMin() const {
  return AnchoredPosition() - _sizeDelta * _pivot;
}

Vector2 Rectangle::OffsetMax() const {
  return AnchoredPosition() + _sizeDelta * (Vector2{1, 1} - _pivot);
}

void Rectangle::SetOffsetMin(Vector2 p_offset) {
  // OffsetMin takes over an outside move on the way, so no call of its own is needed. Moving this
  // corner by s shrinks the delta by s and shifts the pivot by s times (1 - pivot), which leaves
  // OffsetMax as it was.
  const Vector2 shift = p_offset - OffsetMin();
  _sizeDelta = _sizeDelta - shift;
  _anchoredPosition += shift * (Vector2{1, 1} - _pivot);
  Follow();
}

void Rectangle::SetOffsetMax(Vector2 p_offset) {
  const Vector2 shift = p_offset - OffsetMax();
  _sizeDelta += shift;
  _anchoredPosition += shift * _pivot;
  Follow();
}

void Rectangle::SetSize(Axis p_axis, float p_size) {
  const Rectangle* parent = Parent();
  const float room = parent ? Along(parent->_size, p_axis) : 0;
  Vector2 delta = _sizeDelta;
  // The share that the anchors already span is taken off: 150 wanted in a parent of 200 with
  // anchors 0 and 1 makes a delta of -50.
  Along(delta, p_axis) = p_size - room * Along(_anchorMax - _anchorMin, p_axis);
  SetSizeDelta(delta);
}

void Rectangle::SetSize(Vector2 p_size) {
  const Rectangle* parent = Parent();
  const Vector2 room = parent ? parent->_size : Vector2();
  SetSizeDelta(p_size - room * (_anchorMax - _anchorMin));
}

void Rectangle::SetInset(Edge p_edge, float p_distance, float p_size) {
  const Axis axis = p_edge == Edge::Left || p_edge == Edge::Right ? Axis::Horizontal : Axis::Vertical;
  // Right and top are the far ends, as y grows upwards. There the distance counts backwards: 10
  // from the right with size 40 and pivot 0.5 puts the pivot at -10 - 20 = -30 from the anchor.
  const bool fromEnd = p_edge == Edge::Right || p_edge == Edge::Top;
  const float pivot = Along(_pivot, axis);
  const float anchor = fromEnd ? 1.0f : 0.0f;
  const float position = fromEnd ? -p_distance - p_size * (1 - pivot) : p_distance + p_size * pivot;
  TakeOverMove();
  const bool isThere = Along(_anchorMin, axis) == anchor && Along(_anchorMax, axis) == anchor &&
                       Along(_sizeDelta, axis) == p_size && Along(_anchoredPosition, axis) == position;
  if (isThere) return;  // most often, when a group lays out its children again
  Along(_anchorMin, axis) = Along(_anchorMax, axis) = anchor;
  Along(_sizeDelta, axis) = p_size;
  Along(_anchoredPosition, axis) = position;
  Follow();
}

void Rectangle::Fill(float p_left, float p_top, float p_right, float p_bottom) {
  // The anchored position is replaced below, but _place must match the object first. Otherwise
  // Follow could find its place unchanged and leave the object where someone had moved it.
  TakeOverMove();
  _anchorMin = {0, 0};
  _anchorMax = {1, 1};
  _sizeDelta = {-p_left - p_right, -p_top - p_bottom};
  _anchoredPosition = Vector2{p_left, p_bottom} + _sizeDelta * _pivot;
  Follow();
}

std::array<Vector3, 4> Rectangle::LocalCorners() const {
  const Rect area = Area();
  const Vector2 low = area.Min();
  const Vector2 high = area.Max();
  return {Vector3{low.x, low.y, 0}, Vector3{low.x, high.y, 0}, Vector3{high.x, high.y, 0}, Vector3{high.x, low.y, 0}};
}

std::array<Vector3, 4> Rectangle::WorldCorners() const {
  std::array<Vector3, 4> corners = LocalCorners();
  for (Vector3& corner : corners) corner = Object().ToWorld(corner);
  return corners;
}

const Rectangle::PartList& Rectangle::Parts() const {
  // The list is rebuilt only after the object's components have changed. The result refers to the
  // kept list, so a later call may refill it under a caller who still holds it.
  if (_partsVersion == Object().ComponentsVersion()) return _parts;
  _partsVersion = Object().ComponentsVersion();
  _parts.clear();
  for (Component* component : Object().Components()) {
    const Part part{component, dynamic_cast<ILayoutElement*>(component), dynamic_cast<ILayoutController*>(component),
                    dynamic_cast<Graphic*>(component)};
    // clear() empties the vector part alone; the single pointers are each set anew below, and
    // become null when such a component is gone.
    if (part.element || part.controller || part.graphic) _parts.push_back(part);
  }
  _parts.group = Object().FindComponent<CanvasGroup>();
  _parts.mask = Object().FindComponent<Mask>();
  _parts.canvas = Object().FindComponent<Canvas>();
  _parts.wishes = Object().FindComponent<LayoutElement>();
  _parts.keepsSides = Object().FindComponent<KeepsSides>() != nullptr;
  return _parts;
}

void Rectangle::OnWake() {
  TakeOverMove();
  Follow();
}

void Rectangle::OnEnable() {
  LayoutPass::NoteChange(*this);
}

void Rectangle::OnDisable() {
  LayoutPass::NoteChange(*this);
}

void Rectangle::OnTreeChange() {
  // Another parent means another room and origin, so size and place are computed again before the
  // canvas is told.
  TakeOverMove();
  Follow();
  Canvas::NoteChange(Object());
}

Rectangle& CreateRectangle(std::string p_name, SceneObject* p_parent) {
  SceneObject& object = SceneObject::Create(std::move(p_name), p_parent);
  object.SetLayer(p_parent ? p_parent->Layer() : Layers::Interface);
  auto& rectangle = object.AddComponent<Rectangle>();
  rectangle.OnTreeChange();  // an inactive one doesn't wake, but has its place all the same
  return rectangle;
}

}  // namespace orlax
