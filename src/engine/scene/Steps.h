#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/Scenes.h"

namespace orlax {

/// The lifecycle of components: who is called in which phase, and what waits to be freed.
struct Scenes::Steps {
  // Runs one step of a component; its failure ends here.
  static void Call(Component& p_component, void (Component::*p_step)(), const char* p_name);
  static void RunAll(const std::vector<Component*>& p_list, void (Component::*p_step)(), const char* p_name);

  /// Wakes all below these objects first, and enables them then.
  static void Activate(std::vector<SceneObject*>& p_roots);
  static void Wake(Component& p_component);
  static void Enable(Component& p_component);
  static void Disable(Component& p_component);
  /// Once at most: a step that runs while a tree ends may end a part of that tree itself.
  static void CallDestroy(Component& p_component);

  static SceneObject* FindObject(const Scenes& p_scenes, bool p_inactiveToo,
                                 const std::function<bool(const SceneObject&)>& p_fits);

  void EndMarked();
  /// Takes components that don't run any more out of the lists.
  void ForgetThoseWhoLeft();
  bool HasEnded() const {
    return !marked.empty() || !endedObjects.empty() || !endedComponents.empty() || !endedScenes.empty();
  }

  std::vector<Component*> joining;  // enabled since the last start phase
  std::vector<Component*> fixedStep;
  std::vector<Component*> step;
  std::vector<Component*> lateStep;
  bool someLeft = false;  // the lists hold components that don't run any more

  std::vector<Ref<EngineObject>> marked;  // to end with this frame
  std::vector<std::unique_ptr<SceneObject>> endedObjects;
  std::vector<std::unique_ptr<Component>> endedComponents;
  std::vector<std::unique_ptr<Scene>> endedScenes;
};

}  // namespace orlax
