/*
 * Passes clicks in the scene on to the object that they hit, and keeps what the zoom last told.
 * OnClick is registered by InitInteractables and removed by Destroy. It reads the same s_state
 * that the Change functions write, and that is how a zoom holds clicks back.
 */
#include "foundation/touch/InteractablesManager.h"

#include "engine/core/ProcessWide.h"
#include "engine/render/Camera.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Layers.h"
#include "foundation/touch/Click.h"
#include "foundation/touch/IInteractable.h"
#include "foundation/touch/TouchInputManager.h"

namespace orlax {

namespace {

struct State {
  bool isCurrentlyZooming = false;
  bool currentZoomValueIsDefault = true;
  bool isInZoomMode = false;
  Event<bool> zoomingChanged;
  Event<bool> zoomValueIsDefaultChanged;
  Event<bool> isInZoomModeChanged;
};
ProcessWide<State> s_state;

void OnClick(const ClickData& p_click) {
  if (TouchInputManager::IsTouchOverUIObject(0, false, Layers::Players, -1)) return;
  // Either one is enough to drop the click; isInZoomMode has no say here.
  if (!s_state->currentZoomValueIsDefault || s_state->isCurrentlyZooming) return;
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  constexpr float farthest = 300;
  // The mask has one bit for each layer: numbers 3 and 5 would give 8 | 32 = 40. Things on other
  // layers don't stop the ray, and it ends after farthest.
  const auto hit =
      CastRay(camera->ScreenRay(p_click.TouchPos), farthest, 1u << Layers::Interactable | 1u << Layers::Players);
  if (hit) InteractablesManager::TryToClickViaZoom(hit->Object());
}

}  // namespace

void InteractablesManager::InitInteractables() {
  // Listens to the end of the click, so a press that lasts too long does nothing.
  if (TouchInputManager::Instance()) TouchInputManager::RegisterToGesture<Click>({}, {}, &OnClick);
}

void InteractablesManager::Destroy() {
  // Names the same three callbacks as InitInteractables, by which the listener is found again.
  if (TouchInputManager::Instance()) TouchInputManager::UnregisterToGesture<Click>({}, {}, &OnClick);
}

void InteractablesManager::TryToClickViaZoom(const SceneObject& p_object) {
  if (const auto interactable = p_object.GetComponent<IInteractable>()) interactable->OnClickAction();
}

bool InteractablesManager::IsCurrentlyZooming() {
  return s_state->isCurrentlyZooming;
}
bool InteractablesManager::CurrentZoomValueIsDefault() {
  return s_state->currentZoomValueIsDefault;
}
bool InteractablesManager::IsInZoomMode() {
  return s_state->isInZoomMode;
}

void InteractablesManager::ChangeIsZooming(bool p_isZooming) {
  if (p_isZooming == s_state->isCurrentlyZooming) return;
  // Listeners that ask IsCurrentlyZooming still get the old value here, so they have to go by the
  // argument.
  s_state->zoomingChanged.Raise(p_isZooming);
  s_state->isCurrentlyZooming = p_isZooming;
}

void InteractablesManager::ChangeCurrentZoomValueIsDefault(bool p_isDefault) {
  // Stores first, so a listener that reads the value back gets the new one.
  if (std::exchange(s_state->currentZoomValueIsDefault, p_isDefault) == p_isDefault) return;
  s_state->zoomValueIsDefaultChanged.Raise(p_isDefault);
}

void InteractablesManager::ChangeIsInZoomMode(bool p_isInZoomMode) {
  if (std::exchange(s_state->isInZoomMode, p_isInZoomMode) == p_isInZoomMode) return;
  s_state->isInZoomModeChanged.Raise(p_isInZoomMode);
}

Event<bool>& InteractablesManager::ZoomingChangedEvent() {
  return s_state->zoomingChanged;
}
Event<bool>& InteractablesManager::ZoomValueIsDefaultChangedEvent() {
  return s_state->zoomValueIsDefaultChanged;
}
Event<bool>& InteractablesManager::IsInZoomModeChangedEvent() {
  return s_state->isInZoomModeChanged;
}

}  // namespace orlax
