#pragma once

#include "engine/scene/Component.h"

namespace orlax {

class Camera;

/// Base of what keeps to the main camera: a sign that faces it, a mark that has one size in its picture.
///
///   class Sign final : public CameraFollower {
///     void FollowCamera(const Camera& p_camera) override { Object().SetRotation(p_camera.Object().Rotation()); }
///   };
///
/// - Follows when it is enabled, and in each frame after the cameras have their places; never without a camera.
/// - Who does the same in a late step is a frame behind.
/// - `OnEnable` and `OnDisable` of a class below call these.
class CameraFollower : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override;

 private:
  virtual void FollowCamera(const Camera& p_camera) = 0;
  void Follow();
};

}  // namespace orlax
