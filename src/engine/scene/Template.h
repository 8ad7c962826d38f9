#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "engine/scene/SceneObject.h"

namespace orlax {

/// A recipe for an object tree. `Make` runs it again for each copy and gives back the copy's `T`; the components wake
/// once the whole tree stands.
///
///   const Template<Pin> PinTemplate("Pin", [](SceneObject& p_root, Pin& p_pin) {
///     p_pin.label = SceneObject::Create("Label", &p_root).AddComponent<Label>();
///   });
///   Pin& pin = PinTemplate(court);
///
/// A recipe without the second parameter adds its `T` itself, and gives it back.
template <class T>
class Template {
 public:
  using Recipe = std::function<T&(SceneObject& p_root)>;

  Template() = default;
  Template(std::string p_name, Recipe p_recipe)
      : _data(std::make_shared<const Data>(std::move(p_name), std::move(p_recipe))) {}
  /// The copy's object carries a `T` already, on which the recipe hangs the rest.
  template <std::invocable<SceneObject&, T&> F>
  Template(std::string p_name, F p_recipe)
      : Template(std::move(p_name), Recipe([recipe = std::move(p_recipe)](SceneObject& p_root) -> T& {
                   T& view = p_root.AddComponent<T>();
                   recipe(p_root, view);
                   return view;
                 })) {}

  explicit operator bool() const { return _data != nullptr; }
  const std::string& Name() const { return _data->name; }
  bool operator==(const Template&) const = default;

  /// A copy below a parent, or at the top of the active scene.
  T& Make(SceneObject* p_parent = nullptr) const {
    SceneObject& root = SceneObject::Create(_data->name, p_parent);
    root.BeginBuilding();
    T& made = _data->recipe(root);
    root.EndBuilding();
    return made;
  }
  /// Below an object, a component's object, or that of a reference.
  T& operator()(SceneObject& p_parent) const { return Make(&p_parent); }
  T& operator()(const Component& p_parent) const { return Make(&p_parent.Object()); }
  template <class U>
  T& operator()(const Ref<U>& p_parent) const {
    return (*this)(*p_parent);
  }

 private:
  struct Data {
    Data(std::string p_name, Recipe p_recipe) : name(std::move(p_name)), recipe(std::move(p_recipe)) {}
    std::string name;
    Recipe recipe;
  };
  std::shared_ptr<const Data> _data;
};

}  // namespace orlax
