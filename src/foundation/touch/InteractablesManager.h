#pragma once

#include "engine/core/Event.h"
#include "foundation/touch/GestureDetector.h"

namespace orlax {

class SceneObject;

/// Brings clicks to the `IInteractable` things of the scene: those with a collider on one of the two layers for it.
/// While the picture is zoomed, clicks go through `TryToClickViaZoom` instead.
namespace InteractablesManager {

/// Between these two calls clicks arrive, where there is a `TouchInputManager`.
void InitInteractables();
void Destroy();

/// Calls an object's `IInteractable`, if it has one.
void TryToClickViaZoom(const SceneObject& p_object);

// --- What the zoom tells. Each event comes only with a change.

bool IsCurrentlyZooming();
bool CurrentZoomValueIsDefault();
bool IsInZoomMode();
/// Raises its event before it takes the new value; the other two do it after.
void ChangeIsZooming(bool p_isZooming);
void ChangeCurrentZoomValueIsDefault(bool p_isDefault);
void ChangeIsInZoomMode(bool p_isInZoomMode);
Event<bool>& ZoomingChangedEvent();
Event<bool>& ZoomValueIsDefaultChangedEvent();
Event<bool>& IsInZoomModeChangedEvent();

}  // namespace InteractablesManager

}  // namespace orlax
