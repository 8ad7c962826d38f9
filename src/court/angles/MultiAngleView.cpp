/*
 * Fades the off-time group and shifts the button root with tweens, and refuses tips for kinds of
 * view that have none.
 */
#include "court/angles/MultiAngleView.h"

#include "engine/animation/Animated.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Rectangle.h"

namespace orlax {

namespace {
constexpr float s_fade = 0.2f;  // seconds
}

void MultiAngleView::ShowTip(float) {
  throw InvalidOperation(ClassNameOf(*this) + " has no tip to show");
}
void MultiAngleView::HideTip(float) {
  throw InvalidOperation(ClassNameOf(*this) + " has no tip to hide");
}

void MultiAngleView::OnUseOfftimeCamera() {
  if (_CanvasGroupOfftimeCamera) {
    Tween::To(*_CanvasGroupOfftimeCamera, Animated::Alpha, 0, s_fade).With(Ease::InSine);
  }
}

void MultiAngleView::OnUseAngleCamera() {
  if (_CanvasGroupOfftimeCamera) {
    Tween::To(*_CanvasGroupOfftimeCamera, Animated::Alpha, 1, s_fade).With(Ease::InSine);
  }
}

void MultiAngleView::ChangeYOffset(float p_offset, float p_animationTime, Ease p_ease) {
  // This is the target, not the present height: from 100 with an offset of 20 it is 120, and the
  // tween runs from 100 to 120.
  const float y = _ButtonRoot->Object().LocalPosition().y + p_offset;
  Tween::Run(*this, y - p_offset, y, p_animationTime, [this](float p_y) {
    // Read anew in each step, so that a change of x or z made meanwhile is kept.
    Vector3 position = _ButtonRoot->Object().LocalPosition();
    position.y = p_y;
    _ButtonRoot->Object().SetLocalPosition(position);
  }).With(p_ease);
}

}  // namespace orlax
