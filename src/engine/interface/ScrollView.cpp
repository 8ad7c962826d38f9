/*
 * Moves content behind a view by drag, wheel, scrollbar or its own speed. Pointer events place the
 * content at once, while OnLateStep measures the speed of a drag and, once it is let go, carries
 * the content on or draws it back to its ends. SpanOf is the common measure: it gives the ends of
 * content and view in the view's space, from which come the excess, the normalized position and
 * the scrollbar handles. At the end of OnLateStep, a changed position or size updates the
 * scrollbars and raises Changed.
 */
#include "engine/interface/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/Canvas.h"
#include "engine/interface/Scrollbar.h"
#include "engine/loop/Clock.h"

namespace orlax {

namespace {

/// How far content follows a finger that pulls it beyond its end: ever less.
float Stretch(float p_excess, float p_view) {
  // Grows with the excess but stays below the view's length, and keeps the sign. In a view of 200,
  // a pull of 100 shows as about 43. The view must be longer than 0.
  return (1 - 1 / (std::abs(p_excess) * 0.55f / p_view + 1)) * p_view * (p_excess < 0 ? -1.0f : 1.0f);
}

constexpr Axis BothAxes[] = {Axis::Horizontal, Axis::Vertical};

constexpr Axis Across(Axis p_axis) {
  return p_axis == Axis::Horizontal ? Axis::Vertical : Axis::Horizontal;
}

}  // namespace

// The sign is that of the move needed: content from -250 to 50 in a view from 0 to 100 gives 50.
// Since SpanOf makes the content at least as long as the view, at most one end can lie inside,
// rounding aside.
float ScrollView::Span::Excess() const {
  if (low > viewLow) return viewLow - low;
  if (high < viewHigh) return viewHigh - high;
  return 0;
}

Rectangle* ScrollView::View() const {
  return _viewport ? _viewport.Get() : Object().FindComponent<Rectangle>();
}

ScrollView::Span ScrollView::SpanOf(Axis p_axis) const {
  const Rectangle* view = View();
  // An empty span hides nothing and has no excess, so callers need no check of their own.
  if (!view || !_content) return {};
  const Rect area = view->Area();
  Span span;
  span.viewLow = Along(area.Min(), p_axis);
  span.viewHigh = Along(area.Max(), p_axis);
  const Matrix4 toView = view->Object().LocalToWorld().Inverse();
  const auto corners = _content->WorldCorners();
  const auto place = [&](const Vector3& p_corner) {
    const Vector3 point = toView.Point(p_corner);
    return p_axis == Axis::Horizontal ? point.x : point.y;
  };
  span.low = place(corners[0]);
  span.high = place(corners[2]);
  // Short content counts as padded at the end that its pivot is far from.
  const float missing = span.View() - (span.high - span.low);
  // A view from 0 to 100 with content from 60 to 100 and pivot 1 lacks 60, all of it added below:
  // the span becomes 0 to 100 and has no excess. Short content thus rests at its pivot's end.
  if (missing > 0) {
    const float pivot = Along(_content->Pivot(), p_axis);
    span.low -= missing * pivot;
    span.high += missing * (1 - pivot);
  }
  return span;
}

// Gives 0 where nothing has to be brought back, so callers can add it without asking for the
// movement or the axis.
float ScrollView::ExcessAlong(Axis p_axis) const {
  return _feel.movement == ScrollMovement::Unrestricted || !Scrolls(p_axis) ? 0 : SpanOf(p_axis).Excess();
}

void ScrollView::Shift(Vector2 p_distance) {
  if (!_content) return;
  _content->SetAnchoredPosition(_content->AnchoredPosition() + p_distance);
  // OnDrag places the content from this start; without the shift here, the next event of a running
  // drag would undo it.
  _contentStart += p_distance;
  _positionBefore += p_distance;  // no speed comes from it
}

float ScrollView::NormalizedPosition(Axis p_axis) const {
  const Span span = SpanOf(p_axis);
  // With nothing hidden there is nothing to divide by. Vertical then counts as the top, 1, and
  // horizontal as the left, 0, unless the content lies to the left of the view.
  if (span.Hidden() <= 0.01f) return span.viewLow > span.low + 0.01f || p_axis == Axis::Vertical ? 1.0f : 0.0f;
  return (span.viewLow - span.low) / span.Hidden();
}

void ScrollView::SetNormalizedPosition(Vector2 p_position) {
  SetNormalizedPosition(Axis::Horizontal, p_position.x);
  SetNormalizedPosition(Axis::Vertical, p_position.y);
}

void ScrollView::SetNormalizedPosition(Axis p_axis, float p_value) {
  if (!_content) return;
  Layout::UpdateAll();  // the content may have just been filled
  const Span span = SpanOf(p_axis);
  // The low end belongs at viewLow less the hidden share. With 200 hidden, a view from 0 and a low
  // end at -150, the value 0.25 wants -50, so the move is 100. Both scroll axes can be set this
  // way, even one that is closed to dragging.
  const float move = span.viewLow - p_value * std::max(0.0f, span.Hidden()) - span.low;
  if (std::abs(move) <= 0.01f) return;
  Vector2 position = _content->AnchoredPosition();
  Along(position, p_axis) += move;
  _content->SetAnchoredPosition(position);
  Along(_velocity, p_axis) = 0;
}

void ScrollView::SetScrollbar(Axis p_axis, const Ref<Scrollbar>& p_scrollbar, ScrollbarVisibility p_visibility) {
  _visibilities[static_cast<int>(p_axis)] = p_visibility;
  Ref<Scrollbar>& scrollbar = _scrollbars[static_cast<int>(p_axis)];
  scrollbar = p_scrollbar;
  _shownSize = {};  // it has to be shown
  if (!scrollbar) return;
  scrollbar->Changed.Add(*this, [this, p_axis](float p_value) { SetNormalizedPosition(p_axis, p_value); });
}

/// Moves it only along the axes that scroll.
void ScrollView::MoveContent(Vector2 p_position) {
  Vector2 position = _content->AnchoredPosition();
  if (_horizontal) position.x = p_position.x;
  if (_vertical) position.y = p_position.y;
  _content->SetAnchoredPosition(position);
}

void ScrollView::ShowScrollbars() {
  for (const Axis axis : BothAxes) {
    const Ref<Scrollbar>& scrollbar = _scrollbars[static_cast<int>(axis)];
    if (!scrollbar) continue;
    const Span span = SpanOf(axis);
    const float length = span.high - span.low;
    // The handle shows the visible share and shrinks while the content is pulled beyond an end: a
    // view of 100 on 300 gives a third, with an excess of 50 only a sixth.
    scrollbar->SetHandleSize(length > 0 ? (span.View() - std::abs(span.Excess())) / length : 1);
    // Without notice, as the listener from SetScrollbar would move the content again and end its
    // speed.
    scrollbar->SetValueWithoutNotify(NormalizedPosition(axis));
    const bool hides = _visibilities[static_cast<int>(axis)] != ScrollbarVisibility::Permanent;
    if (hides) scrollbar->Object().SetActive(span.Hidden() > 0.01f);
  }
}

void ScrollView::FitViewport() {
  const auto isElsewhere = [this](const auto& p_part) { return p_part && p_part->Object().Parent() != &Object(); };
  if (!_viewport || isElsewhere(_viewport) || std::ranges::any_of(_scrollbars, isElsewhere)) return;
  Vector2 wanted, taken;  // of the viewport's size: an upright scrollbar takes some of its width
  for (const Axis axis : BothAxes) {
    const int index = static_cast<int>(axis);
    if (!_scrollbars[index] || _visibilities[index] != ScrollbarVisibility::AutoHideAndExpandViewport) continue;
    Along(wanted, Across(axis)) = Along(_scrollbars[index]->GetComponent<Rectangle>()->Size(), Across(axis));
  }
  if (wanted == Vector2()) return;
  const auto place = [&] {
    // With anchors at 0 and 1 the negative delta is just what the scrollbars take. The layout has
    // to run before SpanOf can measure the content in the new room.
    _viewport->SetSizeDelta(-taken);
    Layout::UpdateAll();
  };
  _viewport->SetAnchors({0, 0}, {1, 1});
  _viewport->SetAnchoredPosition({});
  place();
  // The height that a level one takes may be what makes the upright one necessary.
  for (const Axis axis : {Axis::Vertical, Axis::Horizontal, Axis::Vertical}) {
    if (SpanOf(axis).Hidden() > 0.01f) Along(taken, Across(axis)) = Along(wanted, Across(axis));
    place();
  }
  for (const Axis axis : BothAxes) {
    const Ref<Scrollbar>& scrollbar = _scrollbars[static_cast<int>(axis)];
    // What is wanted along this axis is the thickness of the other scrollbar. If that is 0, there
    // is no corner to keep free and the length stays as it is.
    if (!scrollbar || Along(wanted, axis) == 0) continue;
    scrollbar->GetComponent<Rectangle>()->SetSize(axis, Along(_viewport->Size(), axis));  // the corner stays free
  }
}

void ScrollView::OnEnable() {
  // Makes the position look unreported, so that the next OnLateStep shows the scrollbars and
  // raises Changed.
  _shownPosition = {-1, -1};
}

void ScrollView::OnDisable() {
  // A hold left over would make OnLateStep wait for a finger when the view is enabled again.
  _dragging = false;
  _velocity = {};
}

void ScrollView::OnLateStep() {
  if (!_content || !View()) return;
  const float seconds = Time::UnscaledDelta();
  const Vector2 position = _content->AnchoredPosition();
  if (_dragging) {
    // Nearly the speed of the last moment, so that a flick goes on as it felt.
    if (seconds > 0) {
      const Vector2 speed = (position - _positionBefore) / seconds;
      // A frame of 0.01 seconds takes 0.4 of the way to the finger's speed at the default of 40.
      // The limit of 1 keeps long frames from overshooting.
      _velocity = LerpUnclamped(_velocity, speed, std::min(1.0f, seconds * _feel.speedFollowing));
    }
  } else {
    Vector2 next = position;
    for (const Axis axis : BothAxes) {
      if (!Scrolls(axis)) continue;
      float& speed = Along(_velocity, axis);
      const float excess = ExcessAlong(axis);
      if (excess == 0 && speed == 0) continue;
      if (_feel.movement == ScrollMovement::Elastic && std::abs(excess) > 0.01f) {
        Along(next, axis) =
            SmoothDamp(Along(position, axis), Along(position, axis) + excess, speed, _feel.elasticSeconds, seconds);
      } else {
        // The power makes the loss independent of the frame rate: at 0.135, a speed of 500 is down
        // to 67.5 after a second, in however many frames. As it would never quite reach 0, less
        // than 1 unit a second counts as standing.
        speed *= _feel.hasInertia ? std::pow(_feel.speedLeftAfterSecond, seconds) : 0;
        if (std::abs(speed) < 1) speed = 0;
        Along(next, axis) += speed * seconds;
      }
    }
    if (next.x != position.x || next.y != position.y) MoveContent(next);
    if (_feel.movement == ScrollMovement::Clamped) KeepWithinEnds();
  }
  _positionBefore = _content->AnchoredPosition();

  // Folds both sizes into one value: content 1000 high in a view of 400 gives 1000.4, so a view
  // that shrinks to 300 is noticed as well.
  const auto size = [this] { return _content->Size() + View()->Size() * 0.001f; };
  const bool isResized = size() != _shownSize;
  if (_positionBefore == _shownPosition && !isResized) return;
  if (isResized) FitViewport();
  _shownPosition = _positionBefore;
  // Measured again because FitViewport may have changed the view; the old value would look like
  // another resize in the next frame.
  _shownSize = size();
  ShowScrollbars();
  Changed.Raise(NormalizedPosition());
}

void ScrollView::OnPotentialDrag(const PointerEvent&) {
  _velocity = {};
}

void ScrollView::OnBeginDrag(const PointerEvent& p_event) {
  if (p_event.button != MouseButton::Left || !_content || !View()) return;
  _dragging = true;
  _dragStart = p_event.PositionIn(View()->Object()).value_or(Vector2());
  // Resetting _positionBefore too keeps movement from before the drag out of its speed.
  _contentStart = _positionBefore = _content->AnchoredPosition();
}

void ScrollView::OnDrag(const PointerEvent& p_event) {
  if (!_dragging || !_content) return;
  const auto point = p_event.PositionIn(View()->Object());
  if (!point) return;
  // Reckoned from the start of the drag and not from the last event, so the stretching below is
  // applied afresh to the finger's full way and doesn't add up.
  MoveContent(_contentStart + (*point - _dragStart) * _feel.dragFactor);
  if (_feel.movement != ScrollMovement::Elastic) return KeepWithinEnds();
  Vector2 position = _content->AnchoredPosition();
  for (const Axis axis : BothAxes) {
    const float excess = ExcessAlong(axis);
    const float view = SpanOf(axis).View();
    // Takes back what the stretch doesn't allow: pulled 100 too far in a view of 200, the content
    // returns by 57 and stays 43 beyond its end.
    if (excess != 0 && view > 0) Along(position, axis) += excess - Stretch(excess, view);
  }
  MoveContent(position);
}

void ScrollView::KeepWithinEnds() {
  Vector2 position = _content->AnchoredPosition();
  for (const Axis axis : BothAxes) Along(position, axis) += ExcessAlong(axis);
  MoveContent(position);
}

void ScrollView::OnEndDrag(const PointerEvent& p_event) {
  // The speed is kept, and OnLateStep goes on with it from here.
  if (p_event.button == MouseButton::Left) _dragging = false;
}

void ScrollView::OnScroll(const PointerEvent& p_event) {
  if (!_content) return;
  Vector2 notches{-p_event.scroll.x, -p_event.scroll.y};
  if (Canvas::IsMirroredAt(Object())) notches.x = -notches.x;
  // A wheel turned down goes on in the list, whatever its direction.
  if (!_vertical && std::abs(notches.y) > std::abs(notches.x)) notches.x = -notches.y;
  if (!_horizontal && std::abs(notches.x) > std::abs(notches.y)) notches.y = -notches.x;
  MoveContent(_content->AnchoredPosition() + notches * _feel.wheelUnits);
  // The wheel stops at the ends even with elastic movement; only a drag stretches beyond them.
  KeepWithinEnds();
  _velocity = {};
}

}  // namespace orlax
