/*
 * Turns a drag into a shift of the panel's pivot and, on release, raises RemoveEvent or KeepEvent
 * by where the pivot ended. Each step is reckoned from the press and the pivot stored then, so
 * errors don't add up over a long drag.
 */
#include "ui_kit/controls/DragToHideController.h"

#include "engine/interface/Graphic.h"

namespace orlax {

Axis DragToHideController::DragAxis() const {
  return _Direction == DragDirection::Left || _Direction == DragDirection::Right ? Axis::Horizontal : Axis::Vertical;
}

void DragToHideController::OnWake() {
  if (!_ImageDraggable) _ImageDraggable = GetComponent<Rectangle>();
  // Overwrites an earlier SetMaxValue, so that call belongs after waking.
  _maxValue = Along(_ImageDraggable->Pivot(), DragAxis());
  if (const auto graphic = _ImageDraggable->GetComponent<Graphic>()) graphic->SetTouchTarget(true);
}

void DragToHideController::OnPointerDown(const PointerEvent&) {
  if (!_enabled) return;
  _isDragging = true;
  _startPivot = Along(_ImageDraggable->Pivot(), DragAxis());
  PointerDownEvent.Raise();
}

void DragToHideController::OnDrag(const PointerEvent& p_event) {
  if (!_isDragging || !_enabled) return;
  // Measured in the parent, which stands still.
  const SceneObject* parent = _ImageDraggable->Object().Parent();
  PointerEvent pressed = p_event;
  pressed.position = p_event.pressPosition;
  const auto from = pressed.PositionIn(*parent), to = p_event.PositionIn(*parent);
  if (!from || !to) return;
  const float way = Along(*to - *from, DragAxis()) / Along(_ImageDraggable->Size(), DragAxis());
  // The pivot runs against the drag. Toward Right, 100 across a panel 400 wide takes it from 0.5
  // to 0.25, which is under a threshold of 0.5 and so means gone; 100 to the left would give 0.75
  // and is held at a _maxValue of 0.5.
  const float wanted = _startPivot - way;
  Vector2 pivot = _ImageDraggable->Pivot();
  Along(pivot, DragAxis()) = IsTowardHighEnd() ? std::min(wanted, _maxValue) : std::max(wanted, _maxValue);
  _ImageDraggable->SetPivot(pivot);
  DragEvent.Raise();
}

void DragToHideController::OnPointerUp(const PointerEvent&) {
  // A release without a drag begun by OnPointerDown raises nothing.
  if (!std::exchange(_isDragging, false)) return;
  PointerUpEvent.Raise();
  const float pivot = Along(_ImageDraggable->Pivot(), DragAxis());
  const bool isGone = IsTowardHighEnd() ? pivot < _PivotTreshold : pivot > _PivotTreshold;
  (isGone ? RemoveEvent : KeepEvent).Raise();
}

}  // namespace orlax
