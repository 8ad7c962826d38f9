#pragma once

#include "court/CameraInteractionHandler.h"

namespace orlax {

/// Lets a finger take the picture from the virtual camera of its object.
class StatisticsView final : public Component {
 public:
  bool _ReturnsAfterTouch = false;  // else it stays away until it is shown again

  /// Where it looks from, and to, in the space of its parent.
  void Stand(Vector3 p_from, Vector3 p_to);
  /// Has the picture again.
  void Return();
  /// Stands on the left for the right, and looks that way.
  void SetMirrored(bool p_isMirrored);

  void OnEnable() override;
  void OnDisable() override;

 private:
  using State = CameraInteractionHandler::CameraState;
  void OnCameraInteractionChanged(const State& p_old, const State& p_new);

  void Place();

  Vector3 _from, _to;
  bool _isMirrored = false;
};

}  // namespace orlax
