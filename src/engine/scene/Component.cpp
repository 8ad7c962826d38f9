/*
 * Switches components on and off, starts their routines and ends them. The flags change here,
 * while Scenes::Steps runs the matching steps; ending waits in a list for Destroy and happens
 * within the call for DestroyNow.
 */
#include "engine/scene/Component.h"

#include <algorithm>
#include <atomic>

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Steps.h"

namespace orlax {

EngineObject::EngineObject() {
  static std::atomic<std::int64_t> s_lastId = 0;
  // Counted up before use, so the first id is 1; being atomic, it stays unique across threads.
  _instanceId = ++s_lastId;
}

const std::string& Component::Name() const {
  return _object->Name();
}

bool Component::IsActiveAndEnabled() const {
  return _enabled && !_destroyed && _object && _object->IsActive();
}

void Component::SetEnabled(bool p_enabled) {
  if (_enabled == p_enabled) return;
  _enabled = p_enabled;
  if (!_object) return;  // still in the constructor
  if (p_enabled) {
    Scenes::Steps::Wake(*this);  // another component's wake step may be the one that asks
    Scenes::Steps::Enable(*this);
  } else {
    Scenes::Steps::Disable(*this);
  }
}

Task<> Component::StartRoutine(Routine p_routine) {
  if (!IsActiveAndEnabled() || _ending) {
    Log::Error("A routine of " + ClassNameOf(*this) + " was not started, because " +
                   (_object ? _object->Name() : std::string("its object")) + " is inactive",
               *this);
    return {};
  }
  const Task<> task = std::move(p_routine).Start();
  _routines.Add(task);
  // Its first step may have switched this component off.
  if (!IsActiveAndEnabled() || _ending) task.Cancel();
  return task;
}

void Component::Destroy() {
  Scenes::Current()._steps->marked.emplace_back(*this);
}

void Component::DestroyNow() {
  // OnDisable or OnDestroy may call this again. SceneObject::End sets the same flag, so its
  // components aren't taken out of the list while it works.
  if (_ending) return;
  _ending = true;
  Scenes::Steps::Disable(*this);
  Scenes::Steps::CallDestroy(*this);
  _destroyed = true;
  EndReferences();
  auto& components = _object->_components;
  const auto found = std::ranges::find(components, this, &std::unique_ptr<Component>::get);
  // The frame's list takes over the memory before the empty slot is erased, so this object
  // outlives the call.
  Scenes::Current()._steps->endedComponents.push_back(std::move(*found));
  components.erase(found);
  ++_object->_componentsVersion;
}

}  // namespace orlax
