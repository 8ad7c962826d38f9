#include "multisport/player/SlidingCard.h"

#include "engine/animation/Animated.h"

namespace orlax {

namespace {

constexpr float s_shownPivot = 1, s_hiddenPivot = -0.5f;  // beyond the margin of the screen
constexpr float s_seconds = 0.5f;

}  // namespace

void SlidingCard::OnWake() {
  _drag = Object().AddComponent<DragToHideController>();
  _drag->_Direction = _away;
  _drag->SetMaxValue(s_shownPivot);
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
  _move.Kill();
  if (p_show) Object().SetActive(true);
  const auto end = [this, p_show, p_callback] {
    Object().SetActive(p_show);
    p_callback();
  };
  Rectangle& card = *Object().FindComponent<Rectangle>();
  Vector2 pivot = card.Pivot();
  const bool isLevel = _away == DragToHideController::DragDirection::Right;
  (isLevel ? pivot.x : pivot.y) = p_show ? s_shownPivot : s_hiddenPivot;
  if (!p_withAnim) {
    card.SetPivot(pivot);
    return end();
  }
  _move = Tween::To(card, Animated::Pivot, pivot, s_seconds).With(Ease::OutQuart).OnDone(*this, end);
}

}  // namespace orlax
