#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace orlax {

/// Objects that come and go together. Made by its recipe, ended as a whole.
class Scene final : public Referable {
 public:
  const std::string& Name() const { return _name; }
  /// Place in the list of scenes that the application was given; -1 for one made by hand.
  int BuildIndex() const { return _buildIndex; }
  std::vector<SceneObject*> Roots() const;

 private:
  friend class Scenes;
  friend class SceneObject;

  Scene(std::string p_name, int p_buildIndex) : _name(std::move(p_name)), _buildIndex(p_buildIndex) {}

  std::string _name;
  int _buildIndex;
  bool _loading = false;
  std::vector<std::unique_ptr<SceneObject>> _roots;
};

struct SceneRecipe {
  std::string name;
  std::function<void()> build;  // fills the scene, which is the active one meanwhile
};

enum class SceneLoad { Replace, Add };

/// The scenes of the application.
class Scenes {
 public:
  static Scenes& Current();

  Scenes();
  ~Scenes();

  /// The scenes that can be loaded, by index and by name.
  void SetBuildList(std::vector<SceneRecipe> p_recipes);
  int BuildCount() const { return static_cast<int>(_recipes.size()); }

  /// Builds a scene within the call: all components wake, then all are enabled. `Replace` ends the other scenes first,
  /// but for the objects that were kept. An added scene doesn't become the active one.
  Scene& Load(int p_index, SceneLoad p_how = SceneLoad::Replace);
  Scene& Load(std::string_view p_name, SceneLoad p_how = SceneLoad::Replace);
  /// Does the same at the end of a frame, so that no picture shows the scene before its first step. Ends when it is
  /// done.
  Task<> LoadAsync(int p_index, SceneLoad p_how = SceneLoad::Replace);
  Task<> LoadAsync(std::string p_name, SceneLoad p_how = SceneLoad::Replace);
  /// Ends a scene in a later frame. One that isn't loaded is no error.
  Task<> UnloadAsync(int p_index);
  Task<> UnloadAsync(std::string p_name);

  /// Where new objects without a parent go. There always is one.
  Scene& Active();
  void SetActive(Scene& p_scene) { _active = &p_scene; }
  std::vector<Scene*> Loaded() const;
  int IndexOf(std::string_view p_name) const;  // -1 when there is none

  /// Moves an object with all below it where no scene load reaches it.
  void KeepAlive(SceneObject& p_object);

  // --- Look-ups among the active objects of all loaded scenes, in order of hierarchy

  template <class T>
  std::vector<Ref<T>> FindAll(bool p_inactiveToo = false) const {
    std::vector<Ref<T>> found;
    ForEachComponent(p_inactiveToo, [&](Component& p_component) {
      if (T* match = dynamic_cast<T*>(&p_component)) found.emplace_back(match);
    });
    return found;
  }
  template <class T>
  Ref<T> Find(bool p_inactiveToo = false) const {
    const auto found = FindAll<T>(p_inactiveToo);
    return found.empty() ? Ref<T>() : found.front();
  }
  /// By name; null when there is none.
  SceneObject* FindObject(std::string_view p_name, bool p_inactiveToo = false) const;

  void ForEachComponent(bool p_inactiveToo, const std::function<void(Component&)>& p_visit) const;

 private:
  friend class SceneObject;
  friend class Component;
  friend class FrameLoop;
  struct Steps;

  void ForEachRoot(const std::function<void(SceneObject&)>& p_visit) const;
  void End(Scene& p_scene);
  void EndAllButKept();

  // The parts of a frame that belong to components; called by the frame loop.
  void RunStarts();
  void RunFixedSteps();
  void RunSteps();
  void RunLateSteps();
  void FreeDestroyed();

  std::vector<SceneRecipe> _recipes;
  std::vector<std::unique_ptr<Scene>> _scenes;
  std::unique_ptr<Scene> _kept;
  Scene* _active = nullptr;
  std::unique_ptr<Steps> _steps;
};

}  // namespace orlax
