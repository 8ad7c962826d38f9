#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Log.h"

namespace orlax {

/// Callbacks by their ids, in order of registration. One that has been removed isn't called any more, not even by a
/// call under way.
template <class CallbackType>
class ReplayListeners {
 public:
  ReplayListeners() = default;
  ReplayListeners(const ReplayListeners&) = delete;
  ReplayListeners& operator=(const ReplayListeners&) = delete;
  ~ReplayListeners() { Clear(); }

  /// An id that is taken keeps its callback, with a warning.
  bool Add(const std::string& p_callbackId, CallbackType p_callback, const std::string& p_filterId = {}) {
    if (Find(p_callbackId) != _listeners.end()) {
      Log::Warning(
          "Warning in Orlax Database Api : you're trying to listen with a callback id already used (the api will not "
          "register you twice, and send the most up to date data) " +
          p_callbackId + p_filterId);
      return false;
    }
    _listeners.push_back(std::make_shared<Listener>(Listener{p_callbackId, std::move(p_callback)}));
    return true;
  }
  void Remove(const std::string& p_callbackId, const std::string& p_filterId = {}) {
    const auto found = Find(p_callbackId);
    if (found == _listeners.end()) {
      WarnUnset(p_callbackId + p_filterId);
    } else {
      (*found)->isListening = false;
      _listeners.erase(found);
    }
  }
  void Clear() {
    for (const auto& listener : _listeners) listener->isListening = false;
    _listeners.clear();
  }
  static void WarnUnset(const std::string& p_id) {
    Log::Warning("Warning in Orlax Database Api : you're trying to stop listening with an unset callback " + p_id);
  }

  bool IsEmpty() const { return _listeners.empty(); }

  /// A failing callback harms no other. The callbacks may end these listeners as a whole.
  template <class Data>
  void Call(const Data& p_data) const {
    const auto snapshot = _listeners;
    for (const auto& listener : snapshot) listener->Call(p_data);
  }
  /// Does nothing when the id is unknown.
  template <class Data>
  void CallOne(const std::string& p_callbackId, const Data& p_data) const {
    const auto found = Find(p_callbackId);
    if (found == _listeners.end()) return;
    const auto listener = *found;
    listener->Call(p_data);
  }

 private:
  struct Listener {
    std::string id;
    CallbackType callback;
    bool isListening = true;

    template <class Data>
    void Call(const Data& p_data) const {
      if (!isListening) return;
      try {
        callback(p_data);
      } catch (...) {
        Log::Exception("The listener " + id + " failed", std::current_exception());
      }
    }
  };

  auto Find(const std::string& p_callbackId) const {
    return std::ranges::find(_listeners, p_callbackId, [](const auto& p_listener) { return p_listener->id; });
  }

  std::vector<std::shared_ptr<Listener>> _listeners;
};

}  // namespace orlax
