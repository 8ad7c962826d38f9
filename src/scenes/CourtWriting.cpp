#include "scenes/CourtWriting.h"

#include <cmath>

#include "engine/loop/FrameLoop.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

void ReadFromCamera::OnEnable() {
  FrameLoop::Current().During(FramePhase::Layout).Add(*this, &ReadFromCamera::Lay);
  Lay();
}

void ReadFromCamera::OnDisable() {
  FrameLoop::Current().During(FramePhase::Layout).Remove(*this, &ReadFromCamera::Lay);
}

void ReadFromCamera::Lay() {
  constexpr float clear = 3;  // who walks along the net doesn't turn it back and forth
  const Ref<Camera> camera = Camera::Main();
  const float place = camera ? camera->Object().Position().x : 0;
  if (std::abs(place) > clear) _side = place < 0 ? -1.0f : 1.0f;
  constexpr float height = 0.012f;  // the surface would cut through it
  Object().SetLocalPosition({_side * _distance, height, 0});
  Object().SetLocalRotation(Quaternion::LookRotation({0, -1, 0}, {-_side, 0, 0}));
}

}  // namespace orlax
