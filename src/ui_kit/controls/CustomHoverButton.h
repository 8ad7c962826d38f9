#pragma once

#include <optional>
#include <vector>

#include "engine/interface/Button.h"

namespace orlax {

class Mask;
class Picture;

/// One graphic of a button, and what colour it has in which state. A state without a colour has the normal one.
struct GraphicEntrie {
  Ref<Graphic> targetGraphicToColor;
  Color normalColor = Color::White();
  std::optional<Color> highlightedColor = {};  // under the pointer
  std::optional<Color> pressedColor = {};
  std::optional<Color> selectedColor = {};
  std::optional<Color> selectedHighlightedColor = {};
  std::optional<Color> disabledColor = {};
};

/// The button of the application. It colours its graphics by its state, can be marked as selected, and answers a touch
/// with a ripple or a bounce.
///
///   button.entries = {{.targetGraphicToColor = ground, .normalColor = Paint::Card, .selectedColor = Paint::Accent}};
///   button._BounceEffect = true;
///   button.Clicked.Add(*this, &Panel::ShowSet);
///   button.SetSelectedManually(true);
class CustomHoverButton : public Button {
 public:
  std::vector<GraphicEntrie> entries;

  /// Grows for a moment when it is pressed. Not for the rows of a list, which jump while one scrolls.
  bool _BounceEffect = false;
  float _BounceSize = 1.1f;
  Ref<SceneObject> _BounceGraphicTarget;  // none means the button's own object

  /// A circle grows from the place of the touch, within the mask.
  bool _RippleEffect = false;
  float _RippleDuration = 0.4f;
  Color _RippleColor = Color::White();
  Ref<Mask> _MaskButton;  // none means the one on the button's own object; without any there is no ripple

  void EnableButton();
  void DisableButton();

  /// The mark that screens set, for tabs and filters.
  bool IsSelected() const { return _isSelected; }
  void SetSelectedManually(bool p_selected);
  void SelectManually() { SetSelectedManually(true); }
  void DeselectManually() { SetSelectedManually(false); }
  /// As if the pointer were elsewhere, for a button that moves away from under it.
  void DeselectManuallyAndNoHover();

  /// Shows the colours of the present state. Runs by itself after every change but that of `entries`.
  void UpdateColor();

  Event<> OnHoverEnter;
  Event<> OnHoverExit;

  void OnWake() override;
  void OnStart() override;
  void OnDisable() override;
  void OnPointerEnter(const PointerEvent& p_event) override;
  void OnPointerExit(const PointerEvent& p_event) override;
  void OnPointerDown(const PointerEvent& p_event) override;
  void OnPointerUp(const PointerEvent& p_event) override;

 private:
  const Color& ColorOf(const GraphicEntrie& p_entry) const;
  void ShowRipple(const PointerEvent& p_event);
  void Bounce();

  bool _isPointerOver = false;
  bool _isSelected = false;
  bool _isPressed = false;
  Ref<Picture> _ripple;  // made at the first press
  Tween _rippleTween;
  Tween _bounceTween;
};

}  // namespace orlax
