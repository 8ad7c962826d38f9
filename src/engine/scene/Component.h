#pragma once

#include <string>
#include <type_traits>
#include <vector>

#include "engine/loop/Task.h"
#include "engine/scene/EngineObject.h"

namespace orlax {

class SceneObject;
struct ComponentTraits;

/// Behaviour of a scene object. Derived classes override the steps that they need, as public operations.
///
/// - OnWake: once, inside the call that adds the component when its object is active, else at its first activation.
///   Other operations may be called before that.
/// - OnEnable, OnDisable: inside the call that changes "active and enabled".
/// - OnStart: once, before the first frame step.
/// - OnDestroy: once, if it ever woke, while everything else can still be reached.
/// - OnTreeChange: the object got another parent, or other children, or another order of them. Also while inactive.
///   An object without such a step passes the notice on to its parent.
///
/// Steps that a class doesn't override cost nothing. `static constexpr int StepOrder` moves a class before (below 0) or
/// after the others in each frame.
class Component : public EngineObject {
 public:
  virtual void OnWake() {}
  virtual void OnEnable() {}
  virtual void OnStart() {}
  virtual void OnFixedStep() {}
  virtual void OnStep() {}
  virtual void OnLateStep() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}
  virtual void OnTreeChange() {}

  /// The scene object that carries this component. Not yet there in the constructor.
  SceneObject& Object() const { return *_object; }
  const std::string& Name() const;

  /// The component's own switch.
  bool IsEnabled() const { return _enabled; }
  void SetEnabled(bool p_enabled);
  /// Enabled, on an object that is active with all its ancestors.
  bool IsActiveAndEnabled() const;

  /// Runs a routine that ends when this component is disabled, deactivated or destroyed. An inactive one refuses, with
  /// an error line. For routines that go on without their starter see RoutineManager.
  Task<> StartRoutine(Routine p_routine);
  void StopAllRoutines() { _routines.CancelAll(); }

  /// A component of the same object, by type or interface; none when it has no such one.
  template <class T>
  Ref<T> GetComponent() const;

  /// Ends the component at the end of the frame.
  void Destroy();
  /// Ends it within the call; its memory stays until the end of the frame.
  void DestroyNow();

 private:
  friend class SceneObject;
  friend class Scenes;
  friend struct ComponentTraits;

  SceneObject* _object = nullptr;
  const ComponentTraits* _traits = nullptr;
  TaskGroup _routines;
  bool _enabled = true;
  bool _awake = false;
  bool _running = false;  // between OnEnable and OnDisable
  bool _started = false;
  bool _listed = false;  // the frame's step lists know it
  bool _ending = false;
  bool _destroyed = false;
};

/// Which steps a class overrides, found out when it is compiled.
struct ComponentTraits {
  bool start = false;
  bool fixedStep = false;
  bool step = false;
  bool lateStep = false;
  bool treeChange = false;
  int order = 0;

  template <class T>
  static const ComponentTraits& Of() {
    static constexpr ComponentTraits traits = [] {
      using Unchanged = void (Component::*)();
      ComponentTraits found;
      found.start = !std::is_same_v<decltype(&T::OnStart), Unchanged>;
      found.fixedStep = !std::is_same_v<decltype(&T::OnFixedStep), Unchanged>;
      found.step = !std::is_same_v<decltype(&T::OnStep), Unchanged>;
      found.lateStep = !std::is_same_v<decltype(&T::OnLateStep), Unchanged>;
      found.treeChange = !std::is_same_v<decltype(&T::OnTreeChange), Unchanged>;
      if constexpr (requires { T::StepOrder; }) found.order = T::StepOrder;
      return found;
    }();
    return traits;
  }
};

}  // namespace orlax
