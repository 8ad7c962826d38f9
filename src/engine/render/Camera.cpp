/*
 * Finds the main camera and converts between world, view and picture. Both directions rest on the
 * same two matrices and the pixel size of the target or the screen, so a change to one of them has
 * to be matched in the other. Rays are built from the way back into the world.
 */
#include "engine/render/Camera.h"

#include "engine/core/ProcessWide.h"
#include "engine/render/Drawing.h"
#include "engine/render/SceneParts.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

namespace {
ProcessWide<Ref<Camera>> s_main;
}

Ref<Camera> Camera::Main() {
  Ref<Camera>& main = *s_main;
  // A remembered camera is returned without another look at its tag or whether it is enabled. An
  // empty one, also from SetMain, starts a new search.
  if (main) return main;
  for (Camera* camera : SceneParts::Current().cameras) {
    if (camera->IsActiveAndEnabled() && camera->Object().Tag() == "MainCamera") main = camera;
    if (main) break;
  }
  return main;
}

void Camera::SetMain(const Ref<Camera>& p_camera) {
  *s_main = p_camera;
}

int Camera::PixelWidth() const {
  return target ? target->Width() : Screen::Current().Width();
}
int Camera::PixelHeight() const {
  return target ? target->Height() : Screen::Current().Height();
}

// At 60 degrees and a distance of 10 this is 2 * 10 * tan(30°), about 11.5; an orthographic size
// of 5 gives 10 at any distance.
float Camera::HeightSeenAt(float p_distance) const {
  return orthographic ? orthographicSize * 2 : 2 * p_distance * std::tan(fieldOfView * DegreesToRadians / 2);
}

Matrix4 Camera::ViewMatrix() const {
  const Quaternion turn = Object().Rotation().Inverse();  // the object's scale doesn't count
  // Turns the negated position too, since a point p must become turn * (p - position).
  return Matrix4::Placement(turn * -Object().Position(), turn, Vector3::One());
}

Matrix4 Camera::ProjectionMatrix() const {
  const float aspect = static_cast<float>(PixelWidth()) / static_cast<float>(PixelHeight());
  if (!orthographic) return Matrix4::Perspective(fieldOfView, aspect, nearPlane, farPlane);
  const float height = orthographicSize;
  return Matrix4::Orthographic(-height * aspect, height * aspect, -height, height, nearPlane, farPlane);
}

Vector3 Camera::WorldToScreen(Vector3 p_point) const {
  const Vector3 inView = ViewMatrix().Point(p_point);
  const Vector3 clip = ProjectionMatrix().Project(inView);
  // Clip coordinates from -1 to 1 become pixels: 0 lands at 960 of 1920. The z is taken from the
  // view, not from the projection, because ScreenToWorld needs the distance.
  return {(clip.x * 0.5f + 0.5f) * static_cast<float>(PixelWidth()),
          (clip.y * 0.5f + 0.5f) * static_cast<float>(PixelHeight()), inView.z};
}

Vector3 Camera::ScreenToWorld(Vector3 p_point) const {
  const Vector2 clip{p_point.x / static_cast<float>(PixelWidth()) * 2 - 1,
                     p_point.y / static_cast<float>(PixelHeight()) * 2 - 1};
  const Matrix4 projection = ProjectionMatrix();
  // Perspective has divided x and y by the distance, so it is multiplied back in; an orthographic
  // picture has no such division.
  const float depth = orthographic ? 1.0f : p_point.z;
  const Vector3 inView{clip.x / projection.m[0] * depth, clip.y / projection.m[5] * depth, p_point.z};
  return Object().Position() + Object().Rotation() * inView;
}

Ray Camera::ScreenRay(Vector2 p_point) const {
  const Vector3 origin = ScreenToWorld({p_point.x, p_point.y, nearPlane});
  // A second point one unit deeper gives the direction for both projections: rays spread in
  // perspective and run parallel in orthographic.
  const Vector3 beyond = ScreenToWorld({p_point.x, p_point.y, nearPlane + 1});
  return {origin, (beyond - origin).Normalised()};
}

void Camera::Render() {
  Drawing::Current().DrawCamera(*this);
}

}  // namespace orlax
