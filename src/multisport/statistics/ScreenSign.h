#pragma once

#include "engine/render/CameraFollower.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

/// Keeps an element of a screen canvas over its own place in the scene, at one size. The element is seen while this is.
class ScreenSign final : public CameraFollower {
 public:
  Ref<SceneObject> _Element;  // set by the template

  void OnEnable() override;
  void OnDisable() override;

 private:
  void FollowCamera(const Camera& p_camera) override;
};

}  // namespace orlax
