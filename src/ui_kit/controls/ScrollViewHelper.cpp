/*
 * Moves the content of a scroll view along one axis. The animations measure view, content and item
 * as spans in the view's space or take places from the caller, work out a way and hand it to
 * `Move`, which they all share. `OnWake` has to come first, since it finds the scroll view that
 * the rest relies on. It also signs up for size changes, which renew the drag setting, and for
 * movements of the content, which show the scrollbar.
 */
#include "ui_kit/controls/ScrollViewHelper.h"

#include "engine/interface/CanvasGroup.h"
#include "engine/interface/LayoutGroups.h"

namespace orlax {

namespace {
constexpr float s_fadingTime = 0.2f;
constexpr float s_menuScrollSpeed = 0.3f;  // seconds for any way

/// Where a movement begins that ends at a place: up and left below its coordinate, down and right above it.
float BeforeEnd(ScrollViewHelper::ScrollDirection p_direction) {
  constexpr float way = 2;
  using enum ScrollViewHelper::ScrollDirection;
  return p_direction == Up || p_direction == Left ? -way : way;
}
}  // namespace

void ScrollViewHelper::OnWake() {
  _scrollRect = GetComponent<ScrollView>();
  _scrollRect->Changed.Add(*this, [this](Vector2) { ShowScrollbar(); });
  View().Resized.Add(*this, &ScrollViewHelper::CheckIfNeedScroll);
  _scrollRect->Content()->Resized.Add(*this, &ScrollViewHelper::CheckIfNeedScroll);
  CheckIfNeedScroll();
}

// --- Measures

Rectangle& ScrollViewHelper::View() const {
  return _scrollRect->Viewport() ? *_scrollRect->Viewport() : *GetComponent<Rectangle>();
}

Axis ScrollViewHelper::Direction() const {
  return _scrollRect->ScrollsVertically() ? Axis::Vertical : Axis::Horizontal;
}

ScrollViewHelper::Span ScrollViewHelper::SpanOf(const Rectangle& p_element) const {
  const Matrix4 toView = View().Object().LocalToWorld().Inverse();
  const auto corners = p_element.WorldCorners();
  const auto place = [&](const Vector3& p_corner) {
    const Vector3 point = toView.Point(p_corner);
    return Direction() == Axis::Vertical ? point.y : point.x;
  };
  // Sorting the two corners keeps `low` below `high` even when a mirrored transform swaps them.
  const auto [low, high] = std::minmax({place(corners[0]), place(corners[2])});
  return {low, high};
}

float ScrollViewHelper::Spacing() const {
  const auto group = _scrollRect->Content()->GetComponent<LinearGroup>();
  return group ? group->Spacing() : 0;
}

float ScrollViewHelper::WithinEnds(float p_way) const {
  const Span view = SpanOf(View()), content = SpanOf(*_scrollRect->Content());
  // With a view from 0 to 100 and content from -200 to 100, ways from 0 to 200 are allowed, so 300
  // becomes 200. Content shorter than the view gets no way at all.
  const float least = view.high - content.high, most = view.low - content.low;
  return least < most ? std::clamp(p_way, least, most) : 0;
}

bool ScrollViewHelper::IsScrollNeeded() const {
  return SpanOf(*_scrollRect->Content()).Length() > SpanOf(View()).Length() + 0.01f;
}

void ScrollViewHelper::CheckIfNeedScroll() {
  ScrollFeel feel = _scrollRect->Feel();
  // The factor is 0 only with `_DisableScroll` and content that fits; it returns to 1 when the
  // content outgrows the view.
  feel.dragFactor = _DisableScroll && !IsScrollNeeded() ? 0.0f : 1.0f;
  _scrollRect->SetFeel(feel);
}

// --- Movements

void ScrollViewHelper::Move(float p_way, float p_seconds, Callback<> p_done) {
  _movement.Kill();
  _scrollRect->StopMovement();
  _moved = 0;
  const auto follow = [this, p_way](float p_share) {
    // Without this the tween would go on pulling the content against the finger.
    if (_scrollRect->IsDragging()) {
      _movement.Kill();
      return;
    }
    // Shifts by the share gained since the last call: over a way of 100, going from 0.3 to 0.5
    // shifts by 20.
    const float step = p_way * (p_share - std::exchange(_moved, p_share));
    _scrollRect->Shift(Direction() == Axis::Vertical ? Vector2(0, step) : Vector2(step, 0));
  };
  _movement = Tween::Run(*this, 0, 1, p_seconds, follow).With(_Curve).OnDone(std::move(p_done));
}

namespace {
/// Which way the content goes to show more of that side.
float Sign(ScrollViewHelper::ScrollDirection p_direction) {
  using enum ScrollViewHelper::ScrollDirection;
  return p_direction == Down || p_direction == Left ? 1.0f : -1.0f;
}
}  // namespace

void ScrollViewHelper::LittleScrollAnimation(ScrollDirection p_direction, float p_seconds) {
  if (!IsActiveAndEnabled() || !IsScrollNeeded()) return;
  const float way = BeforeEnd(p_direction);
  _scrollRect->Shift(Direction() == Axis::Vertical ? Vector2(0, way) : Vector2(way, 0));
  Move(-way, p_seconds, {});
}

void ScrollViewHelper::MaxScrollAnimation(ScrollDirection p_direction, float p_seconds, Callback<> p_done) {
  if (!IsActiveAndEnabled() || !IsScrollNeeded()) return;
  // The huge way is cut down to what is left before the end.
  Move(WithinEnds(1e9f * Sign(p_direction)), p_seconds, std::move(p_done));
}

void ScrollViewHelper::DefinedScrollAnimation(float p_seconds, Vector2 p_end, Vector2 p_start, Callback<> p_done) {
  // An inactive helper also calls back at once, so a caller that waits for the end isn't left
  // hanging.
  if (!IsActiveAndEnabled() || !IsScrollNeeded()) return p_done();
  // The content jumps to the start first, and only along the way of scrolling.
  const Vector2 toStart = p_start - _scrollRect->Content()->AnchoredPosition();
  _scrollRect->Shift(Direction() == Axis::Vertical ? Vector2(0, toStart.y) : Vector2(toStart.x, 0));
  Move(Along(p_end - p_start, Direction()), p_seconds, std::move(p_done));
}

void ScrollViewHelper::DefinedScrollAnimation(ScrollDirection p_direction, float p_seconds, Vector2 p_end,
                                              Callback<> p_done) {
  const float before = BeforeEnd(p_direction);
  // `Up` with an end of 100 begins at 98 and moves by 2. The coordinate across the scrolling goes
  // unused.
  DefinedScrollAnimation(p_seconds, p_end, p_end + Vector2{before, before}, std::move(p_done));
}

void ScrollViewHelper::CenterScrollViewAnimation(const Rectangle& p_item, float p_margin) {
  Layout::UpdateAll();  // the content may have just been filled
  const Span view = SpanOf(View()), item = SpanOf(p_item);
  if (!IsActiveAndEnabled() || view.Contains(item)) return;
  // Of an item that is longer than the view, its beginning is shown.
  const bool isVertical = Direction() == Axis::Vertical;
  const bool isLonger = item.Length() > view.Length();
  const bool toHighEnd = isLonger ? isVertical : item.high > view.high;
  // In a view from 0 to 100 with a margin of 10, an item from 90 to 120 moves by -30 and ends at
  // 60 to 90.
  const float way = toHighEnd ? view.high - p_margin - item.high : view.low + p_margin - item.low;
  Move(WithinEnds(way), s_menuScrollSpeed, {});
}

void ScrollViewHelper::CenterScrollViewAnimationNew(const Rectangle& p_item, bool p_evenIfContains, Callback<> p_done) {
  Layout::UpdateAll();
  const Span view = SpanOf(View()), item = SpanOf(p_item);
  const float way = WithinEnds(view.Middle() - item.Middle());
  const bool isVertical = Direction() == Axis::Vertical;
  // In a vertical view, a way shorter than a quarter of its length is left out, even with
  // `p_evenIfContains`.
  const bool isNear = isVertical && std::abs(way) < view.Length() / 4;
  if (!IsActiveAndEnabled() || (!p_evenIfContains && view.Contains(item)) || isNear) return p_done();
  const float longest = isVertical ? 2 * view.Length() : std::abs(way);
  // In a vertical view 100 long, a way of 500 jumps by 300 at once and animates the last 200. A
  // horizontal way is animated whole.
  const float animated = std::clamp(way, -longest, longest);
  if (animated != way) _scrollRect->Shift({0, way - animated});
  Move(animated, s_menuScrollSpeed, std::move(p_done));
}

void ScrollViewHelper::ShowScrollbar() {
  const auto group = _ScrollBar ? _ScrollBar->GetComponent<CanvasGroup>() : Ref<CanvasGroup>();
  if (!group) return;
  // Each change starts the wait anew, so the bar begins to fade 0.2 seconds after the last one.
  _scrollBarFade.Kill();
  group->SetAlpha(1);
  _scrollBarFade = Tween::To(*group, Animated::Alpha, 0, s_fadingTime).After(s_fadingTime);
}

}  // namespace orlax
