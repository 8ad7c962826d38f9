/*
 * Keeps the loaded scenes and drives their components from waking to freeing. Loading builds a
 * scene by its recipe and then activates it; components with a start or frame step go on a joining
 * list as they are enabled. The start phase sorts them into one list per step phase, and those
 * phases call whoever still runs. A component that stops stays listed, and what has ended is only
 * parked, so pointers held meanwhile stay valid. `FreeDestroyed` settles both, and must clear the
 * lists before it frees the memory.
 */
#include "engine/scene/Scenes.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/loop/Waits.h"
#include "engine/scene/Steps.h"

namespace orlax {

namespace {
ProcessWide<Scenes, Ending::Scenes> s_scenes;
}

Scenes& Scenes::Current() {
  return *s_scenes;
}

// The kept scene stays outside `_scenes`, so neither a load nor `Loaded` nor an unload task comes
// across it.
Scenes::Scenes() : _kept(new Scene("Kept", -1)), _steps(std::make_unique<Steps>()) {}

Scenes::~Scenes() {
  do {  // a destroy step of what was kept may make objects, and so a scene
    EndAllButKept();
    End(*_kept);
  } while (!_scenes.empty());
  FreeDestroyed();
}

std::vector<SceneObject*> Scene::Roots() const {
  std::vector<SceneObject*> roots;
  for (const auto& root : _roots) roots.push_back(root.get());
  return roots;
}

void Scenes::SetBuildList(std::vector<SceneRecipe> p_recipes) {
  _recipes = std::move(p_recipes);
}

int Scenes::IndexOf(std::string_view p_name) const {
  const auto found = std::ranges::find(_recipes, p_name, &SceneRecipe::name);
  return found == _recipes.end() ? -1 : static_cast<int>(found - _recipes.begin());
}

Scene& Scenes::Load(int p_index, SceneLoad p_how) {
  if (p_index < 0 || p_index >= BuildCount()) {
    throw ArgumentError("there is no scene with the build index " + std::to_string(p_index));
  }
  // Comes after the index check, so a wrong index throws while the old scenes still stand.
  if (p_how == SceneLoad::Replace) EndAllButKept();

  // A copy, as the recipe may itself call `SetBuildList` and replace the list it came from.
  const SceneRecipe recipe = _recipes[static_cast<std::size_t>(p_index)];
  Scene& scene = *_scenes.emplace_back(new Scene(recipe.name, p_index));
  // Null for `Replace`, or when no scene was active; the new scene then stays the active one.
  Scene* before = p_how == SceneLoad::Add ? _active : nullptr;
  _active = &scene;
  scene._loading = true;  // nothing wakes before the whole scene stands
  // A recipe that throws costs only the rest of its scene: what stands by then is activated below
  // and returned.
  try {
    recipe.build();
  } catch (...) {
    Log::Exception("Scene " + recipe.name + " could not be built whole", std::current_exception());
  }
  scene._loading = false;
  if (before) _active = before;

  for (const auto& root : scene._roots) root->SetActiveFlags(root->_active && !root->_building);
  std::vector<SceneObject*> roots = scene.Roots();
  Steps::Activate(roots);
  return scene;
}

Scene& Scenes::Load(std::string_view p_name, SceneLoad p_how) {
  const int index = IndexOf(p_name);
  if (index < 0) throw ArgumentError("there is no scene named " + std::string(p_name));
  return Load(index, p_how);
}

// `Load` checks the index after the wait, so a wrong one fails the task only at the end of the
// frame.
Task<> Scenes::LoadAsync(int p_index, SceneLoad p_how) {
  co_await EndOfFrame();
  Load(p_index, p_how);
}

// The name is taken by value because the caller's string may be gone when the coroutine resumes.
Task<> Scenes::LoadAsync(std::string p_name, SceneLoad p_how) {
  co_await EndOfFrame();
  Load(p_name, p_how);
}

Task<> Scenes::UnloadAsync(int p_index) {
  co_await NextFrame();
  // Searched after the wait, as the scene may have ended meanwhile. If one index was loaded twice,
  // the scene loaded first ends.
  const auto found = std::ranges::find(_scenes, p_index, [](const auto& p_scene) { return p_scene->BuildIndex(); });
  if (found != _scenes.end()) End(**found);
}

Task<> Scenes::UnloadAsync(std::string p_name) {
  co_await NextFrame();
  const auto found = std::ranges::find(_scenes, p_name, [](const auto& p_scene) { return p_scene->Name(); });
  if (found != _scenes.end()) End(**found);
}

// Chosen when asked for: once the active scene has ended, the oldest loaded one takes over, or a
// new empty one if none is left.
Scene& Scenes::Active() {
  if (!_active) {
    _active = _scenes.empty() ? _scenes.emplace_back(new Scene("Empty", -1)).get() : _scenes.front().get();
  }
  return *_active;
}

std::vector<Scene*> Scenes::Loaded() const {
  std::vector<Scene*> loaded;
  for (const auto& scene : _scenes) loaded.push_back(scene.get());
  return loaded;
}

void Scenes::KeepAlive(SceneObject& p_object) {
  if (!p_object.IsDestroyed()) p_object.MoveTo(*_kept, nullptr);
}

// Also serves the kept scene, which isn't found in `_scenes`: its objects end, but the scene
// itself stays.
void Scenes::End(Scene& p_scene) {
  const auto isAlive = [](const auto& p_root) { return !p_root->IsDestroyed(); };
  // A destroy step may put new objects into the scene.
  while (std::ranges::any_of(p_scene._roots, isAlive)) SceneObject::End(p_scene.Roots());
  const auto found = std::ranges::find(_scenes, &p_scene, &std::unique_ptr<Scene>::get);
  if (found == _scenes.end()) return;
  if (_active == &p_scene) _active = nullptr;
  p_scene.EndReferences();
  // Parked and not freed, because a step of one of its own objects may have led here and still be
  // on the call stack.
  _steps->endedScenes.push_back(std::move(*found));
  _scenes.erase(found);
}

void Scenes::EndAllButKept() {
  // All destroy steps run before anything is out of reach.
  std::vector<SceneObject*> roots;
  for (const auto& scene : _scenes) {
    for (const auto& root : scene->_roots) roots.push_back(root.get());
  }
  SceneObject::End(roots);
  while (!_scenes.empty()) End(*_scenes.back());
}

SceneObject* Scenes::FindObject(std::string_view p_name, bool p_inactiveToo) const {
  return _steps->FindObject(*this, p_inactiveToo,
                            [&](const SceneObject& p_object) { return p_object.Name() == p_name; });
}

SceneObject* Scenes::Steps::FindObject(const Scenes& p_scenes, bool p_inactiveToo,
                                       const std::function<bool(const SceneObject&)>& p_fits) {
  const std::function<SceneObject*(SceneObject&)> search = [&](SceneObject& p_object) -> SceneObject* {
    // `IsActive` includes the ancestors, so nothing below an inactive object is active and the
    // whole branch can be skipped.
    if (!p_object.IsActive() && !p_inactiveToo) return nullptr;
    if (p_fits(p_object)) return &p_object;
    for (const auto& child : p_object._children) {
      if (SceneObject* found = search(*child)) return found;
    }
    return nullptr;
  };
  SceneObject* found = nullptr;
  // `ForEachRoot` can't be stopped, so the check passes over the remaining roots once one has
  // matched.
  p_scenes.ForEachRoot([&](SceneObject& p_root) {
    if (!found) found = search(p_root);
  });
  return found;
}

// Roots are walked in copies, so a visitor may add or move some. The list of scenes is walked
// directly: a visitor must not load or end a scene.
void Scenes::ForEachRoot(const std::function<void(SceneObject&)>& p_visit) const {
  for (const auto& scene : _scenes) {
    for (SceneObject* root : scene->Roots()) p_visit(*root);
  }
  for (SceneObject* root : _kept->Roots()) p_visit(*root);
}

void Scenes::ForEachComponent(bool p_inactiveToo, const std::function<void(Component&)>& p_visit) const {
  ForEachRoot([&](SceneObject& p_root) { p_root.ForEachComponentInTree(p_inactiveToo, p_visit); });
}

// --- The components' part of a frame

void Scenes::Steps::Call(Component& p_component, void (Component::*p_step)(), const char* p_name) {
  try {
    (p_component.*p_step)();
  } catch (...) {
    Log::Exception(ClassNameOf(p_component) + "." + p_name, std::current_exception(), p_component);
  }
}

void Scenes::Steps::Activate(std::vector<SceneObject*>& p_roots) {
  // Steps may change activity, add and end objects meanwhile; memory lasts until the end of the frame.
  std::vector<Component*> components;
  // Collected before any step runs, since steps may change the tree under the walk. With two
  // passes, `OnEnable` finds the other components collected here already woken.
  for (SceneObject* root : p_roots) {
    root->ForEachComponentInTree(false, [&](Component& p_component) { components.push_back(&p_component); });
  }
  for (Component* component : components) Wake(*component);
  for (Component* component : components) Enable(*component);
}

void Scenes::Steps::Wake(Component& p_component) {
  // The flag is set before the call, so a wake step that switches its object off and on doesn't
  // run twice. Components of an inactive object stay asleep until a later call.
  if (p_component._awake || p_component._ending || !p_component._object->IsActive()) return;
  p_component._awake = true;
  Call(p_component, &Component::OnWake, "OnWake");
}

void Scenes::Steps::Enable(Component& p_component) {
  if (p_component._running || p_component._ending || !p_component.IsActiveAndEnabled()) return;
  p_component._running = true;
  const ComponentTraits& traits = *p_component._traits;
  // `_listed` outlasts a disable until the lists are cleaned, so a component switched off and on
  // within a frame keeps its place and isn't listed twice.
  if (!p_component._listed && (traits.start || traits.step || traits.lateStep || traits.fixedStep)) {
    p_component._listed = true;
    Current()._steps->joining.push_back(&p_component);
  }
  Call(p_component, &Component::OnEnable, "OnEnable");
}

void Scenes::Steps::Disable(Component& p_component) {
  // Cleared before the call, so disabling again from within `OnDisable` doesn't repeat it.
  if (std::exchange(p_component._running, false)) {
    if (p_component._listed) Current()._steps->someLeft = true;
    Call(p_component, &Component::OnDisable, "OnDisable");
  }
  p_component._routines.CancelAll();  // a wake step may have started some already
}

void Scenes::Steps::CallDestroy(Component& p_component) {
  // A component that never woke gets no `OnDestroy`.
  if (std::exchange(p_component._awake, false)) Call(p_component, &Component::OnDestroy, "OnDestroy");
}

void Scenes::RunStarts() {
  std::vector<Component*> joining;
  // Emptied first: what an `OnStart` enables joins the fresh list and starts in the next start
  // phase.
  joining.swap(_steps->joining);
  const auto add = [](std::vector<Component*>& p_list, Component* p_component) {
    // Lower orders run first, and equal ones in order of joining. With 0, 5, 5 in the list, a new
    // 0 goes to index 1 and a new 5 to index 3.
    const auto place = std::ranges::upper_bound(p_list, p_component->_traits->order, {},
                                                [](const Component* p_other) { return p_other->_traits->order; });
    p_list.insert(place, p_component);
  };
  for (Component* component : joining) {
    if (!component->_running) {  // left before its first frame
      // It is in no list now; if the flag stayed set, `Enable` would not list it again.
      component->_listed = false;
      continue;
    }
    // Once in a component's life: one that was disabled and comes back only rejoins the lists.
    if (!component->_started) {
      component->_started = true;
      if (component->_traits->start) Steps::Call(*component, &Component::OnStart, "OnStart");
    }
    if (component->_traits->fixedStep) add(_steps->fixedStep, component);
    if (component->_traits->step) add(_steps->step, component);
    if (component->_traits->lateStep) add(_steps->lateStep, component);
  }
}

void Scenes::Steps::RunAll(const std::vector<Component*>& p_list, void (Component::*p_step)(), const char* p_name) {
  for (Component* component : p_list) {  // lists change between these phases only
    // Asked right before each call, as an earlier step in the same phase may have disabled this
    // component.
    if (component->_running) Call(*component, p_step, p_name);
  }
}

void Scenes::RunFixedSteps() {
  Steps::RunAll(_steps->fixedStep, &Component::OnFixedStep, "OnFixedStep");
}
void Scenes::RunSteps() {
  Steps::RunAll(_steps->step, &Component::OnStep, "OnStep");
}
void Scenes::RunLateSteps() {
  Steps::RunAll(_steps->lateStep, &Component::OnLateStep, "OnLateStep");
}

void Scenes::Steps::EndMarked() {
  while (!marked.empty()) {
    // Destroy steps may mark more, which lands in the emptied list and gets another round. A mark
    // whose target has ended meanwhile reads none and is skipped.
    for (const auto& ref : std::exchange(marked, {})) {
      if (const Ref<SceneObject> object = ref.As<SceneObject>()) {
        object->DestroyNow();
      } else if (const Ref<Component> component = ref.As<Component>()) {
        component->DestroyNow();
      }
    }
  }
}

void Scenes::Steps::ForgetThoseWhoLeft() {
  if (!std::exchange(someLeft, false)) return;
  const auto hasLeft = [](const Component* p_component) { return !p_component->_running; };
  std::vector<Component*> left;
  for (auto* list : {&joining, &fixedStep, &step, &lateStep}) {
    // Copied out before erasing, to reset the flags afterwards. A component in several lists is
    // collected more than once, which does no harm.
    std::ranges::copy_if(*list, std::back_inserter(left), hasLeft);
    std::erase_if(*list, hasLeft);
  }
  for (Component* component : left) component->_listed = false;
}

void Scenes::FreeDestroyed() {
  do {  // what ends may end and mark more
    _steps->EndMarked();
    _steps->ForgetThoseWhoLeft();
    // These locals are freed when the round closes, before the condition is checked. Destructors
    // that end more fill the emptied lists and cause another round.
    const auto objects = std::exchange(_steps->endedObjects, {});
    const auto components = std::exchange(_steps->endedComponents, {});
    const auto scenes = std::exchange(_steps->endedScenes, {});
  } while (_steps->HasEnded());
}

}  // namespace orlax
