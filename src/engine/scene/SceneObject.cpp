/*
 * Keeps the tree of scene objects: who owns whom, what is active, where things stand and how they
 * end. Each object is owned by its parent's list of children or, without a parent, by its scene's
 * roots. Active state is cached in each object and pushed down by RefreshActive, whereas world
 * matrices are only marked stale and computed again when read. Steps of components may call back
 * into the tree at nearly any point, so flags are set before steps run, and loops that run them
 * use indices or copied lists.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>

#include "engine/scene/Steps.h"

namespace orlax {

SceneObject::SceneObject(std::string p_name, Scene& p_scene) : _name(std::move(p_name)), _scene(&p_scene) {}

SceneObject::~SceneObject() = default;

SceneObject& SceneObject::Create(std::string p_name, SceneObject* p_parent) {
  Scene& scene = p_parent ? p_parent->GetScene() : Scenes::Current().Active();
  std::unique_ptr<SceneObject> object(new SceneObject(std::move(p_name), scene));
  SceneObject& created = *object;
  created._parent = p_parent;
  // Siblings() picks its list by _parent, which therefore has to be set first.
  created.Siblings().push_back(std::move(object));
  // There are no components yet, so the flag is set without running steps. A root stays inactive
  // while its scene loads.
  created._activeInTree = p_parent ? p_parent->_activeInTree : !scene._loading;
  if (p_parent) p_parent->NoteTreeChange();
  return created;
}

void SceneObject::SetLayerOfTree(int p_layer) {
  _layer = p_layer;
  for (const auto& child : _children) child->SetLayerOfTree(p_layer);
}

// --- Active state

void SceneObject::SetActive(bool p_active) {
  if (_active == p_active || _destroyed) return;
  _active = p_active;
  RefreshActive();
}

void SceneObject::RefreshActive() {
  // Own switch, building, destruction and the parent's state all have a say. Callers change one of
  // them and then come here; nothing runs unless the outcome differs.
  const bool active = _active && !_building && !_destroyed && (_parent ? _parent->_activeInTree : !_scene->_loading);
  if (active == _activeInTree) return;
  if (active) {
    SetActiveFlags(true);
    std::vector<SceneObject*> roots{this};
    Scenes::Steps::Activate(roots);
  } else {
    std::vector<Component*> components;
    // Collected before the flags fall, because this walk skips inactive objects.
    ForEachComponentInTree(false, [&](Component& p_component) { components.push_back(&p_component); });
    SetActiveFlags(false);
    for (Component* component : components) {
      // Asked again, since an earlier component's OnDisable may have switched this part back on.
      if (!component->IsActiveAndEnabled()) Scenes::Steps::Disable(*component);
    }
  }
}

void SceneObject::SetActiveFlags(bool p_active) {
  _activeInTree = p_active;
  // Children that are switched off or still being built stay inactive below an active parent;
  // passing false clears the whole tree.
  for (const auto& child : _children) child->SetActiveFlags(p_active && child->_active && !child->_building);
}

void SceneObject::BeginBuilding() {
  // Holds the tree inactive, so that components added now wake together at EndBuilding rather than
  // one by one in half-made surroundings.
  _building = true;
  RefreshActive();
}

void SceneObject::EndBuilding() {
  _building = false;
  RefreshActive();
}

// --- Components

void SceneObject::Adopt(std::unique_ptr<Component> p_component, const ComponentTraits& p_traits) {
  if (_destroyed) throw InvalidOperation("a component was added to " + _name + ", which is destroyed");
  Component& component = *p_component;
  // Wake may run the component's own code, which needs its object and its place in the list, so
  // both come first.
  component._object = this;
  component._traits = &p_traits;
  _components.push_back(std::move(p_component));
  ++_componentsVersion;
  Scenes::Steps::Wake(component);
  Scenes::Steps::Enable(component);
}

std::vector<Component*> SceneObject::Components() const {
  std::vector<Component*> components;
  for (const auto& component : _components) {
    if (!component->_destroyed) components.push_back(component.get());
  }
  return components;
}

void SceneObject::ForEachComponentInTree(bool p_inactiveToo, const std::function<void(Component&)>& p_visit) const {
  if (!p_inactiveToo && !_activeInTree) return;
  // By index, because a visit may add components and move the vector's storage.
  for (std::size_t i = 0; i < _components.size(); ++i) {
    if (!_components[i]->_destroyed) p_visit(*_components[i]);
  }
  for (std::size_t i = 0; i < _children.size(); ++i) _children[i]->ForEachComponentInTree(p_inactiveToo, p_visit);
}

// --- Hierarchy

std::vector<std::unique_ptr<SceneObject>>& SceneObject::Siblings() const {
  return _parent ? _parent->_children : _scene->_roots;
}

std::unique_ptr<SceneObject> SceneObject::Detach() {
  auto& siblings = Siblings();
  const auto found = std::ranges::find(siblings, this, &std::unique_ptr<SceneObject>::get);
  // Ownership passes to the caller, who must keep the result or the object is freed. Call this
  // before _parent or _scene changes, or the wrong list is searched.
  std::unique_ptr<SceneObject> self = std::move(*found);
  siblings.erase(found);
  return self;
}

void SceneObject::SetSceneOfTree(Scene& p_scene) {
  _scene = &p_scene;
  for (const auto& child : _children) child->SetSceneOfTree(p_scene);
}

void SceneObject::MoveTo(Scene& p_scene, SceneObject* p_parent) {
  SceneObject* const formerParent = _parent;
  // Holds the object alive between the two lists.
  std::unique_ptr<SceneObject> self = Detach();
  _parent = p_parent;
  if (_scene != &p_scene) SetSceneOfTree(p_scene);
  Siblings().push_back(std::move(self));
  MarkMoved();
  if (formerParent) formerParent->NoteTreeChange();
  if (p_parent) p_parent->NoteTreeChange();
  NoteTreeChange();
  // Last, so that steps it sets off find the new parent, scene and order in place.
  RefreshActive();
}

void SceneObject::SetParent(SceneObject* p_parent, KeepPlacement p_keep) {
  if (p_parent == _parent || _destroyed) return;
  if (p_parent && (p_parent == this || p_parent->IsBelow(*this))) {
    throw InvalidOperation(_name + " can't be put below itself");
  }
  // Read before the move, as afterwards these would be reckoned from the new parent.
  const Vector3 position = Position();
  const Quaternion rotation = Rotation();
  const Vector3 scale = WorldScale();
  MoveTo(p_parent ? *p_parent->_scene : *_scene, p_parent);
  if (p_keep == KeepPlacement::Local) return;
  const Vector3 parentScale = _parent ? _parent->WorldScale() : Vector3::One();
  // A world scale of 6 below a parent of 2 becomes 3 locally. Below a parent scaled to 0 no value
  // would fit, and 0 avoids the division.
  const auto divide = [](float p_a, float p_b) { return p_b == 0.0f ? 0.0f : p_a / p_b; };
  SetLocalScale({divide(scale.x, parentScale.x), divide(scale.y, parentScale.y), divide(scale.z, parentScale.z)});
  SetPositionAndRotation(position, rotation);
}

SceneObject* SceneObject::FindChild(std::string_view p_name) const {
  const auto found = std::ranges::find(_children, p_name, [](const auto& p_child) { return p_child->Name(); });
  return found == _children.end() ? nullptr : found->get();
}

int SceneObject::SiblingIndex() const {
  const auto& siblings = Siblings();
  return static_cast<int>(std::ranges::find(siblings, this, &std::unique_ptr<SceneObject>::get) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int p_index) {
  if (_destroyed) return;
  auto& siblings = Siblings();
  const int from = SiblingIndex();
  const int to = std::clamp(p_index, 0, static_cast<int>(siblings.size()) - 1);
  const auto first = siblings.begin();
  // Rotating shifts only those in between. In A B C D, moving B from 1 to 3 gives A C D B; moving
  // D from 3 to 1 gives A D B C.
  if (from < to) std::rotate(first + from, first + from + 1, first + to + 1);
  if (to < from) std::rotate(first + to, first + from, first + from + 1);
  if (from != to && _parent) _parent->NoteTreeChange();
}

void SceneObject::NoteTreeChange() {
  bool isNoted = false;
  for (std::size_t i = 0; i < _components.size(); ++i) {
    Component& component = *_components[i];
    if (!component._traits->treeChange || component._destroyed) continue;
    isNoted = true;
    Scenes::Steps::Call(component, &Component::OnTreeChange, "OnTreeChange");
  }
  // Climbs until some object has a living component that listens; ancestors above that one aren't
  // told.
  if (!isNoted && _parent) _parent->NoteTreeChange();
}

bool SceneObject::IsBelow(const SceneObject& p_other) const {
  for (const SceneObject* object = _parent; object; object = object->_parent) {
    if (object == &p_other) return true;
  }
  return false;
}

// --- Place

void SceneObject::MarkMoved() {
  if (_moved) return;  // then all below are marked as well
  _moved = true;
  for (const auto& child : _children) child->MarkMoved();
}

void SceneObject::SetLocalPosition(Vector3 p_position) {
  _position = p_position;
  MarkMoved();
}

void SceneObject::SetLocalRotation(const Quaternion& p_rotation) {
  _rotation = p_rotation;
  MarkMoved();
}

void SceneObject::SetLocalScale(Vector3 p_scale) {
  _scale = p_scale;
  MarkMoved();
}

const Matrix4& SceneObject::LocalToWorld() const {
  if (_moved) {
    _localToWorld = Matrix4::Placement(_position, _rotation, _scale);
    // The parent brings itself up to date first, so a fresh object never has a stale ancestor.
    // MarkMoved relies on this when it stops at an object that is already marked.
    if (_parent) _localToWorld = _parent->LocalToWorld() * _localToWorld;
    _moved = false;
    // Counts recalculations, not setter calls: three moves between two reads raise it once.
    ++_placeVersion;
  }
  return _localToWorld;
}

std::uint32_t SceneObject::PlaceVersion() const {
  // Works off a pending move, which the number wouldn't show yet.
  LocalToWorld();
  return _placeVersion;
}

Quaternion SceneObject::Rotation() const {
  Quaternion rotation = _rotation;
  for (const SceneObject* object = _parent; object; object = object->_parent) rotation = object->_rotation * rotation;
  return rotation;
}

Vector3 SceneObject::WorldScale() const {
  Vector3 scale = _scale;
  // Multiplies the scales alone and ignores rotations in between, so it is no exact measure for a
  // turned object below an unevenly scaled one.
  for (const SceneObject* object = _parent; object; object = object->_parent) scale = object->_scale * scale;
  return scale;
}

void SceneObject::SetPosition(Vector3 p_position) {
  SetLocalPosition(_parent ? _parent->ToLocal(p_position) : p_position);
}

void SceneObject::SetRotation(const Quaternion& p_rotation) {
  // World rotation is parent times local, hence the inverse on the left: 120 degrees wanted below
  // a parent turned by 90 about the same axis leaves 30. Normalising keeps rounding errors from
  // piling up.
  SetLocalRotation(_parent ? (_parent->Rotation().Inverse() * p_rotation).Normalised() : p_rotation);
}

void SceneObject::SetPositionAndRotation(Vector3 p_position, const Quaternion& p_rotation) {
  SetPosition(p_position);
  SetRotation(p_rotation);
}

// --- End

void SceneObject::Destroy() {
  // Only marks it; steps and references go on as before until the marked ones are ended.
  Scenes::Current()._steps->marked.emplace_back(*this);
}

void SceneObject::DestroyNow() {
  if (_destroyed) return;
  End({this});
}

void SceneObject::End(const std::vector<SceneObject*>& p_roots) {
  std::vector<SceneObject*> roots;
  for (SceneObject* root : p_roots) {
    if (root->_destroyed) continue;
    // Set before any step runs, so a step that calls DestroyNow, SetActive or SetParent on this
    // root changes nothing.
    root->_destroyed = true;
    roots.push_back(root);
  }
  // First all steps, while everything can still be reached; then the references; the memory at the end of the frame.
  std::vector<Component*> ended;
  std::vector<Component*> components;
  do {  // a step may add to the tree that ends
    components.clear();
    for (const SceneObject* root : roots) {
      root->ForEachComponentInTree(true, [&](Component& p_component) {
        // Those already ending were handled in an earlier pass or by their own DestroyNow. The
        // loop stops when a pass finds no new ones.
        if (!p_component._ending) components.push_back(&p_component);
      });
    }
    for (Component* component : components) {
      // All are disabled before the first OnDestroy runs, so none of them sees a neighbour from
      // this pass still running.
      component->_ending = true;
      Scenes::Steps::Disable(*component);
    }
    for (Component* component : components) {
      Scenes::Steps::CallDestroy(*component);
    }
    ended.insert(ended.end(), components.begin(), components.end());
  } while (!components.empty());
  for (Component* component : ended) {
    component->_destroyed = true;
    component->EndReferences();
  }
  for (SceneObject* root : roots) {
    root->EndTree();
    // The frame's list now owns the root with its whole tree, so pointers held by running steps
    // stay valid for the moment. _parent is left as it was, which the next line needs.
    Scenes::Current()._steps->endedObjects.push_back(root->Detach());
    if (root->_parent && !root->_parent->_destroyed) root->_parent->NoteTreeChange();
  }
}

void SceneObject::EndTree() {
  _destroyed = true;
  _activeInTree = false;
  for (const auto& child : _children) child->EndTree();
  EndReferences();
}

}  // namespace orlax
