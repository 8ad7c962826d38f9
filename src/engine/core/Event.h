#pragma once

#include <algorithm>
#include <exception>
#include <memory>
#include <utility>
#include <vector>

#include "engine/core/Callback.h"

namespace orlax {

namespace detail {
void LogFailedListener(const Referable* p_owner, const std::exception_ptr& p_failure);
}

/// Calls its listeners in order of subscription, over a snapshot: listeners may add and remove themselves and others
/// meanwhile. The same callback added twice is called twice, and one removal removes one. A listener that fails is
/// logged, and the others are called all the same. Listeners whose owner is gone drop out by themselves.
///
/// An event is a value: a copy keeps the listeners of that moment.
template <class... Args>
class Event {
 public:
  using Listener = Callback<Args...>;

  void Add(Listener p_listener) {
    if (!p_listener) return;
    auto& listeners = Change();
    if (listeners.size() >= listeners.mostBeforeSweep) {
      std::erase_if(listeners, [](const Listener& p_old) { return !p_old.IsAlive(); });
      listeners.mostBeforeSweep = std::max<std::size_t>(8, 2 * listeners.size());
    }
    listeners.push_back(std::move(p_listener));
  }
  /// An operation of an object, or any function with its owner.
  template <class T, class F>
  void Add(T& p_owner, F p_function) {
    Add(Listener(p_owner, std::move(p_function)));
  }

  void Remove(const Listener& p_listener) {
    if (!_listeners) return;
    const auto found = std::find(_listeners->rbegin(), _listeners->rend(), p_listener);
    if (found == _listeners->rend()) return;
    const auto place = _listeners->rend() - found - 1;
    auto& listeners = Change();
    listeners.erase(listeners.begin() + place);
  }
  template <class T, class Operation>
  void Remove(T& p_object, Operation p_operation) {
    Remove(Listener(p_object, p_operation));
  }

  void Clear() { _listeners.reset(); }

  void Raise(Args... p_args) const {
    const auto snapshot = _listeners;
    if (!snapshot) return;
    for (const Listener& listener : *snapshot) {
      try {
        listener(p_args...);
      } catch (...) {
        detail::LogFailedListener(listener.Owner(), std::current_exception());
      }
    }
  }

  bool HasListeners() const {
    return _listeners && std::any_of(_listeners->begin(), _listeners->end(),
                                     [](const Listener& p_listener) { return p_listener.IsAlive(); });
  }

 private:
  struct Listeners : std::vector<Listener> {
    std::size_t mostBeforeSweep = 8;  // those whose owner is gone leave now and then, not at each new one
  };

  Listeners& Change() {
    if (!_listeners) {
      _listeners = std::make_shared<Listeners>();
    } else if (_listeners.use_count() > 1) {  // a raise or a copy still uses it
      _listeners = std::make_shared<Listeners>(*_listeners);
    }
    return *_listeners;
  }

  std::shared_ptr<Listeners> _listeners;
};

}  // namespace orlax
