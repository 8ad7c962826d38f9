/*
 * Slides a card in and out by moving its pivot along one axis, with a fade if there is a canvas
 * group. A drag ends in one of two ways: the card slides back to its place, or `Dismissed` is
 * raised and the owner has to call `Hide`.
 */
#include "multisport/player/SlidingCard.h"

#include "engine/animation/Animated.h"
#include "engine/interface/CanvasGroup.h"

namespace orlax {

void SlidingCard::OnWake() {
  _drag = Object().AddComponent<DragToHideController>();
  _drag->_Direction = _away;
  _drag->SetMaxValue(_shownPivot);
  _drag->KeepEvent.Add(*this, [this] { Show(true); });
  _drag->RemoveEvent.Add(*this, [this] { Dismissed.Raise(); });
  Hide(false);
}

void SlidingCard::SetDraggable(bool p_isDraggable) {
  if (p_isDraggable) {
    _drag->Enable();
  } else {
    _drag->Disable();
  }
}

void SlidingCard::Move(bool p_show, bool p_withAnim, Callback<> p_callback) {
  constexpr float seconds = 0.5f;
  const float alpha = p_show ? 1 : 0;
  // A slide out that is still running would otherwise end by deactivating a card that is being
  // shown again.
  _move.Kill();
  _fade.Kill();
  if (p_show) Object().SetActive(true);
  const auto end = [this, p_show, p_callback] {
    Object().SetActive(p_show);
    p_callback();
  };
  Rectangle& card = *Object().FindComponent<Rectangle>();
  Vector2 pivot = card.Pivot();
  // A card that leaves to the right moves along x, any other along y; the other coordinate keeps
  // its value.
  const bool isLevel = _away == DragToHideController::DragDirection::Right;
  (isLevel ? pivot.x : pivot.y) = p_show ? _shownPivot : _hiddenPivot;
  if (!p_withAnim) {
    card.SetPivot(pivot);
    if (_CanvasGroup) _CanvasGroup->SetAlpha(alpha);
    return end();
  }
  if (_CanvasGroup) _fade = Tween::To(*_CanvasGroup, Animated::Alpha, alpha, seconds);
  _move = Tween::To(card, Animated::Pivot, pivot, seconds).With(Ease::OutQuart).OnDone(*this, end);
}

}  // namespace orlax
