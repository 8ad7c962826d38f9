#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "tracked_players/body/AthleteBones.h"

namespace orlax::athlete {

/// Moves the helper bones of an avatar after each pose.
class LimbHelpers final : public Component {
 public:
  /// All bones in the order of `BonesOf`.
  void Init(const std::vector<Ref<SceneObject>>& p_bones);
  void OnLateStep() override;
  void Follow();

 private:
  struct Helper {
    Ref<SceneObject> bone, source, reference;
    Quaternion rest;  // the source's rotation as the reference sees it
    float swing, twist;
  };
  std::vector<Helper> _helpers;
};

}  // namespace orlax::athlete
