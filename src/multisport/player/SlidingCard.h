#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "ui_kit/controls/DragToHideController.h"

namespace orlax {

/// Slides its element in from an edge, where that is anchored, and out again. It can be dragged away too. Hidden at the
/// start.
class SlidingCard final : public Component {
 public:
  /// It goes to the right or up.
  explicit SlidingCard(DragToHideController::DragDirection p_away) : _away(p_away) {}

  void Show(bool p_withAnim, Callback<> p_callback = {}) { Move(true, p_withAnim, std::move(p_callback)); }
  void Hide(bool p_withAnim, Callback<> p_callback = {}) { Move(false, p_withAnim, std::move(p_callback)); }
  void SetDraggable(bool p_isDraggable);

  /// Dragged away, it still has to be hidden.
  Event<> Dismissed;

  void OnWake() override;

 private:
  void Move(bool p_show, bool p_withAnim, Callback<> p_callback);

  DragToHideController::DragDirection _away;
  Ref<DragToHideController> _drag;
  Tween _move;
};

}  // namespace orlax
