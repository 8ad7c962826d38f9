#pragma once

#include "engine/interface/Rectangle.h"
#include "engine/maths/Color.h"

namespace orlax {

class Material;
class Quads;

/// Base of everything on a canvas that is drawn.
class Graphic : public Component {
 public:
  const Color& GetColor() const { return _color; }
  void SetColor(const Color& p_color);
  void SetAlpha(float p_alpha) { SetColor(_color.WithAlpha(p_alpha)); }

  /// Whether touches find this element. Off at the start; controls switch it on for the graphic that they are touched
  /// by.
  bool IsTouchTarget() const { return _touchTarget; }
  void SetTouchTarget(bool p_target) { _touchTarget = p_target; }

  /// Drawn only where no mask above lies: cuts the mask's shape out.
  bool IsCutOut() const { return _cutOut; }
  void SetCutOut(bool p_cutOut);

  /// Added to the object when it has none.
  Rectangle& GetRectangle() const;

  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;

  /// Gives the quads to draw, in the space of the rectangle. Called again after `Redraw`.
  virtual void Draw(Quads& p_quads) = 0;

 protected:
  /// Something to be seen has changed.
  void Redraw();

 private:
  Color _color;
  bool _touchTarget = false;
  bool _cutOut = false;
};

}  // namespace orlax
