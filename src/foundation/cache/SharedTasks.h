#pragma once

#include <map>
#include <memory>
#include <utility>

#include "engine/loop/Task.h"

namespace orlax {

/// Work that several callers may want at the same time: it runs once for all of them, and is cancelled when none of
/// them waits any more. Who asks after its end has it done again.
template <class Key, class T>
class SharedTasks final : public Referable {
 public:
  ~SharedTasks() override { EndReferences(); }

  /// `p_begin` gives the task, unless one runs for this key already.
  template <class F>
  Task<T> Join(Key p_key, F p_begin) {
    std::shared_ptr<Running> running = _running[p_key].lock();
    if (!running) {
      running = std::make_shared<Running>();
      _running[p_key] = running;
      running->task = Run(p_key, std::move(p_begin));
    }
    co_return co_await running->task;
  }

 private:
  struct Running {
    Running() = default;
    Running(const Running&) = delete;
    Running& operator=(const Running&) = delete;
    ~Running() { task.Cancel(); }

    Task<T> task;
  };

  template <class F>
  Task<T> Run(Key p_key, F p_begin) {
    struct Listing {
      ~Listing() { running.erase(key); }  // before the callers go on, since they may ask again
      decltype(_running)& running;
      const Key& key;
    };
    const Listing listing{_running, p_key};
    co_return co_await p_begin();
  }

  std::map<Key, std::weak_ptr<Running>> _running;
};

}  // namespace orlax
