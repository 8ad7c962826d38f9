#pragma once

#include <map>
#include <typeinfo>
#include <vector>

#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/scene/Template.h"
#include "foundation/touch/GestureDetector.h"

namespace orlax {

/// Through this one component fingers and mouse reach the scene behind the interface:
///
///   TouchInputManager::RegisterToGesture<Drag>({}, {*this, &Orbit::OnDrag}, {});
///
/// It hears of each finger before the gesture detectors do.
class TouchInputManager final : public Component {
 public:
  /// Whether it came down, and which finger; null for the mouse's left button, which counts as one while no finger is
  /// active.
  using TouchListener = Callback<bool, const Finger*>;

  /// With one detector of each kind.
  static const Template<TouchInputManager>& WithAllGestures();
  /// The live one, or none.
  static Ref<TouchInputManager> Instance();

  std::vector<Ref<GestureDetector>> Detectors;

  // --- For those who follow touches. All of these need a live instance.

  /// Listens to the first detector of exactly this class. Each listener may be none.
  template <class T>
  static void RegisterToGesture(typename T::Listener p_begin, typename T::Listener p_performed,
                                typename T::Listener p_end) {
    if (T* detector = Find<T>()) detector->Register(std::move(p_begin), std::move(p_performed), std::move(p_end));
  }
  template <class T>
  static void UnregisterToGesture(const typename T::Listener& p_begin, const typename T::Listener& p_performed,
                                  const typename T::Listener& p_end) {
    if (T* detector = Find<T>()) detector->Unregister(p_begin, p_performed, p_end);
  }
  static void RegisterToTouch(TouchListener p_listener) { Instance()->_onTouch.Add(std::move(p_listener)); }
  static void UnregisterToTouch(const TouchListener& p_listener) { Instance()->_onTouch.Remove(p_listener); }
  /// Of the finger with this index only, and never of the mouse. One listener for each; a second raises ArgumentError.
  static void RegisterToSpecificTouch(int p_touchIndex, TouchListener p_listener);
  static void UnregisterToSpecificTouch(int p_touchIndex) { Instance()->_onSpecificTouch.erase(p_touchIndex); }

  /// Whether more than so many elements of the interface lie under a touch as it is now; -1 means the first, and
  /// without fingers it is the mouse. Elements of the layer for ignored touches and of one more layer (-1 for none)
  /// count only with `p_considerIgnored`.
  static bool IsTouchOverUIObject(int p_maxUIElements, bool p_considerIgnored, int p_additionalLayerToIgnore,
                                  int p_touchIndex);
  /// Whether the touch of the moment belongs to the interface: it came down there. The answer stays the same until it
  /// lifts, wherever it slides. Without a touch it is asked where the mouse is, for its wheel. Elements of the layer
  /// for ignored touches count only with `p_considerIgnored`.
  static bool IsTouchOfUI(bool p_considerIgnored = false);
  /// Of an active finger, else of the mouse, else (0, 0).
  static Vector2 GetTouchPosition(int p_touchIndex);

  // --- The detectors

  /// Doesn't switch it on.
  const std::vector<Ref<GestureDetector>>& AddGesture(GestureDetector& p_detector);
  const std::vector<Ref<GestureDetector>>& RemoveGesture(const GestureDetector& p_detector);
  /// Destroys them all.
  void ClearDetectors();

  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnStep() override;

 private:
  template <class T>
  static T* Find() {
    for (const Ref<GestureDetector>& detector : Instance()->Detectors) {
      if (detector && typeid(*detector) == typeid(T)) return static_cast<T*>(detector.Get());
    }
    Log::Warning("Gesture " + ClassNameOf(typeid(T)) + " not found");
    return nullptr;
  }
  void OnFingerDown(const Finger& p_finger);
  void OnFingerUp(const Finger& p_finger);
  void Notify(bool p_isDown, const Finger& p_finger);

  /// By where a touch came down. `Ignored`: on the interface, though only on the layer for ignored touches.
  enum class Owner { Scene, Ignored, UI };
  static Owner OwnerAt(Vector2 p_position);

  Event<bool, const Finger*> _onTouch;
  std::map<int, TouchListener> _onSpecificTouch;  // by finger index
  std::map<std::int64_t, Owner> _owners;          // by touch
  Owner _ownerOfMouse = Owner::Scene;
  bool _wasMousePressed = false;
  bool _wasMouseLeftPressed = false;
};

}  // namespace orlax
