#pragma once

#include "engine/core/EnumNames.h"
#include "engine/interface/Layout.h"
#include "engine/interface/Pointers.h"

namespace orlax {

class Scrollbar;

enum class ScrollMovement : std::uint8_t {
  Unrestricted,  // as far as one likes
  Elastic,       // follows a finger a little beyond its ends, and comes back
  Clamped,       // stops at its ends
};
ORLAX_ENUM_NAMES(ScrollMovement, Unrestricted, Elastic, Clamped)

/// When a scrollbar is there.
enum class ScrollbarVisibility : std::uint8_t {
  Permanent,  // as it was left
  AutoHide,   // while there is more than can be seen
  /// The same, beside the viewport instead of over it, if viewport and scrollbars all lie directly below the scroll
  /// view. The viewport's pivot is in the corner that is far from them.
  AutoHideAndExpandViewport,
};
ORLAX_ENUM_NAMES(ScrollbarVisibility, Permanent, AutoHide, AutoHideAndExpandViewport)

/// How a scroll view answers.
struct ScrollFeel {
  ScrollMovement movement = ScrollMovement::Elastic;
  float elasticSeconds = 0.1f;  // about what coming back takes
  bool hasInertia = true;       // goes on when it is let go
  float speedLeftAfterSecond = 0.135f;
  float wheelUnits = 60;  // for one notch
  float dragFactor = 1;   // units for one of the finger's; 0 holds it fast
  /// How fast the speed follows the finger's: this times a frame's seconds is the share of it.
  float speedFollowing = 40;
};

/// Moves its content behind a window, by dragging and by the wheel, with inertia and elastic ends. The content is an
/// element below the viewport, and may be thousands of rows long: only those to be seen are drawn.
class ScrollView : public Component, public IDragHandler, public IScrollHandler {
 public:
  Ref<Rectangle> Content() const { return _content; }
  void SetContent(const Ref<Rectangle>& p_content) { _content = p_content; }
  /// None means the object's own rectangle.
  Ref<Rectangle> Viewport() const { return _viewport; }
  void SetViewport(const Ref<Rectangle>& p_viewport) { _viewport = p_viewport; }
  bool ScrollsVertically() const { return _vertical; }
  void SetAxes(bool p_horizontal, bool p_vertical) {
    _horizontal = p_horizontal;
    _vertical = p_vertical;
  }
  void SetScrollbar(Axis p_axis, const Ref<Scrollbar>& p_scrollbar,
                    ScrollbarVisibility p_visibility = ScrollbarVisibility::Permanent);

  /// From 0 (left, bottom) to 1.
  Vector2 NormalizedPosition() const {
    return {NormalizedPosition(Axis::Horizontal), NormalizedPosition(Axis::Vertical)};
  }
  void SetNormalizedPosition(Vector2 p_position);
  void SetNormalizedPosition(Axis p_axis, float p_value);
  /// With the normalised position, whenever the content moved or changed its size.
  Event<Vector2> Changed;

  const ScrollFeel& Feel() const { return _feel; }
  void SetFeel(const ScrollFeel& p_feel) { _feel = p_feel; }
  /// Moves the content, also beyond its ends. A finger that holds it goes on from there.
  void Shift(Vector2 p_distance);

  bool IsDragging() const { return _dragging; }
  Vector2 Velocity() const { return _velocity; }
  void StopMovement() { _velocity = {}; }

  void OnEnable() override;
  void OnDisable() override;
  void OnLateStep() override;
  void OnPotentialDrag(const PointerEvent& p_event) override;
  void OnBeginDrag(const PointerEvent& p_event) override;
  void OnDrag(const PointerEvent& p_event) override;
  void OnEndDrag(const PointerEvent& p_event) override;
  void OnScroll(const PointerEvent& p_event) override;

 private:
  /// How the content lies in the view, along one axis and in the view's space.
  struct Span {
    float viewLow = 0, viewHigh = 0;
    float low = 0, high = 0;  // of the content; at least as long as the view

    float View() const { return viewHigh - viewLow; }
    float Hidden() const { return high - low - View(); }
    /// What brings the content back, when its end is within the view.
    float Excess() const;
  };
  Rectangle* View() const;
  /// What brings the content back at its ends, if it has to.
  float ExcessAlong(Axis p_axis) const;
  bool Scrolls(Axis p_axis) const { return p_axis == Axis::Horizontal ? _horizontal : _vertical; }
  Span SpanOf(Axis p_axis) const;
  float NormalizedPosition(Axis p_axis) const;
  void MoveContent(Vector2 p_position);
  void KeepWithinEnds();
  void ShowScrollbars();
  /// Leaves room for the scrollbars that want to stand beside the viewport.
  void FitViewport();

  Ref<Rectangle> _content;
  Ref<Rectangle> _viewport;
  Ref<Scrollbar> _scrollbars[2];
  ScrollbarVisibility _visibilities[2] = {};
  bool _horizontal = false;
  bool _vertical = true;
  ScrollFeel _feel;
  Vector2 _velocity;  // units a second
  bool _dragging = false;
  Vector2 _dragStart;  // of the pointer, in the view
  Vector2 _contentStart;
  Vector2 _positionBefore;
  Vector2 _shownPosition{-1, -1};  // that was reported
  Vector2 _shownSize;
};

}  // namespace orlax
