#pragma once

#include <memory>
#include <vector>

#include "engine/render/Material.h"
#include "venues/MeshSketch.h"

namespace orlax {

class SceneObject;

/// People who sit and watch. Each is a picture of a body and one of a head, which turn to the camera. Edges of pictures
/// mix with what is behind them, so that people are drawn from the far ones to the near ones, in the order that fits
/// the camera.
class ArenaCrowd {
 public:
  ArenaCrowd();

  /// All crowds of an arena share it.
  static std::shared_ptr<Material> MakeMaterial();

  /// `p_floor` is below the seat's middle, `p_behind` the way that the back of the seat looks. What stands before the
  /// seat hides `p_hidden` metres above the floor from who looks on a level. Those of one block are drawn together, or
  /// not at all when none of them is in the picture.
  void Add(std::size_t p_block, Vector3 p_floor, Vector3 p_behind, int p_person, float p_light, float p_hidden);
  /// Puts them into the scene. Once, at the end.
  void Finish(SceneObject& p_parent, const std::shared_ptr<Material>& p_material);

 private:
  std::vector<Vector2> _necks;  // of each person in the pictures
  std::vector<MeshSketch> _blocks;
};

}  // namespace orlax
