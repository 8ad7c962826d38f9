#include "multisport/statistics/ScreenSign.h"

#include "engine/render/Camera.h"

namespace orlax {

void ScreenSign::OnEnable() {
  _Element->SetActive(true);
  CameraFollower::OnEnable();
}

void ScreenSign::OnDisable() {
  CameraFollower::OnDisable();
  if (_Element) _Element->SetActive(false);
}

void ScreenSign::FollowCamera(const Camera& p_camera) {
  Vector3 place = p_camera.WorldToScreen(Object().Position());
  constexpr float farAway = -10'000;
  if (place.z <= 0) place.x = farAway;  // behind the camera
  place.z = 0;
  if (Distance(place, _Element->Position()) > 0.1f) _Element->SetPosition(place);  // an equal one would count as a move
}

}  // namespace orlax
