#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "ui_kit/controls/DragToHideController.h"

namespace orlax {

class CanvasGroup;

/// Slides its element in from an edge, where that is anchored, and out again. It can be dragged away too. Hidden at the
/// start.
class SlidingCard final : public Component {
 public:
  /// It goes to the right or up. Its pivots along that way tell where it is shown and hidden, in shares of its own
  /// size.
  SlidingCard(DragToHideController::DragDirection p_away, float p_shownPivot, float p_hiddenPivot)
      : _away(p_away), _shownPivot(p_shownPivot), _hiddenPivot(p_hiddenPivot) {}

  Ref<CanvasGroup> _CanvasGroup;  // set by the template, to let it fade as well; may be missing

  void Show(bool p_withAnim, Callback<> p_callback = {}) { Move(true, p_withAnim, std::move(p_callback)); }
  void Hide(bool p_withAnim, Callback<> p_callback = {}) { Move(false, p_withAnim, std::move(p_callback)); }
  void SetDraggable(bool p_isDraggable);

  /// Dragged away, it still has to be hidden.
  Event<> Dismissed;

  void OnWake() override;

 private:
  void Move(bool p_show, bool p_withAnim, Callback<> p_callback);

  DragToHideController::DragDirection _away;
  float _shownPivot, _hiddenPivot;
  Ref<DragToHideController> _drag;
  Tween _move, _fade;
};

}  // namespace orlax
