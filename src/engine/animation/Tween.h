#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "engine/animation/Animated.h"
#include "engine/animation/Curve.h"
#include "engine/animation/Ease.h"
#include "engine/core/Event.h"
#include "engine/loop/Task.h"

// Changes that run by themselves, also on inactive objects:
//
//   Tween::To(*_group, Animated::Alpha, 1, 0.3f).With(Ease::OutCubic);
//   Tween::To(*_dot, Animated::Alpha, 0.3f, 0.4f).After(0.6f).BackAndForth().OwnedBy(*this);
//   Tween::To(*_logo, Animated::LocalScale, Vector3::One(), 0.5f).From(Vector3::One() * 0.7f);
//   _fill = Tween::To(*_bar, Animated::FillAmount, 1, 3).OnDone(*this, &ReplayPanel::PlayNextPoint);
//   Tween::Run(*this, 0, 1, 0.5f, [this](float) { ScrollToPlayedPoint(); });
//
//   _pulse.Finish();
//   _pulse = Sequence()
//                .Append(Tween::To(p_box, Animated::LocalScale, large, 0.15f))
//                .Join(Tween::To(p_flash, Animated::Alpha, 0.6f, 0.15f))
//                .Append(Tween::To(p_box, Animated::LocalScale, normal, 0.15f).With(Ease::InQuad));
//   co_await _pulse;
//
// - Time counts from the moment of making. The start value is read when the change begins, after its delay.
// - A tween ends when its object does, and then calls nobody.

namespace orlax {

namespace detail {
class TweenState;
class TweenAwaiter;
using TweenHandle = std::shared_ptr<TweenState>;
}  // namespace detail

template <class V>
class TweenOf;

/// Handle on a running change. Copies speak of the same one; it goes on when the last is dropped. All operations do
/// nothing once it has ended.
class Tween {
 public:
  /// No tween: counts as ended.
  Tween() = default;

  /// Takes a property of an object from its present value to another one.
  template <class T, class Get, class Set>
  static auto To(T& p_object, const Property<Get, Set>& p_property, std::type_identity_t<PropertyValue<T, Get>> p_end,
                 float p_seconds) -> TweenOf<PropertyValue<T, Get>>;

  /// Hands an object all values from one to another. `p_set` is an operation of the object, or any function.
  template <class T, class V, class F>
  static TweenOf<V> Run(T& p_object, V p_start, std::type_identity_t<V> p_end, float p_seconds, F p_set);

  /// Lets a property tremble about its present value, less and less, that many times.
  template <class T, class Get, class Set>
  static Tween Shake(T& p_object, const Property<Get, Set>& p_property,
                     std::type_identity_t<PropertyValue<T, Get>> p_strength, float p_seconds, int p_times = 10);

  /// Kills all tweens of an object: those that change it and those that it owns, also within sequences.
  static void KillAllOf(const Referable& p_object);

  // --- Settings, before the first step

  Tween& With(Ease p_ease);
  Tween& With(Curve p_curve);
  /// Waits first.
  Tween& After(float p_seconds);
  /// Starts over at each end.
  Tween& Loop(int p_times = Endless);
  /// Goes there, back, there: each way counts once.
  Tween& BackAndForth(int p_times = Endless);
  /// Goes by real time, whatever the time scale.
  Tween& InRealTime();
  /// Ends without a call when this object does, too.
  Tween& OwnedBy(const Referable& p_owner);
  /// Called when the change is complete; not when it was killed.
  Tween& OnDone(Callback<> p_callback);
  template <class T, class F>
  Tween& OnDone(T& p_owner, F p_function) {
    return OnDone(Callback<>(p_owner, std::move(p_function)));
  }
  /// Called at the end, complete or killed.
  Tween& OnEnded(Callback<> p_callback);
  template <class T, class F>
  Tween& OnEnded(T& p_owner, F p_function) {
    return OnEnded(Callback<>(p_owner, std::move(p_function)));
  }

  static constexpr int Endless = -1;

  // --- Control

  /// Stops where it stands; `OnDone` isn't called.
  void Kill() const;
  /// Jumps to the end and calls `OnDone`.
  void Finish() const;
  void Pause() const;
  void Play() const;

  /// Neither ended nor paused.
  bool IsPlaying() const;
  bool IsEnded() const;

  /// `co_await tween` waits for the end, complete or killed.
  detail::TweenAwaiter Await(detail::TaskState& p_state) const;

 protected:
  explicit Tween(detail::TweenHandle p_state);

  detail::TweenHandle _state;

  friend class Sequence;
};

/// A tween that knows the kind of its value.
template <class V>
class TweenOf final : public Tween {
 public:
  /// Starts from another value than the present one. It is set within the call, so that nothing jumps later.
  TweenOf& From(V p_start);

 private:
  friend class Tween;
  explicit TweenOf(detail::TweenHandle p_state) : Tween(std::move(p_state)) {}
};

/// Several tweens as one. All parts are added before its first step.
class Sequence final : public Tween {
 public:
  Sequence();

  /// After all that was added so far.
  Sequence& Append(const Tween& p_tween);
  /// Together with the one added last.
  Sequence& Join(const Tween& p_tween);
  /// At a time from the start.
  Sequence& Insert(float p_seconds, const Tween& p_tween);
  /// A pause after all that was added so far.
  Sequence& Wait(float p_seconds);
  /// A call after all that was added so far.
  Sequence& Call(Callback<> p_callback);
  template <class T, class F>
  Sequence& Call(T& p_owner, F p_function) {
    return Call(Callback<>(p_owner, std::move(p_function)));
  }
};

}  // namespace orlax

#include "engine/animation/TweenState.h"
