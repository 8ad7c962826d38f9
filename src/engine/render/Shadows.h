#pragma once

#include <vector>

#include "engine/render/Painter.h"

namespace orlax {

class Light;

/// What things take from others: the sun, and close above the ground the light of the sky.
class Shadows {
 public:
  /// Without a sun only the shade close to the ground is drawn.
  void Draw(Painter& p_painter, const std::vector<const DrawItem*>& p_casters, const Light* p_sun, const Bounds& p_area,
            int p_size);

  /// Brings what shaders need to know into their values.
  void Describe(ViewValues& p_values) const;

 private:
  void MakeMaps(int p_size);
  void DrawSun(Painter& p_painter, const std::vector<const DrawItem*>& p_casters, const Light& p_sun,
               const Bounds& p_area);
  void DrawContact(Painter& p_painter, const std::vector<const DrawItem*>& p_casters, const Bounds& p_area);

  struct Map {
    gl::Object<gl::Kind::Texture> texture;
    gl::Object<gl::Kind::Framebuffer> target;
    int width = 0;
    int height = 0;
    void MakeDepth(int p_width, int p_height, bool p_compares);
    void MakeColor(int p_width, int p_height);
    void Begin() const;
  };

  Map _sun;
  Map _heights;  // of the lowest thing above each place on the ground
  Map _halfBlurred;
  Map _contact;
  Matrix4 _sunMatrix;
  Vector4 _contactPlace;
  std::shared_ptr<Material> _blur;
};

}  // namespace orlax
