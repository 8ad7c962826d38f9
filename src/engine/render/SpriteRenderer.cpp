/*
 * Shows a part of a texture as a single quad. The setters only mark it as changed; the next Draw
 * rebuilds the corners from the sprite's area, pivot and colour, and later frames reuse them.
 */
#include "engine/render/SpriteRenderer.h"

namespace orlax {

SpriteRenderer::SpriteRenderer() {
  castsShadow = false;
  SetMaterial(Material::Create("Sprite"));
}

void SpriteRenderer::SetSprite(Sprite p_sprite) {
  _sprite = std::move(p_sprite);
  _changed = true;
}

void SpriteRenderer::SetColor(const Color& p_color) {
  _color = p_color;
  _changed = true;
}

Rect SpriteRenderer::Area() const {
  // The width alone decides whether an area was given. Without a texture there is no size to fall
  // back on.
  if (_sprite.area.width > 0 || !_sprite.texture) return _sprite.area;
  return {0, 0, static_cast<float>(_sprite.texture->Width()), static_cast<float>(_sprite.texture->Height())};
}

Bounds SpriteRenderer::LocalBounds() const {
  // An area of 200 x 100 pixels at 100 per unit measures 2 x 1. A pivot in the middle puts its
  // lower left corner at (-1, -0.5).
  const Vector2 size = Area().Size() / _sprite.pixelsPerUnit;
  const Vector2 low = size * _sprite.pivot * -1.0f;
  return Bounds::FromCorners({low.x, low.y, 0}, {low.x + size.x, low.y + size.y, 0.001f});
}

void SpriteRenderer::Draw(DrawList& p_list) {
  if (!_sprite.texture) return;
  if (_changed) {
    _changed = false;
    _batch.Clear();
    const Bounds bounds = LocalBounds();
    const Rect area = Area();
    const Vector2 size{static_cast<float>(_sprite.texture->Width()), static_cast<float>(_sprite.texture->Height())};
    const auto corner = [&](bool p_right, bool p_top) {
      BatchVertex vertex;
      vertex.position = {p_right ? bounds.Max().x : bounds.Min().x, p_top ? bounds.Max().y : bounds.Min().y, 0};
      // Pixels become shares of the whole texture: an area from x = 64 with width 32 in a texture
      // of 128 runs from 0.5 to 0.75.
      vertex.uv = {(p_right ? area.x + area.width : area.x) / size.x, (p_top ? area.y + area.height : area.y) / size.y};
      vertex.color = _color;
      return vertex;
    };
    _batch.AddQuad(corner(false, false), corner(true, false), corner(true, true), corner(false, true));
  }
  Values().SetTexture("_MainTex", _sprite.texture);
  p_list.Add(MakeItem(_batch));
}

}  // namespace orlax
