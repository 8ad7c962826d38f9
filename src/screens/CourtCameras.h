#pragma once

#include <memory>
#include <span>

namespace orlax {

class CameraTemplatesAsset;
struct IconShape;
class MultiAnglesController;
class MultipleButtonsMultiAngleView;
class SceneObject;

/// The camera that the application renders with.
std::shared_ptr<const CameraTemplatesAsset> CourtCameraTemplates();

/// All that lets a person walk around a tennis court: the gestures, the free camera, and four angles. The controller
/// waits for its `Initialize`, and the free camera for its `Build`. The angles' buttons are made below `p_buttons`.
MultiAnglesController& MakeCourtCameras(SceneObject* p_buttons = nullptr);

/// A button for each angle in the corner, and for a moment the name of the one that was chosen.
MultipleButtonsMultiAngleView& AddAngleButtons(SceneObject& p_root, MultiAnglesController& p_controller,
                                               std::span<const IconShape> p_icons);

}  // namespace orlax
