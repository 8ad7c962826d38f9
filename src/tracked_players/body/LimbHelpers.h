#pragma once

#include <array>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "tracked_players/body/AthleteBones.h"

namespace orlax::athlete {

/// Moves the helper bones of an avatar after each pose, and keeps its toes on the ground.
class LimbHelpers final : public Component {
 public:
  /// All bones in the order of `BonesOf`.
  void Init(const std::vector<Ref<SceneObject>>& p_bones);
  void OnLateStep() override;
  void Follow();

 private:
  void BendToes();

  struct Helper {
    Ref<SceneObject> bone, source, reference;
    // As they were at first, in the reference's axes.
    Vector3 position, sourcePosition;
    Quaternion rest;  // of the source
    float swing, twist;
  };
  std::vector<Helper> _helpers;
  struct Toes {
    Ref<SceneObject> bone;
    Quaternion rest;  // local
  };
  std::array<Toes, 2> _toes;
};

}  // namespace orlax::athlete
