/*
 * Hears of fingers through Input's events and of the mouse by asking in each step, tells listeners
 * of both, and keeps where a touch came down so that IsTouchOfUI can answer until it lifts.
 * Registering and IsTouchOfUI go through s_instance, which OnWake fills, so a manager must have
 * woken before. OnEnable hooks into Input and switches the detectors on; OnDisable undoes both.
 * Owners are written before listeners run, so a listener may ask IsTouchOfUI at once.
 */
#include "foundation/touch/TouchInputManager.h"

#include <algorithm>

#include "engine/core/ProcessWide.h"
#include "foundation/picture/Utils.h"
#include "foundation/touch/Click.h"
#include "foundation/touch/Drag.h"
#include "foundation/touch/Drag2.h"
#include "foundation/touch/Pinch.h"
#include "foundation/touch/Rotate.h"

namespace orlax {

namespace {

ProcessWide<Ref<TouchInputManager>> s_instance;

template <class... Gestures>
TouchInputManager& Make(SceneObject& p_root) {
  auto& manager = p_root.AddComponent<TouchInputManager>();
  (manager.AddGesture(p_root.AddComponent<Gestures>()), ...);
  return manager;
}

}  // namespace

const Template<TouchInputManager>& TouchInputManager::WithAllGestures() {
  static const Template<TouchInputManager> manager("Touch input",
                                                   &Make<Click, Drag, DragX, DragY, Drag2, Pinch, Rotate>);
  return manager;
}

Ref<TouchInputManager> TouchInputManager::Instance() {
  return *s_instance;
}

void TouchInputManager::OnWake() {
  if (*s_instance && *s_instance != Ref(*this)) {
    Object().Destroy();
  } else {
    *s_instance = *this;
  }
}

void TouchInputManager::OnEnable() {
  // A duplicate that is enabled before it is gone must not switch on a second set of detectors.
  if (*s_instance != Ref(*this)) return;
  Input& input = Input::Current();
  input.SetFingersTracked(true);
  input.FingerDown.Add(*this, &TouchInputManager::OnFingerDown);
  input.FingerUp.Add(*this, &TouchInputManager::OnFingerUp);
  // Detectors add their own listeners to Input here, so this stays after the two above: the owner
  // of a touch is then known when they hear of it.
  for (const auto& detector : Detectors) detector->Enable();
}

void TouchInputManager::OnDisable() {
  if (*s_instance != Ref(*this)) return;  // the live one still needs its fingers
  Input& input = Input::Current();
  input.FingerDown.Remove(*this, &TouchInputManager::OnFingerDown);
  input.FingerUp.Remove(*this, &TouchInputManager::OnFingerUp);
  for (const auto& detector : Detectors) {
    if (detector) detector->Disable();
  }
  input.SetFingersTracked(false);
}

// Asks first without and then with the layer for ignored touches. No hit and then a hit means that
// only ignored elements lie there.
TouchInputManager::Owner TouchInputManager::OwnerAt(Vector2 p_position) {
  if (Utils::IsPointOverUIObject(p_position, 0, false, -1)) return Owner::UI;
  return Utils::IsPointOverUIObject(p_position, 0, true, -1) ? Owner::Ignored : Owner::Scene;
}

void TouchInputManager::OnFingerDown(const Finger& p_finger) {
  _owners[p_finger.touch] = OwnerAt(p_finger.position);
  Notify(true, p_finger);
}

void TouchInputManager::OnFingerUp(const Finger& p_finger) {
  Notify(false, p_finger);
  // Erased last, so that the owner is still known while listeners hear of the lift.
  _owners.erase(p_finger.touch);
}

void TouchInputManager::Notify(bool p_isDown, const Finger& p_finger) {
  _onTouch.Raise(p_isDown, &p_finger);
  // Looked up after the general listeners have run, so a listener that they add or remove for this
  // finger already counts.
  const auto specific = _onSpecificTouch.find(p_finger.index);
  if (specific == _onSpecificTouch.end()) return;
  const TouchListener listener = specific->second;  // it may remove itself
  listener(p_isDown, &p_finger);
}

void TouchInputManager::OnStep() {
  const Input& input = Input::Current();
  if (!input.HasMouse() || !input.Fingers().empty()) return;
  const bool isLeftPressed = input.IsHeld(MouseButton::Left);
  const bool isPressed = isLeftPressed || input.IsHeld(MouseButton::Right);
  // The owner is taken when the first button goes down: pressing right while left is held leaves
  // it as it was. The right button sets an owner too, though listeners hear of the left alone.
  if (!std::exchange(_wasMousePressed, isPressed) && isPressed) _ownerOfMouse = OwnerAt(input.MousePosition());
  if (std::exchange(_wasMouseLeftPressed, isLeftPressed) != isLeftPressed) _onTouch.Raise(isLeftPressed, nullptr);
}

void TouchInputManager::RegisterToSpecificTouch(int p_touchIndex, TouchListener p_listener) {
  if (!Instance()->_onSpecificTouch.try_emplace(p_touchIndex, std::move(p_listener)).second) {
    throw ArgumentError("finger " + std::to_string(p_touchIndex) + " has a listener already");
  }
}

bool TouchInputManager::IsTouchOverUIObject(int p_maxUIElements, bool p_considerIgnored, int p_additionalLayerToIgnore,
                                            int p_touchIndex) {
  const Input& input = Input::Current();
  if (input.Fingers().empty() && !input.HasMouse()) return false;
  return Utils::IsPointOverUIObject(GetTouchPosition(std::max(p_touchIndex, 0)), p_maxUIElements, p_considerIgnored,
                                    p_additionalLayerToIgnore);
}

bool TouchInputManager::IsTouchOfUI(bool p_considerIgnored) {
  const Input& input = Input::Current();
  const auto& owners = Instance()->_owners;
  // Relies on the order Scene, Ignored, UI in Owner.
  const auto isUI = [=](Owner p_owner) { return p_owner >= (p_considerIgnored ? Owner::Ignored : Owner::UI); };
  const auto isOfUI = [&](const Finger& p_finger) {
    const auto found = owners.find(p_finger.touch);
    // A finger without an entry does not count as the interface's.
    return found != owners.end() && isUI(found->second);
  };
  if (!input.Fingers().empty()) return std::ranges::any_of(input.Fingers(), isOfUI);
  if (input.IsHeld(MouseButton::Left) || input.IsHeld(MouseButton::Right)) return isUI(Instance()->_ownerOfMouse);
  return IsTouchOverUIObject(0, p_considerIgnored, -1, -1);
}

Vector2 TouchInputManager::GetTouchPosition(int p_touchIndex) {
  const Input& input = Input::Current();
  // A negative index turns into a huge one, fails the test against the size and so gives the
  // mouse's position.
  const auto index = static_cast<std::size_t>(p_touchIndex);
  return index < input.Fingers().size() ? input.Fingers()[index].position : input.MousePosition();
}

const std::vector<Ref<GestureDetector>>& TouchInputManager::AddGesture(GestureDetector& p_detector) {
  Detectors.emplace_back(p_detector);
  return Detectors;
}

const std::vector<Ref<GestureDetector>>& TouchInputManager::RemoveGesture(const GestureDetector& p_detector) {
  const auto found = std::ranges::find(Detectors, &p_detector, &Ref<GestureDetector>::Get);
  if (found != Detectors.end()) Detectors.erase(found);
  return Detectors;
}

void TouchInputManager::ClearDetectors() {
  // The list is emptied before the first detector goes, so a call of RemoveGesture during its
  // destruction can't disturb the loop.
  for (const auto& detector : std::exchange(Detectors, {})) {
    if (detector) detector->DestroyNow();
  }
}

}  // namespace orlax
