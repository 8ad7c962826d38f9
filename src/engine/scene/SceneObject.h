#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/maths/Matrix4.h"
#include "engine/scene/Component.h"

namespace orlax {

class Scene;

enum class KeepPlacement : bool { Local, World };

/// A thing in a scene: a name, a place, components, and other objects below it. Scenes own their objects; everybody
/// else holds a `Ref`.
class SceneObject final : public EngineObject {
 public:
  /// A new, empty object: below a parent, or at the top of the active scene.
  static SceneObject& Create(std::string p_name, SceneObject* p_parent = nullptr);

  ~SceneObject() override;

  const std::string& Name() const { return _name; }
  void SetName(std::string p_name) { _name = std::move(p_name); }
  int Layer() const { return _layer; }
  void SetLayer(int p_layer) { _layer = p_layer; }
  /// Also for everything below, inactive objects included.
  void SetLayerOfTree(int p_layer);
  const std::string& Tag() const { return _tag; }
  void SetTag(std::string p_tag) { _tag = std::move(p_tag); }

  // --- Active state: enable and disable steps run inside the call, for the whole subtree.

  bool IsActiveSelf() const { return _active; }
  /// This object and all its ancestors.
  bool IsActive() const { return _activeInTree; }
  void SetActive(bool p_active);

  // --- Components

  template <class T, class... Args>
  T& AddComponent(Args&&... p_args) {
    auto component = std::make_unique<T>(std::forward<Args>(p_args)...);
    T& added = *component;
    Adopt(std::move(component), ComponentTraits::Of<T>());
    return added;
  }
  /// By type or interface; the first that fits.
  template <class T>
  Ref<T> GetComponent() const {
    return Ref<T>(FindComponent<T>());
  }
  /// The same as a plain pointer, for use within the call. Quick for final classes.
  template <class T>
  T* FindComponent() const {
    for (const auto& component : _components) {
      if (component->_destroyed) continue;
      if constexpr (std::is_final_v<T>) {
        // All is linked into one program, so the names' addresses tell classes apart, and quicker than their letters.
        const Component& present = *component;
        if (typeid(present).name() == typeid(T).name()) return static_cast<T*>(component.get());
      } else if (T* found = dynamic_cast<T*>(component.get())) {
        return found;
      }
    }
    return nullptr;
  }
  template <class T>
  T& GetOrAddComponent() {
    const Ref<T> found = GetComponent<T>();
    return found ? *found : AddComponent<T>();
  }
  /// On this object or the nearest ancestor.
  template <class T>
  Ref<T> GetComponentInParents() const {
    for (const SceneObject* object = this; object; object = object->_parent) {
      if (const Ref<T> found = object->GetComponent<T>()) return found;
    }
    return {};
  }
  /// On this object and all below, in order of hierarchy.
  template <class T>
  std::vector<Ref<T>> GetComponentsInTree(bool p_inactiveToo = false) const {
    std::vector<Ref<T>> found;
    ForEachComponentInTree(p_inactiveToo, [&](Component& p_component) {
      if (T* match = dynamic_cast<T*>(&p_component)) found.emplace_back(match);
    });
    return found;
  }
  template <class T>
  Ref<T> GetComponentInTree(bool p_inactiveToo = false) const {
    const auto found = GetComponentsInTree<T>(p_inactiveToo);
    return found.empty() ? Ref<T>() : found.front();
  }
  /// All live components of this object, in order of adding.
  std::vector<Component*> Components() const;
  /// Grows whenever a component comes or goes; for those who keep what they found.
  std::uint32_t ComponentsVersion() const { return _componentsVersion; }

  // --- Hierarchy

  SceneObject* Parent() const { return _parent; }
  /// None puts it at the top of its scene.
  void SetParent(SceneObject* p_parent, KeepPlacement p_keep = KeepPlacement::Local);
  int ChildCount() const { return static_cast<int>(_children.size()); }
  SceneObject& Child(int p_index) const { return *_children.at(static_cast<std::size_t>(p_index)); }
  /// A direct child by its name, or null.
  SceneObject* FindChild(std::string_view p_name) const;
  int SiblingIndex() const;
  /// Clamped to the places there are; a large number means last.
  void SetSiblingIndex(int p_index);
  bool IsBelow(const SceneObject& p_other) const;
  Scene& GetScene() const { return *_scene; }

