#pragma once

#include "engine/core/Event.h"
#include "engine/interface/Pointers.h"
#include "engine/interface/Rectangle.h"

namespace orlax {

/// A panel that can be dragged away to one side. Let go, it says whether it went far enough; its owner then takes it
/// away or puts it back. The panel moves by its pivot, so all limits are shares of its own size.
class DragToHideController final : public Component,
                                   public IPointerDownHandler,
                                   public IPointerUpHandler,
                                   public IDragHandler {
 public:
  enum class DragDirection { Left, Right, Up, Down };

  DragDirection _Direction = DragDirection::Right;
  float _PivotTreshold = 0.5f;     // of the pivot; beyond it the panel is to go
  Ref<Rectangle> _ImageDraggable;  // none means the object's own element

  Event<> DragEvent;
  Event<> RemoveEvent;
  Event<> KeepEvent;
  Event<> PointerDownEvent;
  Event<> PointerUpEvent;

  /// The pivot at rest, from which it moves only outwards.
  void SetMaxValue(float p_value) { _maxValue = p_value; }
  void Enable() { _enabled = true; }
  void Disable() { _enabled = false; }

  void OnWake() override;
  void OnPointerDown(const PointerEvent& p_event) override;
  void OnPointerUp(const PointerEvent& p_event) override;
  void OnDrag(const PointerEvent& p_event) override;

 private:
  Axis DragAxis() const;
  /// Whether the pivot shrinks on the way out.
  bool IsTowardHighEnd() const { return _Direction == DragDirection::Right || _Direction == DragDirection::Up; }

  float _maxValue = 0.5f;
  float _startPivot = 0.5f;
  bool _enabled = true;
  bool _isDragging = false;
};

}  // namespace orlax
