#include "multisport/statistics/ScreenSign.h"

#include "engine/loop/FrameLoop.h"
#include "engine/render/Camera.h"

namespace orlax {

void ScreenSign::OnEnable() {
  FrameLoop::Current().During(FramePhase::Layout).Add(*this, &ScreenSign::Place);  // the camera has its place by then
  _Element->SetActive(true);
  Place();
}

void ScreenSign::OnDisable() {
  FrameLoop::Current().During(FramePhase::Layout).Remove(*this, &ScreenSign::Place);
  if (_Element) _Element->SetActive(false);
}

void ScreenSign::Place() {
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  Vector3 place = camera->WorldToScreen(Object().Position());
  constexpr float farAway = -10'000;
  if (place.z <= 0) place.x = farAway;  // behind the camera
  place.z = 0;
  if (Distance(place, _Element->Position()) > 0.1f) _Element->SetPosition(place);  // an equal one would count as a move
}

}  // namespace orlax
