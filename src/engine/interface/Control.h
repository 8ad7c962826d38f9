#pragma once

#include "engine/animation/Tween.h"
#include "engine/interface/Graphic.h"
#include "engine/interface/Pointers.h"

namespace orlax {

/// The colours of a control's target graphic, multiplied with the graphic's own.
struct ControlColors {
  Color normal = Color::White();
  Color highlighted = {0.96f, 0.96f, 0.96f, 1};
  Color pressed = {0.78f, 0.78f, 0.78f, 1};
  Color selected = {0.96f, 0.96f, 0.96f, 1};
  Color disabled = {0.78f, 0.78f, 0.78f, 0.5f};
  float multiplier = 1;
  float fadeSeconds = 0.1f;
  bool operator==(const ControlColors&) const = default;
};

enum class ControlTransition : std::uint8_t { None, Colors };
ORLAX_ENUM_NAMES(ControlTransition, None, Colors)

/// Base of what a user can press. Takes touches by its target graphic; none set means the first one on the object or
/// below it, which may come later than the control, but before its first frame.
class Control : public Component,
                public IPointerEnterHandler,
                public IPointerExitHandler,
                public IPointerDownHandler,
                public IPointerUpHandler {
 public:
  /// The control's own switch.
  bool IsInteractable() const { return _interactable; }
  void SetInteractable(bool p_interactable);
  /// With the groups above, too.
  bool CanBeUsed() const;

  Ref<Graphic> TargetGraphic() const { return _target; }
  void SetTargetGraphic(const Ref<Graphic>& p_graphic);
  const ControlColors& Colors() const { return _colors; }
  void SetColors(const ControlColors& p_colors);
  void SetTransition(ControlTransition p_transition);

  bool IsPressed() const { return _pressed; }
  /// Brings the colours up to date; runs by itself after every change. A new state fades in, while a control that
  /// comes to the screen has its colours at once.
  void ShowState() { ShowState(_colors.fadeSeconds); }

  void OnWake() override;
  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnPointerEnter(const PointerEvent& p_event) override;
  void OnPointerExit(const PointerEvent& p_event) override;
  void OnPointerDown(const PointerEvent& p_event) override;
  void OnPointerUp(const PointerEvent& p_event) override;

 private:
  const Color& StateColor() const;
  void ShowState(float p_fadeSeconds);

  Ref<Graphic> _target;
  ControlColors _colors;
  ControlTransition _transition = ControlTransition::Colors;
  bool _interactable = true;
  bool _over = false;
  bool _pressed = false;
  Color _tint;
  Tween _fade;
};

}  // namespace orlax
