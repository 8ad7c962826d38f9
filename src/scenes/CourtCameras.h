#pragma once

#include <memory>

namespace orlax {

class CameraTemplatesAsset;
class MultiAnglesController;

/// The camera that the application renders with.
std::shared_ptr<const CameraTemplatesAsset> CourtCameraTemplates();

/// All that lets a person walk around a tennis court: the gestures, the free camera, and four angles. The controller
/// waits for its `Initialize`, and the free camera for its `Build`.
MultiAnglesController& MakeCourtCameras();

}  // namespace orlax
