#pragma once

#include <memory>

#include "engine/maths/Color.h"
#include "engine/maths/Quaternion.h"
#include "engine/render/Mesh.h"

namespace orlax {

/// Puts coloured boxes and faces together in one mesh, for what stands still.
class MeshSketch {
 public:
  /// The colour falls to a share of itself at the bottom, as where little light comes down.
  void AddBox(Vector3 p_centre, Vector3 p_size, const Color& p_color, float p_bottomShade = 1,
              const Quaternion& p_turn = {});
  /// A ball of few faces.
  void AddBall(Vector3 p_centre, Vector3 p_radii, const Color& p_color);
  /// Corners run counter-clockwise as seen from the front.
  void AddFace(Vector3 p_a, Vector3 p_b, Vector3 p_c, Vector3 p_d, const Color& p_color);

  std::shared_ptr<Mesh> Finish();

 private:
  std::shared_ptr<Mesh> _mesh = std::make_shared<Mesh>();
};

}  // namespace orlax
