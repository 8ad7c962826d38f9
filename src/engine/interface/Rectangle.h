#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/maths/Geometry.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

enum class Axis : std::uint8_t { Horizontal, Vertical };
enum class Edge : std::uint8_t { Left, Right, Top, Bottom };

/// The part of a vector that belongs to an axis.
constexpr float& Along(Vector2& p_vector, Axis p_axis) {
  return p_axis == Axis::Horizontal ? p_vector.x : p_vector.y;
}
constexpr float Along(const Vector2& p_vector, Axis p_axis) {
  return p_axis == Axis::Horizontal ? p_vector.x : p_vector.y;
}

class Canvas;
class CanvasGroup;
class Graphic;
class ILayoutElement;
class ILayoutController;
class LayoutElement;
class Mask;

/// What the layout keeps at each element.
struct LayoutState {
  bool changed[2] = {true, true};  // it or something below, since it was last laid out along an axis
  bool renewed = true;             // the same, since then begun, and not by the layout itself
  bool queued = false;
  std::array<float, 6> wishes{};  // what it asked for then
};

/// The place and size of an interface element, relative to the rectangle of its parent object.
///
/// Anchors are shares of the parent's rectangle. Where both anchors are equal, the element has a size of its own; where
/// they differ, it stretches along with the parent. All values agree at any time: whoever sets one may read the others
/// in the next line.
///
/// The object's local position follows: it is where the pivot stands, seen from the parent's pivot. Setting it moves
/// the element.
class Rectangle final : public Component {
 public:
  Vector2 AnchorMin() const { return _anchorMin; }
  Vector2 AnchorMax() const { return _anchorMax; }
  Vector2 Pivot() const { return _pivot; }
  void SetAnchorMin(Vector2 p_anchor) { SetAnchors(p_anchor, _anchorMax); }
  void SetAnchorMax(Vector2 p_anchor) { SetAnchors(_anchorMin, p_anchor); }
  /// Keeps the anchored position and the size delta.
  void SetAnchors(Vector2 p_min, Vector2 p_max);
  void SetAnchors(Vector2 p_both) { SetAnchors(p_both, p_both); }
  /// Keeps the anchored position, so the element moves.
  void SetPivot(Vector2 p_pivot);

  /// The pivot, seen from the anchors.
  Vector2 AnchoredPosition() const;
  void SetAnchoredPosition(Vector2 p_position);
  /// The size less the distance of the anchors; the size itself where both anchors are equal.
  Vector2 SizeDelta() const { return _sizeDelta; }
  void SetSizeDelta(Vector2 p_delta);

  /// The lower left corner, seen from the lower left anchor.
  Vector2 OffsetMin() const;
  void SetOffsetMin(Vector2 p_offset);
  /// The upper right corner, seen from the upper right anchor.
  Vector2 OffsetMax() const;
  void SetOffsetMax(Vector2 p_offset);

  float Width() const { return _size.x; }
  float Height() const { return _size.y; }
  Vector2 Size() const { return _size; }
  /// The rectangle in the object's own space, where the pivot is (0, 0).
  Rect Area() const { return {-_pivot.x * _size.x, -_pivot.y * _size.y, _size.x, _size.y}; }

  /// Gives the element a size, whatever its anchors are.
  void SetSize(Axis p_axis, float p_size);
  void SetSize(Vector2 p_size);
  /// Anchors the element to an edge of the parent, at a distance and with a size.
  void SetInset(Edge p_edge, float p_distance, float p_size);
  /// Covers the parent but for margins.
  void Fill(float p_left = 0, float p_top = 0, float p_right = 0, float p_bottom = 0);

  /// Lower left, upper left, upper right, lower right. In pixels on a screen canvas.
  std::array<Vector3, 4> WorldCorners() const;
  std::array<Vector3, 4> LocalCorners() const;

  /// The size has changed. Raised inside the call that changed it.
  Event<> Resized;

  /// The parent object's rectangle, or null.
  Rectangle* Parent() const;
  /// The components of the object that lay out or draw. Found once, since a canvas asks for them often.
  struct Part {
    Component* component;
    ILayoutElement* element;
    ILayoutController* controller;
    Graphic* graphic;
  };
  struct PartList : std::vector<Part> {
    CanvasGroup* group = nullptr;
    Mask* mask = nullptr;
    Canvas* canvas = nullptr;
    LayoutElement* wishes = nullptr;
    bool keepsSides = false;
  };
  const PartList& Parts() const;
  /// Grows with each change of size or pivot; for those who keep something made from it.
  std::uint32_t SizeVersion() const { return _sizeVersion; }

  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnTreeChange() override;

 private:
  friend class LayoutPass;

  void TakeOverMove() const;
  void Follow();

  Vector2 _anchorMin{0.5f, 0.5f};
  Vector2 _anchorMax{0.5f, 0.5f};
  Vector2 _pivot{0.5f, 0.5f};
  mutable Vector2 _anchoredPosition;
  mutable Vector2 _place;  // the object's local position, as it was set here
  Vector2 _sizeDelta{100, 100};
  Vector2 _size{100, 100};
  std::uint32_t _sizeVersion = 1;
  Vector2 _shownPivot{0.5f, 0.5f};  // that the children stand by
  mutable LayoutState _layout;
  mutable PartList _parts;
  mutable std::uint32_t _partsVersion = ~0u;
};

/// A new object with a rectangle, on the interface's layer.
Rectangle& CreateRectangle(std::string p_name, SceneObject* p_parent);

/// A new element below a parent: `CreateElement<Label>("Title", &panel)`.
template <class T>
T& CreateElement(std::string p_name, SceneObject* p_parent) {
  return CreateRectangle(std::move(p_name), p_parent).Object().template AddComponent<T>();
}

}  // namespace orlax
