#pragma once

#include "engine/animation/Tween.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Scrollbar.h"

namespace orlax {

/// Moves the scroll view on its object by itself: to an end, or until an item can be seen.
///
///   helper.CenterScrollViewAnimation(*_selectedPlayer);
///
/// A new movement takes the place of the last one, and a finger that comes down ends it. Left and right are those of
/// the view, also when it is mirrored.
class ScrollViewHelper final : public Component, public IDragHandler {
 public:
  enum class ScrollDirection { Up, Down, Left, Right };

  /// Holds the content fast while all of it can be seen.
  bool _DisableScroll = false;
  /// Shown only while the content moves. Its object needs a canvas group.
  Ref<Scrollbar> _ScrollBar;
  Curve _Curve = Curve::EaseInOut();

  /// A finger moves the content.
  Event<> OnDragEvent;

  /// Whether there is more than can be seen.
  bool IsScrollNeeded() const;
  /// Runs by itself when the sizes change.
  void CheckIfNeedScroll();

  /// A small movement that shows that there is more.
  void LittleScrollAnimation(ScrollDirection p_direction, float p_seconds);
  /// To an end of the content. When all can be seen, nothing happens, and nobody is called.
  void MaxScrollAnimation(ScrollDirection p_direction, float p_seconds, Callback<> p_done = {});
  /// From one place of the content to another, by its anchored position along the way of scrolling. The callback comes
  /// at once when all can be seen.
  void DefinedScrollAnimation(float p_seconds, Vector2 p_end, Vector2 p_start, Callback<> p_done = {});
  /// The same, from shortly before the place: up and left begin below its coordinate, down and right above it.
  void DefinedScrollAnimation(ScrollDirection p_direction, float p_seconds, Vector2 p_end, Callback<> p_done = {});

  /// Brings an item that stands out into the view, as far as needed, with room beside it. Without a margin that is the
  /// spacing of the content's layout group.
  void CenterScrollViewAnimation(const Rectangle& p_item) { CenterScrollViewAnimation(p_item, Spacing()); }
  void CenterScrollViewAnimation(const Rectangle& p_item, float p_margin);
  /// Brings an item to the middle, unless it can be seen whole. One that is far away is reached by a shorter way.
  void CenterScrollViewAnimationNew(const Rectangle& p_item, bool p_evenIfContains, Callback<> p_done = {});

  void OnWake() override;
  void OnDrag(const PointerEvent&) override { OnDragEvent.Raise(); }

 private:
  /// What an element covers along the way of scrolling, in the space of the view.
  struct Span {
    float low, high;
    float Length() const { return high - low; }
    float Middle() const { return (low + high) / 2; }
    bool Contains(const Span& p_other) const { return low <= p_other.low && high >= p_other.high; }
  };
  Rectangle& View() const;
  Axis Direction() const;
  Span SpanOf(const Rectangle& p_element) const;
  float Spacing() const;
  /// As much of a way as the content's ends allow.
  float WithinEnds(float p_way) const;
  void Move(float p_way, float p_seconds, Callback<> p_done);
  void ShowScrollbar();

  Ref<ScrollView> _scrollRect;
  Tween _movement;
  float _moved = 0;  // share of the way
  Tween _scrollBarFade;
};

}  // namespace orlax
