/*
 * Keeps named pools of scene objects in one map for the process, and offers a component with a
 * list of its own. Both make their items through PutAway, so that new ones begin inactive under a
 * parent, and switch them on when they hand them out. The named pools go by the free mark in Pool,
 * SimplePooling by the active state alone: whoever deactivates one of its items frees it.
 */
#include "foundation/offered/PoolManager.h"

#include <map>

#include "engine/core/Error.h"
#include "engine/core/ProcessWide.h"
#include "engine/scene/Scenes.h"

namespace orlax {

namespace {

ProcessWide<std::map<std::string, Pool<Ref<SceneObject>>>> s_allPools;

Ref<SceneObject> PutAway(const Ref<SceneObject>& p_object, SceneObject* p_parent) {
  p_object->SetParent(p_parent, KeepPlacement::World);
  p_object->SetActive(false);
  return p_object;
}

}  // namespace

void PoolManager::OnWake() {
  if (TypeLoad != SceneType::DontDestroy) return;
  if (instance) {
    Destroy();
  } else {
    Scenes::Current().KeepAlive(Object());
  }
}

void PoolManager::Install(const std::string& p_name, const std::function<Ref<SceneObject>()>& p_make, int p_size,
                          const std::string& p_idGroup, SceneObject* p_poolParent) {
  // Checked before the parent is made, so that a refused id leaves no empty parent in the scene.
  if (s_allPools->contains(p_idGroup)) throw ArgumentError("a pool with the id " + p_idGroup + " already exists");
  const Ref<SceneObject> parent(SceneObject::Create(p_name + " Pool", p_poolParent));
  // The factory keeps copies of what it needs, since the pool calls it again whenever no item is
  // free.
  s_allPools->emplace(p_idGroup, Pool<Ref<SceneObject>>([=] { return PutAway(p_make(), parent.Get()); }, p_size));
}

Ref<SceneObject> PoolManager::GetFromPool(const std::string& p_idGroup) {
  const auto pool = s_allPools->find(p_idGroup);
  if (pool == s_allPools->end()) {
    Log::Info("No pool installed with this Id");
    return {};
  }
  const Ref<SceneObject> item = pool->second.GetFromPool();
  item->SetActive(true);
  return item;
}

void PoolManager::BackToPool(const Ref<SceneObject>& p_item, const std::string& p_idGroup) {
  const auto pool = s_allPools->find(p_idGroup);
  if (pool == s_allPools->end()) return;
  p_item->SetActive(false);
  pool->second.BackToPool(p_item);
}

void SimplePooling::PoolInstaller(int p_size) {
  // Adds to what is there: two calls with 5 make 10 items.
  for (int i = 0; i < p_size; ++i) InstantiateObject();
}

Ref<SceneObject> SimplePooling::InstantiateObject() {
  return _pool.emplace_back(PutAway(_make(), &Object()));
}

Ref<SceneObject> SimplePooling::Spawn() {
  // Has to come before the loop, which uses each item without asking whether it still exists.
  std::erase(_pool, nullptr);  // ended elsewhere
  for (const auto& item : _pool) {
    if (item->IsActiveSelf()) continue;
    item->SetActive(true);
    return item;
  }
  const Ref<SceneObject> item = InstantiateObject();
  item->SetActive(true);
  return item;
}

}  // namespace orlax
