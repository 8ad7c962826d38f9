#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

// Components that turn signs and labels in the scene toward who reads them. A sign is read from behind its forward
// axis.
namespace orlax {

/// Turns an object about the vertical axis until it can be read from a point, at once or gently. Nothing happens when
/// the point is straight above or below.
void LookAtY(SceneObject& p_object, Vector3 p_point, bool p_lerp = false, float p_speed = 1);
/// The same, but sets the rotation within the parent.
void LookAtLocalY(SceneObject& p_object, Vector3 p_point, bool p_lerp = false, float p_speed = 1);

/// Can be read from the main camera; turns only about the vertical axis.
class LookatY final : public Component {
 public:
  bool _Lerp = false;
  float _AddedOffset = 0;  // degrees more

  void OnStep() override;
};

/// The same within its parent, which may be turned itself.
class LookatLocalY final : public Component {
 public:
  bool _Lerp = false;
  float _AddedOffset = 0;

  void OnStep() override;
};

/// Can be read from another object.
class LookAtSceneObject final : public Component {
 public:
  Ref<SceneObject> _Transform;
  bool _Lerp = false;

  void OnFixedStep() override;
};

/// Faces the camera with all axes.
class Lookat final : public Component {
 public:
  bool _Lerp = false;

  void OnEnable() override { Turn(1); }
  void OnFixedStep() override;

 private:
  void Turn(float p_share);
};

/// Several labels that turn to the main camera together, so that neighbours stay parallel.
class GroupedLookAtYController final : public Component {
 public:
  bool _Lerp = false;

  void AddLookAt(SceneObject& p_label);
  void RemoveLookAt(const SceneObject& p_label);
  void OnStep() override;

 private:
  std::vector<Ref<SceneObject>> _lookAts;
  float _currentAngle = 0;
};

}  // namespace orlax
