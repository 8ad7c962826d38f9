#pragma once

#include <memory>

namespace orlax {

class CameraTemplatesAsset;
class MultiAnglesController;
class SceneObject;

/// The camera that the application renders with.
std::shared_ptr<const CameraTemplatesAsset> CourtCameraTemplates();

/// All that lets a person walk around a tennis court: the gestures, the free camera, and four angles. The controller
/// waits for its `Initialize`, and the free camera for its `Build`. The angles' buttons are made below `p_buttons`.
MultiAnglesController& MakeCourtCameras(SceneObject* p_buttons = nullptr);

}  // namespace orlax
