/*
 * Measures how high the element would be on the screen at its first scale, and scales it by what
 * is missing to the wanted height.
 */
#include "ui_kit/offered/ConstantPhysicalSize.h"

#include "engine/interface/Rectangle.h"
#include "engine/render/Camera.h"

namespace orlax {

void ConstantPhysicalSize::OnStart() {
  _startScale = Object().LocalScale();
}

void ConstantPhysicalSize::FollowCamera(const Camera& p_camera) {
  if (!EnableConstantSize || _startScale == Vector3()) return;
  // Goes by the scale from the start, not the present one, so that one frame's result doesn't feed
  // the next.
  const Vector3 half = Vector3::Up() * (Object().FindComponent<Rectangle>()->SizeDelta().y * _startScale.y / 2);
  const Vector3 top = p_camera.WorldToScreen(Object().Position() + half);
  const Vector3 bottom = p_camera.WorldToScreen(Object().Position() - half);
  const float pixelsPerUnit = static_cast<float>(p_camera.PixelHeight()) / (2 * p_camera.orthographicSize);
  const float height = Distance(Vector2(top.x, top.y), Vector2(bottom.x, bottom.y)) / pixelsPerUnit;
  float ratio = (top.y == bottom.y ? 1 : _FinalHeight / height) * _scaleFactor;
  // A lower bound above the upper one would be undefined for std::clamp; the lower one then wins.
  if (_ClampScale) ratio = std::clamp(ratio, _MinScaleRatio, std::max(_MinScaleRatio, _MaxScaleRatio));
  Object().SetLocalScale(_startScale * ratio);
}

}  // namespace orlax
