/*
 * Makes the camera of a mode from its template and keeps it alive across scenes. When `Init` finds
 * no template, `_camera` stays empty, so ask `GetCamera` before activating or deactivating.
 */
#include "court/CameraController.h"

#include "engine/core/Log.h"
#include "engine/scene/Scenes.h"

namespace orlax {

bool CameraTypeOptions::Equals(const Options* p_other) const {
  const auto* other = dynamic_cast<const CameraTypeOptions*>(p_other);
  return other && other->CameraMode == CameraMode && other->DoComputeFOV == DoComputeFOV;
}

void CameraController::Init(const Options* p_options) {
  const auto& options = OptionsAs<CameraTypeOptions>(p_options);
  Template<BaseCamera> camera;
  // Options without the asset end like a mode without a template: with the error below.
  if (options.CameraTemplates) camera = options.CameraTemplates->GetTemplate(options.CameraMode);
  if (!camera) {
    Log::Error("No camera was made for the mode " + NameOf(options.CameraMode));
    return;
  }
  _camera = camera.Make();
  Scenes::Current().KeepAlive(_camera->Object());
  _camera->Init(options.ComputeFOVValues);
  // Has to follow `Init`, which finds the engine's camera that the planes belong to.
  _camera->SetCameraCleapingPlanes(options.CameraNearCleapingPlanes, options.CameraFarCleapingPlanes);
}

void CameraController::ActivateCamera() {
  _camera->Activate();
  Camera::SetMain(_camera->GetCamera());
}

void CameraController::DeactivateCamera() {
  _camera->Deactivate();
}

}  // namespace orlax
