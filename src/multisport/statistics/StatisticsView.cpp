/*
 * Places its object's virtual camera and switches it off when a finger starts to steer. Stand and
 * SetMirrored store their values and leave the placing to Place; the touch state comes from
 * CameraInteractionHandler, listened to from OnEnable to OnDisable. Enabling it gives the picture
 * back, whatever a touch did before.
 */
#include "multisport/statistics/StatisticsView.h"

#include <utility>

#include "engine/cameras/VirtualCamera.h"

namespace orlax {

void StatisticsView::Return() {
  GetComponent<VirtualCamera>()->SetEnabled(true);
}

void StatisticsView::Stand(Vector3 p_from, Vector3 p_to) {
  _from = p_from;
  _to = p_to;
  Place();
}

void StatisticsView::SetMirrored(bool p_isMirrored) {
  if (std::exchange(_isMirrored, p_isMirrored) != p_isMirrored) Place();
}

void StatisticsView::Place() {
  const float side = _isMirrored ? -1.0f : 1.0f;
  const Vector3 way = _to - _from;
  // Mirrors from the stored values, so toggling never adds up: from x = -30 towards 0 becomes from
  // 30 towards 0.
  Object().SetLocalPosition({side * _from.x, _from.y, _from.z});
  Object().SetLocalRotation(Quaternion::LookRotation({side * way.x, way.y, way.z}));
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

// Only leaving or reaching None counts; a change between two other states does nothing.
void StatisticsView::OnCameraInteractionChanged(const State& p_old, const State& p_new) {
  if (p_old == State::None && p_new != State::None) GetComponent<VirtualCamera>()->SetEnabled(false);
  if (p_new == State::None && _ReturnsAfterTouch) Return();
}

}  // namespace orlax
