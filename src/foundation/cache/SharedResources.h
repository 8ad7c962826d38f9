#pragma once

#include <string>

#include "foundation/cache/SharedTasks.h"

namespace orlax {

/// Things that are loaded once for all who want them, and end with the last one who keeps them.
template <class T>
class SharedResources final : public Referable {
 public:
  ~SharedResources() override { EndReferences(); }

  /// `p_load` gives a task with the thing, or with null.
  template <class F>
  Task<std::shared_ptr<T>> Get(std::string p_name, F p_load) {
    if (std::shared_ptr<T> kept = Find(p_name)) co_return kept;
    const std::shared_ptr<T> loaded = co_await _running.Join(p_name, std::move(p_load));
    if (loaded) {
      std::erase_if(_kept, [](const auto& p_entry) { return p_entry.second.expired(); });
      _kept[p_name] = loaded;
    }
    co_return loaded;
  }
  /// Null unless somebody keeps it.
  std::shared_ptr<T> Find(const std::string& p_name) const {
    const auto found = _kept.find(p_name);
    return found == _kept.end() ? nullptr : found->second.lock();
  }

 private:
  std::map<std::string, std::weak_ptr<T>> _kept;
  SharedTasks<std::string, std::shared_ptr<T>> _running;
};

}  // namespace orlax
