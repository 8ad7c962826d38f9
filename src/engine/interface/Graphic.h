#pragma once

#include <memory>

#include "engine/interface/Rectangle.h"
#include "engine/maths/Color.h"

namespace orlax {

class Material;
class Quads;
class Texture;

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

  /// Drawn only where the nearest mask above doesn't lie: the mask's shape is cut out of it.
  bool IsCutOut() const { return _cutOut; }
  void SetCutOut(bool p_cutOut);

  /// Another material than the interface's own; none brings that one back.
  const std::shared_ptr<Material>& GetMaterial() const { return _material; }
  void SetMaterial(std::shared_ptr<Material> p_material);

  /// Added to the object when it has none.
  Rectangle& GetRectangle() const;

  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;

  /// Gives the quads to draw, in the space of the rectangle. Called again after `Redraw`.
  virtual void Draw(Quads& p_quads) = 0;
  /// The texture that the quads take their picture from.
  virtual const std::shared_ptr<Texture>& DrawnTexture() const;
  /// Grows with each `Redraw`.
  std::uint32_t Version() const { return _version; }

 protected:
  /// Something to be seen has changed.
  void Redraw() { ++_version; }
  /// Something that isn't in the quads has changed: the texture, the material, a mask.
  void RedrawCanvas();
  /// What to draw with: the colour as the control's state changes it.
  Color ShownColor() const { return _color * _tint; }

 private:
  friend class Control;
  void SetTint(const Color& p_tint);

  Color _color;
  Color _tint;  // of the control's state
  std::shared_ptr<Material> _material;
  std::uint32_t _version = 1;
  bool _touchTarget = false;
  bool _cutOut = false;
};

}  // namespace orlax
