#pragma once

#include <concepts>
#include <utility>

#include "engine/core/Event.h"
#include "engine/loop/Waits.h"
#include "engine/scene/Component.h"

namespace orlax {

/// What a gesture tells. Listeners read it during the call; it changes as the gesture goes on.
struct GestureData {};

/// Finds one kind of gesture in what fingers and mouse do. `TouchInputManager` switches it on and off.
class GestureDetector : public Component {
 public:
  virtual void Enable() = 0;
  /// Ends a gesture that is under way.
  virtual void Disable() = 0;
};

/// A detector with its events: `Begin` once, `Performed` in every later frame, `End` once.
///
/// Trap: `Begin` comes at the end of the frame, the others at once. A gesture that begins and ends within one frame
/// tells its end first.
template <std::derived_from<GestureData> TData>
class GestureDetectorOf : public GestureDetector {
 public:
  using Data = TData;
  using Listener = Callback<const TData&>;

  Event<const TData&> GestureBegin;
  Event<const TData&> GesturePerformed;
  Event<const TData&> GestureEnd;

  /// Each of them may be none.
  void Register(Listener p_begin, Listener p_performed, Listener p_end) {
    GestureBegin.Add(std::move(p_begin));
    GesturePerformed.Add(std::move(p_performed));
    GestureEnd.Add(std::move(p_end));
  }
  void Unregister(const Listener& p_begin, const Listener& p_performed, const Listener& p_end) {
    GestureBegin.Remove(p_begin);
    GesturePerformed.Remove(p_performed);
    GestureEnd.Remove(p_end);
  }

 protected:
  void OnGestureBegin() { RaiseBegin(); }
  void OnGesturePerformed() { GesturePerformed.Raise(_data); }
  void OnGestureEnd() { GestureEnd.Raise(_data); }

  TData _data;

 private:
  Task<> RaiseBegin() {
    co_await EndOfFrame();
    GestureBegin.Raise(_data);
  }
};

}  // namespace orlax
