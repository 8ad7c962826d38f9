/*
 * Points a camera along a View and sets its angle of sight.
 */
#include "screens/View.h"

#include <algorithm>
#include <cmath>

#include "engine/maths/Scalar.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

void Look(Camera& p_camera, const View& p_view) {
  const float aspect = static_cast<float>(p_camera.PixelWidth()) / static_cast<float>(p_camera.PixelHeight());
  // With leastWidth 60 and aspect 0.5, tan 30 / 0.5 is 1.155, so the height becomes about 98
  // degrees. A leastWidth of 0 leaves the given height.
  const float forWidth = 2 * std::atan(std::tan(p_view.leastWidth / 2 * DegreesToRadians) / aspect) / DegreesToRadians;
  p_camera.fieldOfView = std::max(p_view.height, forWidth);
  SceneObject& object = p_camera.Object();
  object.SetLocalPosition(p_view.from);
  object.LookAt(object.Parent() ? object.Parent()->ToWorld(p_view.to) : p_view.to);
}

}  // namespace orlax
