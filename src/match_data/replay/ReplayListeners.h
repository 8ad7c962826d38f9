#pragma once

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Log.h"

namespace orlax {

/// Callbacks by their ids, in order of registration.
template <class CallbackType>
class ReplayListeners {
 public:
  /// An id that is taken keeps its callback, with a warning.
  bool Add(const std::string& p_callbackId, CallbackType p_callback, const std::string& p_filterId = {}) {
    if (Find(p_callbackId) != _callbacks.end()) {
      Log::Warning(
          "Warning in Orlax Database Api : you're trying to listen with a callback id already used (the api will not "
          "register you twice, and send the most up to date data) " +
          p_callbackId + p_filterId);
      return false;
    }
    _callbacks.emplace_back(p_callbackId, std::move(p_callback));
    return true;
  }
  void Remove(const std::string& p_callbackId, const std::string& p_filterId = {}) {
    const auto found = Find(p_callbackId);
    if (found == _callbacks.end()) {
      WarnUnset(p_callbackId + p_filterId);
    } else {
      _callbacks.erase(found);
    }
  }
  static void WarnUnset(const std::string& p_id) {
    Log::Warning("Warning in Orlax Database Api : you're trying to stop listening with an unset callback " + p_id);
  }

  bool IsEmpty() const { return _callbacks.empty(); }

  /// A failing callback harms no other.
  template <class Data>
  void Call(const Data& p_data) const {
    const auto snapshot = _callbacks;
    for (const auto& [id, callback] : snapshot) {
      try {
        callback(p_data);
      } catch (...) {
        Log::Exception("The listener " + id + " failed", std::current_exception());
      }
    }
  }

 private:
  auto Find(const std::string& p_callbackId) {
    return std::ranges::find(_callbacks, p_callbackId, &std::pair<std::string, CallbackType>::first);
  }

  std::vector<std::pair<std::string, CallbackType>> _callbacks;
};

}  // namespace orlax
