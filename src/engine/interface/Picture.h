#pragma once

#include <array>
#include <memory>
#include <optional>

#include "engine/core/EnumNames.h"
#include "engine/interface/Graphic.h"
#include "engine/interface/Layout.h"
#include "engine/maths/Gradient.h"
#include "engine/render/SpriteRenderer.h"

namespace orlax {

enum class FillMethod : std::uint8_t { LeftToRight, RightToLeft, BottomToTop, TopToBottom, Clockwise };
ORLAX_ENUM_NAMES(FillMethod, LeftToRight, RightToLeft, BottomToTop, TopToBottom, Clockwise)

/// A rectangle with a plain colour, a picture or a gradient; with round corners, a border and a shadow if wanted.
class Picture : public Graphic, public ILayoutElement {
 public:
  /// One without a texture shows the plain colour.
  const Sprite& GetSprite() const { return _sprite; }
  void SetSprite(Sprite p_sprite);
  const std::shared_ptr<Texture>& GetTexture() const { return _sprite.texture; }
  void SetTexture(std::shared_ptr<Texture> p_texture);
  /// Keeps the picture's own ratio within the rectangle.
  void SetKeepsAspect(bool p_keeps);
  /// The picture's own size in units; (0, 0) without one.
  Vector2 PreferredSize() const;

  /// Upper left, upper right, lower right, lower left. Never more than half the shorter side.
  const std::array<float, 4>& CornerRadii() const { return _radii; }
  void SetCornerRadii(const std::array<float, 4>& p_radii);
  void SetCornerRadius(float p_radius) { SetCornerRadii({p_radius, p_radius, p_radius, p_radius}); }

  /// Multiplied with the colour. An angle of 0 runs from left to right, one of 90 from the bottom to the top.
  void SetGradient(Gradient p_gradient, float p_angle = 0);

  /// The share that is to be seen, from where the fill method begins.
  float FillAmount() const { return _fillAmount; }
  void SetFillAmount(float p_share);
  void SetFillMethod(FillMethod p_method);

  /// Inside the edge. A width of 0 means none.
  void SetBorder(float p_width, const Color& p_color);
  /// A soft shadow or glow behind the element.
  void SetShadow(float p_softness, const Color& p_color, Vector2 p_offset = {});

  LayoutSize GetLayoutSize(Axis p_axis) const override;
  void Draw(Quads& p_quads) override;
  const std::shared_ptr<Texture>& DrawnTexture() const override { return _sprite.texture; }

 private:
  template <class T>
  void Set(T& p_member, const T& p_value) {
    if (p_member == p_value) return;
    p_member = p_value;
    Redraw();
  }
  Rect PictureShares() const;
  void DrawStretched(Quads& p_quads, const Rect& p_area) const;

  Sprite _sprite;
  bool _keepsAspect = false;
  std::array<float, 4> _radii{};
  std::optional<Gradient> _gradient;
  float _gradientAngle = 0;
  float _fillAmount = 1;
  FillMethod _fillMethod = FillMethod::LeftToRight;
  float _borderWidth = 0;
  Color _borderColor;
  float _shadowSoftness = 0;
  Color _shadowColor = Color::Clear();
  Vector2 _shadowOffset;
};

}  // namespace orlax
