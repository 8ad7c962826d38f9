#include "multisport/statistics/StatisticsView.h"

#include <utility>

#include "engine/cameras/VirtualCamera.h"

namespace orlax {

void StatisticsView::Return() {
  GetComponent<VirtualCamera>()->SetEnabled(true);
}

void StatisticsView::SetMirrored(bool p_isMirrored) {
  if (std::exchange(_isMirrored, p_isMirrored) == p_isMirrored) return;
  const Vector3 place = Object().LocalPosition(), way = Object().LocalRotation().Forward();
  Object().SetLocalPosition({-place.x, place.y, place.z});
  Object().SetLocalRotation(Quaternion::LookRotation({-way.x, way.y, way.z}));
}

void StatisticsView::OnEnable() {
  Return();
  const auto handler = CameraInteractionHandler::Instance();
  if (handler) {
    handler->CurrentCameraState.OnValueChanged.AddListener(*this, &StatisticsView::OnCameraInteractionChanged);
  }
}

void StatisticsView::OnDisable() {
  const auto handler = CameraInteractionHandler::Instance();
  if (handler) {
    handler->CurrentCameraState.OnValueChanged.RemoveListener(*this, &StatisticsView::OnCameraInteractionChanged);
  }
}

void StatisticsView::OnCameraInteractionChanged(const State& p_old, const State& p_new) {
  if (p_old == State::None && p_new != State::None) GetComponent<VirtualCamera>()->SetEnabled(false);
  if (p_new == State::None && _ReturnsAfterTouch) Return();
}

}  // namespace orlax
