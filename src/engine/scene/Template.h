#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "engine/scene/SceneObject.h"

namespace orlax {

/// A recipe for an object tree. `Make` runs it again for each copy and gives back the copy's `T`; the components wake
/// once the whole tree stands.
///
///   const Template<Pin> pin("Pin", [](SceneObject& p_root) -> Pin& {
///     auto& pin = p_root.AddComponent<Pin>();
///     pin.label = SceneObject::Create("Label", &p_root).AddComponent<Label>();
///     return pin;
///   });
template <class T>
class Template {
 public:
  using Recipe = std::function<T&(SceneObject& p_root)>;

  Template() = default;
  Template(std::string p_name, Recipe p_recipe)
      : _data(std::make_shared<const Data>(std::move(p_name), std::move(p_recipe))) {}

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

 private:
  struct Data {
    Data(std::string p_name, Recipe p_recipe) : name(std::move(p_name)), recipe(std::move(p_recipe)) {}
    std::string name;
    Recipe recipe;
  };
  std::shared_ptr<const Data> _data;
};

}  // namespace orlax