  // --- Place. Local values are relative to the parent; angles in degrees.

  Vector3 LocalPosition() const { return _position; }
  const Quaternion& LocalRotation() const { return _rotation; }
  Vector3 LocalScale() const { return _scale; }
  Vector3 LocalEulerAngles() const { return _rotation.EulerAngles(); }
  void SetLocalPosition(Vector3 p_position);
  void SetLocalRotation(const Quaternion& p_rotation);
  void SetLocalScale(Vector3 p_scale);
  void SetLocalEulerAngles(Vector3 p_degrees) { SetLocalRotation(Quaternion::Euler(p_degrees)); }

  Vector3 Position() const { return LocalToWorld().Translation(); }
  Quaternion Rotation() const;
  Vector3 EulerAngles() const { return Rotation().EulerAngles(); }
  /// Only exact when no ancestor is both turned and scaled unevenly.
  Vector3 WorldScale() const;
  void SetPosition(Vector3 p_position);
  void SetRotation(const Quaternion& p_rotation);
  void SetEulerAngles(Vector3 p_degrees) { SetRotation(Quaternion::Euler(p_degrees)); }
  void SetPositionAndRotation(Vector3 p_position, const Quaternion& p_rotation);

  Vector3 Forward() const { return Rotation().Forward(); }
  Vector3 Up() const { return Rotation().Up(); }
  Vector3 Right() const { return Rotation().Right(); }
  void LookAt(Vector3 p_point, Vector3 p_up = Vector3::Up()) {
    SetRotation(Quaternion::LookRotation(p_point - Position(), p_up));
  }

  const Matrix4& LocalToWorld() const;
  Vector3 ToWorld(Vector3 p_localPoint) const { return LocalToWorld().Point(p_localPoint); }
  Vector3 ToLocal(Vector3 p_worldPoint) const { return LocalToWorld().Inverse().Point(p_worldPoint); }
  /// Grows whenever the object may have moved in the world; for those who keep something made from its place.
  std::uint32_t PlaceVersion() const;

  // --- End

  /// Ends the object, its components and all below at the end of the frame. References read none then.
  void Destroy();
  /// Ends it within the call: destroy steps run, references read none. Its memory stays until the end of the frame, so
  /// that its own callbacks may ask for this.
  void DestroyNow();
  bool IsDestroyed() const { return _destroyed; }

  /// Visits components of this object and all below, in order of hierarchy.
  void ForEachComponentInTree(bool p_inactiveToo, const std::function<void(Component&)>& p_visit) const;

 private:
  friend class Component;
  friend class Scene;
  friend class Scenes;
  template <class T>
  friend class Template;

  SceneObject(std::string p_name, Scene& p_scene);

  void Adopt(std::unique_ptr<Component> p_component, const ComponentTraits& p_traits);
  std::vector<std::unique_ptr<SceneObject>>& Siblings() const;
  std::unique_ptr<SceneObject> Detach();
  void MoveTo(Scene& p_scene, SceneObject* p_parent);
  void SetSceneOfTree(Scene& p_scene);
  void RefreshActive();
  void SetActiveFlags(bool p_active);
  void MarkMoved();
  void NoteTreeChange();
  static void End(const std::vector<SceneObject*>& p_roots);
  void EndTree();
  /// Holds back all wake steps below until a template is complete.
  void BeginBuilding();
  void EndBuilding();

  std::string _name;
  std::string _tag = "Untagged";
  Scene* _scene;
  SceneObject* _parent = nullptr;
  std::vector<std::unique_ptr<SceneObject>> _children;
  std::vector<std::unique_ptr<Component>> _components;
  std::uint32_t _componentsVersion = 0;

  Vector3 _position;
  Quaternion _rotation;
  Vector3 _scale = Vector3::One();
  mutable Matrix4 _localToWorld;
  mutable std::uint32_t _placeVersion = 1;
  mutable bool _moved = true;

  int _layer = 0;
  bool _active = true;
  bool _activeInTree = false;
  bool _building = false;
  bool _destroyed = false;
};

template <class T>
Ref<T> Component::GetComponent() const {
  return _object->GetComponent<T>();
}

}  // namespace orlax
