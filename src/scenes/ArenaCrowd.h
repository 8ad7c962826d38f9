#pragma once

#include <memory>
#include <vector>

#include "engine/maths/Vector.h"
#include "engine/render/Material.h"

namespace orlax {

class SceneObject;

/// People who sit and watch. Each is a picture that turns to the camera, and two triangles.
class ArenaCrowd {
 public:
  static constexpr int Kinds = 80;
  static constexpr int Official = 0;  // in dark clothes with a white cap

  /// All crowds of an arena share it.
  static std::shared_ptr<Material> MakeMaterial();

  /// `p_floor` is where the feet stand, `p_behind` the way that the back of the seat looks.
  void Add(Vector3 p_floor, Vector3 p_behind, int p_kind, float p_light);
  void Finish(SceneObject& p_parent, const std::shared_ptr<Material>& p_material);

 private:
  struct Person {
    Vector3 floor, behind;
    int kind;
    float light;
  };
  std::vector<Person> _people;
};

}  // namespace orlax
