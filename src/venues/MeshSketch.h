#pragma once

#include <array>
#include <memory>

#include "engine/maths/Color.h"
#include "engine/maths/Quaternion.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

namespace orlax {

/// Puts coloured boxes and faces together in one mesh, for what stands still. Where the material has a texture, plain
/// faces take its lower left texel.
class MeshSketch {
 public:
  struct Corner {
    Vector3 position;
    Vector3 normal;
    Color color;
    Vector2 uv;
  };

  /// The colour falls to a share of itself at the bottom, as where little light comes down.
  void AddBox(Vector3 p_centre, Vector3 p_size, const Color& p_color, float p_bottomShade = 1,
              const Quaternion& p_turn = {});
  /// Stands upright; narrower at the top when the radii differ.
  void AddPole(Vector3 p_foot, float p_height, float p_radius, float p_topRadius, const Color& p_color,
               int p_sides = 10);
  /// Corners run counter-clockwise as seen from the front, here and below.
  void AddFace(Vector3 p_a, Vector3 p_b, Vector3 p_c, Vector3 p_d, const Color& p_color);
  /// The same with a part of the texture, which is upright when the corners begin at its lower left.
  void AddPicture(Vector3 p_a, Vector3 p_b, Vector3 p_c, Vector3 p_d, const Color& p_color, const Rect& p_part);
  void AddFace(const std::array<Corner, 4>& p_corners);

  std::shared_ptr<Mesh> Finish();

 private:
  std::shared_ptr<Mesh> _mesh = std::make_shared<Mesh>();
};

MeshRenderer& AddMesh(SceneObject& p_parent, const char* p_name, std::shared_ptr<Mesh> p_mesh,
                      std::shared_ptr<Material> p_material);
/// Solid, in the colours of the mesh.
std::shared_ptr<Material> Painted(float p_roughness);

}  // namespace orlax
