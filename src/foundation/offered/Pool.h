#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

/// Items that are used again instead of made anew. Grows by its factory, which gives a distinct item each time.
template <class T>
class Pool {
 public:
  Pool(std::function<T()> p_inputObject, int p_size) : _func(std::move(p_inputObject)) {
    for (int i = 0; i < p_size; ++i) CreateNewObject();
  }

  /// The first free item in order of creation, or a new one. Those that ended with their scene are forgotten.
  T GetFromPool() {
    std::erase_if(_objectsInPool, [](const ItemPool& p_item) { return p_item.ItemObject == nullptr; });
    const auto free = std::ranges::find(_objectsInPool, true, &ItemPool::Free);
    ItemPool& item = free == _objectsInPool.end() ? CreateNewObject() : *free;
    item.Free = false;
    return item.ItemObject;
  }
  /// An item of another pool is ignored.
  void BackToPool(const T& p_item) {
    const auto found = std::ranges::find(_objectsInPool, p_item, &ItemPool::ItemObject);
    if (found != _objectsInPool.end()) found->Free = true;
  }
  /// Forgets all items, and leaves them where they are.
  void DestroyPool() { _objectsInPool.clear(); }

 private:
  struct ItemPool {
    T ItemObject;
    bool Free = true;
  };

  ItemPool& CreateNewObject() { return _objectsInPool.emplace_back(ItemPool{_func()}); }

  std::function<T()> _func;
  std::vector<ItemPool> _objectsInPool;
};

/// Named pools of components of one type, for the whole process. An item is active while it is in use.
template <class T>
class AbstactPoolManager {
 public:
  AbstactPoolManager() = delete;
  using Factory = std::function<Ref<T>()>;

  static void CreateNewPool(const std::string& p_idGroup, int p_initPoolSize, Factory p_createObjectFunc,
                            SceneObject* p_parent = nullptr) {
    State& state = *s_state;
    if (state.allPools.contains(p_idGroup)) {
      Log::Info("PoolWarning: Pool with id " + p_idGroup + " already exists");
      return;
    }
    const Ref<SceneObject> parent(p_parent ? *p_parent : SceneObject::Create(p_idGroup + " Pool"));
    state.allPools.emplace(
        p_idGroup, Pool<Ref<T>>([=] { return InstantiateObject(p_createObjectFunc, parent.Get()); }, p_initPoolSize));
    state.createObjectFunc = std::move(p_createObjectFunc);
  }

  /// An unknown id gets a pool with the factory that was given last for this type.
  static Ref<T> GetFromPool(const std::string& p_idGroup) {
    if (!s_state->allPools.contains(p_idGroup)) {
      Log::Info("PoolWarning: No matching poolId found creating a new pool..");
      CreateNewPool(p_idGroup, 1, s_state->createObjectFunc);
    }
    const Ref<T> item = s_state->allPools.at(p_idGroup).GetFromPool();
    item->Object().SetActive(true);
    return item;
  }
  static void BackToPool(const std::string& p_idGroup, const Ref<T>& p_item) {
    const auto pool = s_state->allPools.find(p_idGroup);
    if (pool == s_state->allPools.end()) return;
    p_item->Object().SetActive(false);
    pool->second.BackToPool(p_item);
  }
  /// The items and their parent stay in the scene.
  static void DestroyPool(const std::string& p_idGroup) { s_state->allPools.erase(p_idGroup); }

  static Ref<T> InstantiateObject(const Factory& p_createObjectFunc, SceneObject* p_rootObject) {
    const Ref<T> item = p_createObjectFunc();
    SceneObject& object = item->Object();
    object.SetParent(p_rootObject);
    object.SetLocalPosition({});
    object.SetLocalRotation({});
    object.SetActive(false);
    return item;
  }

 private:
  struct State {
    std::map<std::string, Pool<Ref<T>>> allPools;
    Factory createObjectFunc;
  };
  static inline ProcessWide<State> s_state;
};

}  // namespace orlax
