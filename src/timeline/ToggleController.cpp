/*
 * Changes a switch's state at once and lets its look follow by a tween, raising the event only for
 * a real change that asks for it.
 */
#include "timeline/ToggleController.h"

#include "ui_kit/styles/Styles.h"

namespace orlax {

void ToggleController::SetIsOn(bool p_on, bool p_notify) {
  if (_isOn == p_on) return;
  _isOn = p_on;
  _move.Kill();
  constexpr float Seconds = 0.3f;
  _move = Tween::Run(*this, _share, p_on ? 1.0f : 0.0f, Seconds, [this](float p_share) { Show(p_share); });
  _move.With(Ease::OutCubic);
  if (p_notify) ToggleValueChangedEvent.Raise(p_on);
}

void ToggleController::Show(float p_share) {
  _share = p_share;
  // The knob takes half the width: 0 to 0.5 when off, 0.25 to 0.75 halfway, 0.5 to 1 when on.
  _Circle->GetRectangle().SetAnchors({p_share / 2, 0}, {(p_share + 1) / 2, 1});
  _Circle->SetColor(Lerp(Paint::Soft, Paint::OnAccent, p_share));
  _Ground->SetColor(Lerp(Paint::Raised, Paint::Accent, p_share));
}

}  // namespace orlax
