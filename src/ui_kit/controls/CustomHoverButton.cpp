/*
 * Colours a button's graphics from four facts: whether it is interactable, selected, pressed or
 * under the pointer. The pointer methods and the setters change these facts, and UpdateColor asks
 * ColorOf what each graphic should show. A left press can also start a ripple, whose circle is
 * made once and reused, or a bounce; each has its own tween, killed before a new one starts.
 */
#include "ui_kit/controls/CustomHoverButton.h"

#include "engine/interface/Layout.h"
#include "engine/interface/Mask.h"
#include "engine/interface/Picture.h"
#include "ui_kit/controls/GlassesPlatformManager.h"

namespace orlax {

namespace {

constexpr float s_rippleSize = 40;   // at scale 1
constexpr float s_rippleScale = 10;  // at its end

/// Turns and grows about its middle from now on, and stays where it is.
void CentrePivot(Rectangle& p_rectangle) {
  // Moving the pivot alone would shift the rectangle, so its position follows by the same share of
  // its size. With pivot (0, 1) and a size of 200 by 50 it moves by (100, -25); a second call
  // finds no way left and changes nothing.
  const Vector2 way = Vector2{0.5f, 0.5f} - p_rectangle.Pivot();
  const Vector2 size = p_rectangle.SizeDelta();
  const Vector2 position = p_rectangle.AnchoredPosition();
  p_rectangle.SetPivot({0.5f, 0.5f});
  p_rectangle.SetAnchoredPosition(position + Vector2{way.x * size.x, way.y * size.y});
}

}  // namespace

// --- State

void CustomHoverButton::EnableButton() {
  SetInteractable(true);
  UpdateColor();
}

void CustomHoverButton::DisableButton() {
  SetInteractable(false);
  UpdateColor();
}

void CustomHoverButton::SetSelectedManually(bool p_selected) {
  _isSelected = p_selected;
  UpdateColor();
}

void CustomHoverButton::DeselectManuallyAndNoHover() {
  _isPointerOver = false;
  SetSelectedManually(false);
}

// The first state that applies wins: disabled, selected, pressed, then hovered. A selected button
// therefore ignores pressedColor, and a pressed one without that colour can still show the
// highlighted one. The result refers into p_entry.
const Color& CustomHoverButton::ColorOf(const GraphicEntrie& p_entry) const {
  const Color& normal = p_entry.normalColor;
  if (!IsInteractable()) return p_entry.disabledColor ? *p_entry.disabledColor : normal;
  if (_isSelected) {
    if (_isPointerOver && p_entry.selectedHighlightedColor) return *p_entry.selectedHighlightedColor;
    return p_entry.selectedColor ? *p_entry.selectedColor : normal;
  }
  if (_isPressed && p_entry.pressedColor) return *p_entry.pressedColor;
  return _isPointerOver && p_entry.highlightedColor ? *p_entry.highlightedColor : normal;
}

void CustomHoverButton::UpdateColor() {
  for (const GraphicEntrie& entry : entries) {
    if (entry.targetGraphicToColor) entry.targetGraphicToColor->SetColor(ColorOf(entry));
  }
}

void CustomHoverButton::OnWake() {
  // The base class's own transition is off, so that ColorOf decides the colours.
  SetTransition(ControlTransition::None);
  Button::OnWake();
  UpdateColor();
}

void CustomHoverButton::OnStart() {
  Button::OnStart();
  UpdateColor();
}

void CustomHoverButton::OnDisable() {
  Button::OnDisable();
  // An exit or release may not reach a disabled button, which would otherwise come back looking
  // hovered or pressed. The selection is kept.
  _isPointerOver = _isPressed = false;
  UpdateColor();
  _rippleTween.Kill();
  if (_ripple) _ripple->Object().SetActive(false);
}

// --- Touches

void CustomHoverButton::OnPointerEnter(const PointerEvent& p_event) {
  Button::OnPointerEnter(p_event);
  _isPointerOver = true;
  UpdateColor();
  // The hover is noted even when the button can't be used, so enabling it shows the right colour.
  // OnHoverExit, unlike OnHoverEnter, is raised in that case too.
  if (!IsInteractable()) return;
  if (const auto glasses = GlassesPlatformManager::Instance()) glasses->Vibrations(p_event.pointer, 0.2f, 0.1f);
  OnHoverEnter.Raise();
}

void CustomHoverButton::OnPointerExit(const PointerEvent& p_event) {
  Button::OnPointerExit(p_event);
  _isPointerOver = false;
  UpdateColor();
  OnHoverExit.Raise();
}

void CustomHoverButton::OnPointerDown(const PointerEvent& p_event) {
  Button::OnPointerDown(p_event);
  if (p_event.button != MouseButton::Left || !CanBeUsed()) return;
  _isPressed = true;
  if (_RippleEffect) {
    ShowRipple(p_event);
  } else {
    UpdateColor();
  }
  if (_BounceEffect) Bounce();
}

void CustomHoverButton::OnPointerUp(const PointerEvent& p_event) {
  Button::OnPointerUp(p_event);
  // CanBeUsed isn't asked here, so a button disabled while held down doesn't stay pressed.
  if (p_event.button != MouseButton::Left) return;
  _isPressed = false;
  UpdateColor();
}

void CustomHoverButton::ShowRipple(const PointerEvent& p_event) {
  if (!_MaskButton) _MaskButton = GetComponent<Mask>();
  if (!_MaskButton) return;
  const std::optional<Vector2> place = p_event.PositionIn(_MaskButton->Object());
  if (!place) return;
  if (!_ripple) {
    _ripple = CreateElement<Picture>("Ripple", &_MaskButton->Object());
    // A circle 40 wide that ends ten times as large, at 400.
    _ripple->GetRectangle().SetSize({s_rippleSize, s_rippleSize});
    _ripple->SetCornerRadius(s_rippleSize / 2);
    _ripple->Object().AddComponent<LayoutElement>().SetIgnoresLayout(true);
    _ripple->Object().SetSiblingIndex(0);  // below the words
  }
  // Also brings back the alpha that the last ripple faded to 0.
  _ripple->SetColor(_RippleColor);
  _ripple->Object().SetLocalPosition({place->x, place->y, 0});
  _ripple->Object().SetActive(true);
  _rippleTween.Kill();
  _rippleTween = Sequence()
                     .Append(Tween::To(*_ripple, Animated::LocalScale, Vector3::One() * s_rippleScale, _RippleDuration)
                                 .From({0, 0, 0})
                                 .With(Ease::Linear))
                     .Join(Tween::To(*_ripple, Animated::Alpha, 0, _RippleDuration).With(Ease::Linear))
                     .OwnedBy(*this)
                     .OnDone(*this, [this] {
                       if (_ripple) _ripple->Object().SetActive(false);
                     });
}

void CustomHoverButton::Bounce() {
  constexpr float seconds = 0.1f;
  if (!_BounceGraphicTarget) _BounceGraphicTarget = Object();
  SceneObject& target = *_BounceGraphicTarget;
  if (auto* rectangle = target.FindComponent<Rectangle>()) CentrePivot(*rectangle);
  const Vector3 large = Vector3::One() * _BounceSize;
  // A bounce cut short may leave the target enlarged; the new one starts from scale 1 and takes
  // 0.1 seconds each way.
  _bounceTween.Kill();
  _bounceTween =
      Sequence()
          .Append(Tween::To(target, Animated::LocalScale, large, seconds).From(Vector3::One()).With(Ease::Linear))
          .Append(Tween::To(target, Animated::LocalScale, Vector3::One(), seconds).With(Ease::Linear));
}

}  // namespace orlax
