#pragma once

#include <vector>

#include "engine/render/CameraFollower.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

/// Keeps elements of a screen canvas over their places on the court, as the camera moves. All can be read from
/// everywhere: they have one size, and those that would lie on another one move up.
class CourtLabels final : public CameraFollower {
 public:
  /// A flag flies from its place toward the nearer side of the picture; all others have their pivot there. The element
  /// must not be part of a layout.
  void Add(SceneObject& p_element, Vector3 p_place, bool p_isFlag = false);
  void Move(const SceneObject& p_element, Vector3 p_place);

 private:
  struct Entry {
    Ref<SceneObject> element;
    Vector3 place;
    bool isFlag;
    Vector3 onScreen;
  };
  void FollowCamera(const Camera& p_camera) override;

  std::vector<Entry> _labels;
};

}  // namespace orlax
