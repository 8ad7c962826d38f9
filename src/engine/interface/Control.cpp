/*
 * Shows the state of a control as a tint on its target graphic. Pointer handlers and setters
 * change the state and then call ShowState, which picks the colour and either sets it or fades to
 * it. While the control is inactive only the state is stored, and OnEnable shows it at once.
 */
#include "engine/interface/Control.h"

#include "engine/interface/CanvasGroup.h"

namespace orlax {

bool Control::CanBeUsed() const {
  return _interactable && IsActiveAndEnabled() && CanvasGroup::Over(Object()).interactable;
}

void Control::SetInteractable(bool p_interactable) {
  if (_interactable == p_interactable) return;
  _interactable = p_interactable;
  ShowState();
}

void Control::SetTargetGraphic(const Ref<Graphic>& p_graphic) {
  _target = p_graphic;
  if (_target) _target->SetTouchTarget(true);
  ShowState(0);
}

void Control::SetColors(const ControlColors& p_colors) {
  _colors = p_colors;
  ShowState(0);
}

void Control::SetTransition(ControlTransition p_transition) {
  _transition = p_transition;
  ShowState(0);
}

// The order of the tests is the rank: disabled wins over pressed, and pressed over highlighted.
const Color& Control::StateColor() const {
  if (!CanBeUsed()) return _colors.disabled;
  if (_pressed) return _colors.pressed;
  return _over ? _colors.highlighted : _colors.normal;
}

void Control::ShowState(float p_fadeSeconds) {
  if (!_target || !IsActiveAndEnabled()) return;
  const Color state = StateColor();
  const Color tint = _transition == ControlTransition::None
                         ? Color::White()
                         : (state * _colors.multiplier).WithAlpha(state.a * _colors.multiplier);
  // `_tint` holds the goal, not the colour on the screen, so a fade already on its way there goes
  // on undisturbed. Without a fade the tint is set even when equal, as a new target graphic may
  // not have it yet.
  if (p_fadeSeconds > 0 && tint == _tint) return;
  _fade.Kill();
  const Color from = std::exchange(_tint, tint);
  if (p_fadeSeconds <= 0) {
    _target->SetTint(tint);
    return;
  }
  const auto show = [this](const Color& p_color) {
    if (_target) _target->SetTint(p_color);
  };
  _fade = Tween::Run(*this, from, tint, p_fadeSeconds, show);
  _fade.InRealTime();
}

void Control::OnWake() {
  if (!_target) SetTargetGraphic(Object().GetComponentInTree<Graphic>(true));
}

// Looks again for a graphic that was added after the control woke; a target already found is kept.
void Control::OnStart() {
  OnWake();
}

void Control::OnEnable() {
  ShowState(0);
}

void Control::OnDisable() {
  _over = _pressed = false;
  _fade.Kill();
  _tint = _colors.normal;
  // Set directly, since ShowState does nothing for a control that is not active.
  if (_target && _transition == ControlTransition::Colors) _target->SetTint(_tint);
}

void Control::OnPointerEnter(const PointerEvent&) {
  _over = true;
  ShowState();
}

void Control::OnPointerExit(const PointerEvent&) {
  _over = false;
  ShowState();
}

void Control::OnPointerDown(const PointerEvent& p_event) {
  if (p_event.button != MouseButton::Left) return;
  _pressed = true;
  ShowState();
}

void Control::OnPointerUp(const PointerEvent& p_event) {
  if (p_event.button != MouseButton::Left) return;
  _pressed = false;
  ShowState();
}

}  // namespace orlax
