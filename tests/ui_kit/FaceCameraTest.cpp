/*
 * Checks that a sign takes over the camera's pitch and yaw between Activate and Deactivate, and
 * keeps its own roll.
 */
#include "engine/render/Camera.h"
#include "support/TestWorld.h"
#include "ui_kit/FaceCameraInAllRotations.h"

namespace orlax {
namespace {

TEST_F(TestWorld, TakesTheCamerasPitchAndYawOnceToldTo) {
  SceneObject& camera = SceneObject::Create("Camera");
  camera.SetTag("MainCamera");
  camera.AddComponent<Camera>();
  camera.SetEulerAngles({20, 130, 5});
  SceneObject& sign = SceneObject::Create("Sign");
  sign.SetEulerAngles({0, 0, 30});
  auto& face = sign.AddComponent<FaceCameraInAllRotations>();
  Advance(0.1);
  EXPECT_EQ(sign.Rotation(), Quaternion::Euler(0, 0, 30));
  face.Activate();
  Advance(0.1);
  // 20 and 130 come from the camera, 30 is the sign's own roll; the camera's roll of 5 is left
  // out.
  EXPECT_EQ(sign.Rotation(), Quaternion::Euler(20, 130, 30));
  face.Deactivate();
  camera.SetEulerAngles({0, 90, 0});
  Advance(0.1);
  EXPECT_EQ(sign.Rotation(), Quaternion::Euler(20, 130, 30));
}

}  // namespace
}  // namespace orlax
