/*
 * Chooses a field of view from the window size and writes it to the listed cameras when that size
 * or the reference changes. The free camera sits on the main camera's object and is looked up anew
 * on each step, so one made later still gets the same value.
 */
#include "tennis_experience/TennisCameraFOVController.h"

#include "engine/render/Camera.h"

namespace orlax {

void TennisCameraFOVController::OnStart() {
  const auto checker = ResolutionChecker::Instance();
  if (!checker) return;
  checker->OnResolutionChanged.Add(*this, &TennisCameraFOVController::OnResolutionChanged);
  OnResolutionChanged(checker->CurrentState());
}

void TennisCameraFOVController::SetReferenceFOV(float p_degrees) {
  ReferenceFOV = p_degrees;
  const auto checker = ResolutionChecker::Instance();
  // Without a checker, `None` leads to the reference value.
  OnResolutionChanged(checker ? checker->CurrentState() : ScreenState::None);
}

void TennisCameraFOVController::OnResolutionChanged(ScreenState p_state) {
  _currentFOV = p_state == ScreenState::Big ? BigFOV : ReferenceFOV;
  for (const auto& camera : Cameras) camera->fieldOfView = _currentFOV;
  ApplyToFreeCamera();
}

void TennisCameraFOVController::OnStep() {
  if (_currentFOV > 0) ApplyToFreeCamera();  // it may have been made later
}

void TennisCameraFOVController::ApplyToFreeCamera() const {
  const Ref<Camera> main = Camera::Main();
  const auto free = main ? main->GetComponent<VirtualCamera>() : nullptr;
  if (free) free->fieldOfView = _currentFOV;
}

}  // namespace orlax
