#pragma once

#include <memory>
#include <vector>

#include "engine/maths/Vector.h"
#include "engine/render/Material.h"

namespace orlax {

class SceneObject;

/// People who sit and watch. Each is a picture that turns to the camera, and two triangles. Edges of pictures mix with
/// what is behind them, so that people are drawn from the far ones to the near ones, in the order that fits the camera.
class ArenaCrowd {
 public:
  /// All crowds of an arena share it.
  static std::shared_ptr<Material> MakeMaterial();

  /// `p_floor` is below the seat's middle, `p_behind` the way that the back of the seat looks.
  void Add(Vector3 p_floor, Vector3 p_behind, int p_person, float p_light);
  void Finish(SceneObject& p_parent, const std::shared_ptr<Material>& p_material);

 private:
  struct Person {
    Vector3 floor, behind;
    int picture;
    float light;
  };
  std::vector<Person> _people;
};

}  // namespace orlax
