#pragma once

#include <string>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/scene/Scenes.h"

namespace orlax {

/// Base of the scene components of which one may live at a time. `T` is the concrete class:
///
///   class ModeManager : public QuillmarSingleton<ModeManager> { ... };
///
/// A class with a wake or destroy step of its own calls the one here first, and stops when it `IsSurplus`.
template <class T>
class QuillmarSingleton : public Component {
 public:
  /// The registered instance, or none. While nobody has registered, the loaded scenes are searched once.
  static Ref<T> Instance() {
    State& state = *s_state;
    if (!state.instance && state.maySearch) {
      state.maySearch = false;
      const auto found = Scenes::Current().FindAll<T>();
      if (found.size() == 1) state.instance = found.front();
      if (found.size() > 1) {
        Log::Error("Expected exactly 1 " + ClassNameOf(typeid(T)) + " but found " + std::to_string(found.size()) + ".");
      }
    }
    return state.instance;
  }
  /// Whether an instance is registered. Never searches.
  static bool IsInitialized() { return s_state->instance != nullptr; }

  void OnWake() override {
    State& state = *s_state;
    const Ref<T> self(static_cast<T&>(*this));
    if (state.instance && state.instance != self) {
      _surplus = true;
      Destroy();
      Log::Error("Trying to instantiate a second instance of singleton class " + ClassNameOf(*this) +
                 ". Additional Instance was destroyed");
      return;
    }
    state.instance = self;
    state.maySearch = false;
  }

  void OnDestroy() override {
    State& state = *s_state;
    if (state.instance != Ref<T>(static_cast<T&>(*this))) return;
    state.instance = nullptr;
    state.maySearch = true;
  }

 protected:
  /// Another instance was there before; this one ends with the frame.
  bool IsSurplus() const { return _surplus; }

 private:
  struct State {
    Ref<T> instance;
    bool maySearch = true;
  };
  static inline ProcessWide<State> s_state;

  bool _surplus = false;
};

}  // namespace orlax
