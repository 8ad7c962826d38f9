/*
 * Turns a sprite, a colour and their decorations into quads for the interface. The setters store
 * what they get and ask for a redraw; nothing is worked out until Draw runs. Draw first settles
 * the area, then adds the shadow, and after that takes one of three ways: nine stretched parts for
 * a sprite with a border, one whole quad, or a cut polygon for a partial fill. PreferredSize and
 * PictureShares feed both the drawing and the layout, so a change to them shows in both.
 */
#include "engine/interface/Picture.h"

#include <cmath>

#include "engine/interface/Quads.h"

namespace orlax {

namespace {

/// The part of an area that a hand has passed which starts at the top and turns clockwise.
std::vector<std::vector<Vector2>> Pie(const Rect& p_area, float p_share) {
  // Builds a fan of triangles around the centre, one for each eighth of a turn that has begun. A
  // share of 0.3 gives three: 0 to 0.125, 0.125 to 0.25 and 0.25 to 0.3.
  const Vector2 centre = p_area.Centre();
  const Vector2 half = p_area.Size() * 0.5f;
  const auto edgeAt = [&](float p_turn) {
    const float angle = p_turn * 2 * Pi;
    // Sine goes to x and cosine to y, so that a turn of 0 points up and a growing turn moves to
    // the right.
    const Vector2 direction{std::sin(angle), std::cos(angle)};
    // Dividing by the larger component pushes the point out to the edge. At a turn of 0.125 both
    // are about 0.707, the reach is about 1.414, and the point lands exactly on the upper right
    // corner.
    const float reach = 1 / std::max({std::abs(direction.x), std::abs(direction.y), 1e-6f});
    return centre + half * direction * reach;  // turns evenly on a square
  };
  std::vector<std::vector<Vector2>> parts;
  // The rectangle's corners lie at odd eighths. Wider steps could run straight from one side to
  // the next and cut a corner off.
  constexpr float Eighth = 0.125f;
  for (float from = 0; from < p_share; from += Eighth) {
    parts.push_back({centre, edgeAt(from), edgeAt(std::min(p_share, from + Eighth))});
  }
  return parts;
}

}  // namespace

void Picture::SetSprite(Sprite p_sprite) {
  // Has to be compared before the move below replaces the old texture.
  const bool isOtherTexture = _sprite.texture != p_sprite.texture;
  _sprite = std::move(p_sprite);
  if (isOtherTexture) {
    RedrawCanvas();
  } else {
    Redraw();
  }
  Layout::Mark(GetRectangle());
}

void Picture::SetTexture(std::shared_ptr<Texture> p_texture) {
  // Setting the same texture again leaves the sprite's area and border as they are; another
  // texture starts from a fresh sprite.
  if (_sprite.texture == p_texture) return;
  Sprite sprite;
  sprite.texture = std::move(p_texture);
  sprite.pixelsPerUnit = 1;
  SetSprite(std::move(sprite));
}

void Picture::SetKeepsAspect(bool p_keeps) {
  Set(_keepsAspect, p_keeps);
}

Vector2 Picture::PreferredSize() const {
  if (!_sprite.texture || _sprite.pixelsPerUnit <= 0) return {};
  // An area without width or height stands for the whole texture.
  const bool isWhole = _sprite.area.width <= 0 || _sprite.area.height <= 0;
  const Vector2 pixels =
      isWhole ? Vector2{static_cast<float>(_sprite.texture->Width()), static_cast<float>(_sprite.texture->Height())}
              : _sprite.area.Size();
  return pixels / _sprite.pixelsPerUnit;
}

void Picture::SetCornerRadii(const std::array<float, 4>& p_radii) {
  Set(_radii, p_radii);
}

void Picture::SetGradient(Gradient p_gradient, float p_angle) {
  _gradient = std::move(p_gradient);
  _gradientAngle = p_angle;
  Redraw();
}

void Picture::SetFillAmount(float p_share) {
  // Draw relies on the range from 0 to 1 to tell an empty, a partial and a full picture apart.
  Set(_fillAmount, Clamp01(p_share));
}

void Picture::SetFillMethod(FillMethod p_method) {
  Set(_fillMethod, p_method);
}

void Picture::SetBorder(float p_width, const Color& p_color) {
  Set(_borderWidth, p_width);
  Set(_borderColor, p_color);
}

void Picture::SetShadow(float p_softness, const Color& p_color, Vector2 p_offset) {
  Set(_shadowSoftness, p_softness);
  Set(_shadowColor, p_color);
  _shadowOffset = p_offset;
  Redraw();
}

LayoutSize Picture::GetLayoutSize(Axis p_axis) const {
  if (!_sprite.texture) return {};
  const Vector2 size = PreferredSize();
  return {-1, p_axis == Axis::Horizontal ? size.x : size.y, -1};
}

Rect Picture::PictureShares() const {
  if (!_sprite.texture || _sprite.area.width <= 0 || _sprite.area.height <= 0) return {0, 0, 1, 1};
  const auto width = static_cast<float>(_sprite.texture->Width());
  const auto height = static_cast<float>(_sprite.texture->Height());
  const Rect& area = _sprite.area;
  // In shares of the texture: an area at x 32 and 64 wide, in a texture of 128, gives 0.25 and
  // 0.5.
  return {area.x / width, area.y / height, area.width / width, area.height / height};
}

void Picture::DrawStretched(Quads& p_quads, const Rect& p_area) const {
  const Vector4& border = _sprite.border;
  // Undoes the division in PreferredSize, because the border is counted in pixels.
  const Vector2 picture = PreferredSize() * _sprite.pixelsPerUnit;
  const Rect shares = PictureShares();
  // The corners keep their size, unless there is no room for them.
  const float fit = std::min({1.0f, p_area.width * _sprite.pixelsPerUnit / std::max(border.x + border.z, 1.0f),
                              p_area.height * _sprite.pixelsPerUnit / std::max(border.y + border.w, 1.0f)}) /
                    _sprite.pixelsPerUnit;
  // Example with borders of 10 on both sides, one pixel per unit, a width of 15 and ample height:
  // the fit is 0.75, the columns stand at 0, 7.5, 7.5 and 15, and the empty middle one is left out
  // below.
  const std::array<float, 4> x{0, border.x * fit, p_area.width - border.z * fit, p_area.width};
  const std::array<float, 4> y{0, border.y * fit, p_area.height - border.w * fit, p_area.height};
  const std::array<float, 4> u{0, border.x / picture.x, 1 - border.z / picture.x, 1};
  const std::array<float, 4> v{0, border.y / picture.y, 1 - border.w / picture.y, 1};
  for (std::size_t row = 0; row < 3; ++row) {
    for (std::size_t column = 0; column < 3; ++column) {
      Shape part;
      part.color = ShownColor();
      part.hasPicture = true;
      part.area = {p_area.x + x[column], p_area.y + y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
      part.picture = {shares.x + u[column] * shares.width, shares.y + v[row] * shares.height,
                      (u[column + 1] - u[column]) * shares.width, (v[row + 1] - v[row]) * shares.height};
      if (part.area.width > 0 && part.area.height > 0) p_quads.Add(part);
    }
  }
}

void Picture::Draw(Quads& p_quads) {
  Shape shape;
  shape.area = GetRectangle().Area();
  const Vector2 picture = PreferredSize();
  if (_keepsAspect && picture.x > 0 && picture.y > 0) {
    // The smaller ratio makes both sides fit. A picture of 100 by 50 in 200 by 200 is scaled by 2
    // and centred, with 50 left free above and below.
    const float scale = std::min(shape.area.width / picture.x, shape.area.height / picture.y);
    const Vector2 size = picture * scale;
    const Vector2 low = shape.area.Centre() - size * 0.5f;
    shape.area = {low.x, low.y, size.x, size.y};
  }
  // Added before the picture so that it lies behind. It takes the whole area, whatever the fill
  // amount is.
  if (_shadowColor.a > 0 && _shadowSoftness > 0) {
    Shape shadow;
    shadow.area = shape.area;
    shadow.area.x += _shadowOffset.x;
    shadow.area.y += _shadowOffset.y;
    shadow.radii = _radii;
    shadow.color = _shadowColor;
    shadow.softness = _shadowSoftness;
    p_quads.Add(shadow);
  }
  shape.radii = _radii;
  shape.color = ShownColor();
  shape.hasPicture = _sprite.texture != nullptr;
  shape.picture = PictureShares();
  // Starting at the right end with a negative width flips the picture once more, so that it reads
  // the right way round in a mirrored place.
  if (p_quads.IsMirrored())
    shape.picture = {shape.picture.Max().x, shape.picture.y, -shape.picture.width, shape.picture.height};
  // Points into this object; Quads reads it during the calls to Add and doesn't keep it.
  shape.gradient = _gradient ? &*_gradient : nullptr;
  shape.gradientAngle = _gradientAngle;
  shape.borderWidth = _borderWidth;
  shape.borderColor = _borderColor;
  const bool hasEdge = _sprite.border.x + _sprite.border.y + _sprite.border.z + _sprite.border.w > 0;
  if (_sprite.texture && hasEdge) {
    DrawStretched(p_quads, shape.area);
    return;
  }
  if (_fillAmount >= 1) {
    p_quads.Add(shape);
    return;
  }
  if (_fillAmount <= 0) return;
  // The shape keeps its full area, and only the polygon shrinks. So the picture and the gradient
  // are cut off rather than squeezed.
  const Rect& area = shape.area;
  if (_fillMethod == FillMethod::Clockwise) {
    for (const auto& part : Pie(area, _fillAmount)) p_quads.Add(shape, part);
    return;
  }
  const bool isLevel = _fillMethod == FillMethod::LeftToRight || _fillMethod == FillMethod::RightToLeft;
  const bool fromEnd = _fillMethod == FillMethod::RightToLeft || _fillMethod == FillMethod::TopToBottom;
  const Vector2 size{isLevel ? area.width * _fillAmount : area.width,
                     isLevel ? area.height : area.height * _fillAmount};
  // With a width of 200 and an amount of 0.25, filling from the left shows 0 to 50 and filling
  // from the right shows 150 to 200.
  const Vector2 low = fromEnd ? area.Max() - size : area.Min();
  const Vector2 high = low + size;
  p_quads.Add(shape, {low, {low.x, high.y}, high, {high.x, low.y}});
}

}  // namespace orlax
