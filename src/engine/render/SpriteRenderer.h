#pragma once

#include "engine/render/Renderer.h"

namespace orlax {

/// A part of a texture, with a size in the scene.
struct Sprite {
  std::shared_ptr<Texture> texture;
  Rect area{};                // pixels from the texture's lower left corner; empty is all of it
  Vector2 pivot{0.5f, 0.5f};  // share of the size
  float pixelsPerUnit = 100;
  Vector4 border{};  // pixels that keep their size when the picture is stretched: left, bottom, right, top
};

/// A flat picture in the scene, in its object's x-y plane.
class SpriteRenderer final : public Renderer {
 public:
  SpriteRenderer();

  const Sprite& GetSprite() const { return _sprite; }
  void SetSprite(Sprite p_sprite);
  const Color& GetColor() const { return _color; }
  void SetColor(const Color& p_color);

  Bounds LocalBounds() const override;
  void Draw(DrawList& p_list) override;

 private:
  Rect Area() const;

  Sprite _sprite;
  Color _color;
  Batch _batch;
  bool _changed = true;
};

}  // namespace orlax
