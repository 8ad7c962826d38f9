#pragma once

#include <vector>

#include "engine/cameras/VirtualCamera.h"

namespace orlax {

/// Several objects that a camera looks at as one. Its own object stands in their weighted middle.
class TargetGroup final : public Component {
 public:
  struct Member {
    Ref<SceneObject> target;
    float weight = 1;
    float radius = 0;
  };
  std::vector<Member> members;

  void Add(SceneObject& p_target, float p_weight, float p_radius);
  void Remove(const SceneObject& p_target);
  bool Contains(const SceneObject& p_target) const;

  void OnLateStep() override;
};

/// Lets a virtual camera that looks at a target group turn and zoom until the group fills its share of the picture.
class GroupFraming final : public CameraExtension {
 public:
  /// The share of the picture that the group takes.
  float framingSize = 0.8f;
  /// Looks beside the group's middle; metres in the group's own space.
  Vector3 trackedOffset;
  /// How far the group may stray from the picture's middle, as a share of the picture, before the camera must follow.
  /// Within it the camera follows gently.
  Vector2 softZone{0.3f, 0.3f};
  float narrowestView = 3;  // degrees
  float widestView = 60;
  /// Seconds in which it covers half of a change of the view; 0 is there at once.
  float zoomHalfTime = 0;
  /// How far a member of a weight above 1 may be beside and below the picture's middle, in halves of its height,
  /// however the others pull the camera away from it. 0: as far as it likes. Such a member doesn't leave the picture
  /// upwards, either: while it is high, the view may be wider than the widest.
  Vector2 farthest;

  void AfterStage(CameraStage p_stage, CameraState& p_state, float p_deltaTime) override;
  void OnEnable() override { _follows = false; }

 private:
  Quaternion _rotation;  // of the last frame
  float _view = 0;       // too
  Vector2 _turned;       // too, to who would be too far; in degrees
  bool _follows = false;
};

}  // namespace orlax
