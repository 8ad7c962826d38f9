#pragma once

#include <memory>
#include <utility>

#include "engine/animation/TweenState.h"

// Changes that run by themselves, also on inactive objects:
//
//   Tween::To(*_group, Animated::Alpha, 1, 0.3f).With(Ease::OutCubic);
//   Tween::To(*_dot, Animated::Alpha, 0.3f, 0.4f).After(0.6f).BackAndForth().OwnedBy(*this);
//   Tween::To(*_logo, Animated::LocalScale, Vector3::One(), 0.5f).From(Vector3::One() * 0.7f);
//   _fill = Tween::To(*_bar, Animated::FillAmount, 1, 3).OnDone(*this, &ReplayPanel::PlayNextPoint);
//   Tween::Run(*_ring, 0, 1, 0.9f, &LogoRing::SetProgress);
//
//   _pulse.Finish();
//   _pulse = Sequence()
//                .Append(Tween::To(*_box, Animated::LocalScale, large, 0.15f))
//                .Join(Tween::To(*_flash, Animated::Alpha, 0.6f, 0.15f))
//                .Append(Tween::To(*_box, Animated::LocalScale, normal, 0.15f).With(Ease::InQuad));
//   co_await _pulse;
//
// Time counts from the moment of making. The value to start from is read when the change begins, after its delay.
// A tween whose object or owner is gone ends without a call.

namespace orlax {

template <class V>
class TweenOf;

/// Handle on a running change. Copies speak of the same one; it goes on when the last is dropped. Once it has ended,
/// all operations do nothing.
class Tween {
 public:
  /// No tween: counts as ended.
  Tween() = default;

  /// Takes a property of an object from its present value to another one.
  template <class T, class Get, class Set>
  static auto To(T& p_object, const Property<Get, Set>& p_property, std::type_identity_t<PropertyValue<T, Get>> p_end,
                 float p_seconds) {
    using V = PropertyValue<T, Get>;
    using State = detail::PropertyTween<V, T, Get, Set>;
    return TweenOf<V>(std::make_shared<State>(p_object, p_property, std::move(p_end), p_seconds));
  }

  /// Hands all values from one to another to an operation of an object, or to any function that this object owns.
  template <class T, class V, class F>
  static auto Run(T& p_object, V p_start, V p_end, float p_seconds, F p_function) {
    using Value = std::conditional_t<std::is_arithmetic_v<V>, float, V>;
    using State = detail::FunctionTween<Value, T, F>;
    return TweenOf<Value>(std::make_shared<State>(p_object, static_cast<Value>(p_start), static_cast<Value>(p_end),
                                                  p_seconds, std::move(p_function)));
  }

  /// Kills all tweens that change an object or that it owns, also the parts of sequences.
  static void KillAllOf(const Referable& p_object);

  // --- Settings, made together with the tween

  Tween& With(Ease p_ease);
  /// The curve runs from time 0 to 1; its values are shares of the way.
  Tween& With(Curve p_curve);
  /// Waits first.
  Tween& After(float p_seconds);
  /// Starts over at each end.
  Tween& Loop(int p_times = Endless);
  /// Turns round at each end; each way counts once.
  Tween& BackAndForth(int p_times = Endless);
  /// Goes by real time, whatever the time scale.
  Tween& InRealTime();
  /// Ends together with this object too.
  Tween& OwnedBy(const Referable& p_owner);
  /// Called when the change is complete, not when it was killed.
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

  /// Stops where it stands.
  void Kill() const;
  /// Jumps to the end and reports it.
  void Finish() const;
  void Pause() const;
  void Play() const;

  /// Neither ended nor paused.
  bool IsPlaying() const { return _state && !_state->ended && !_state->paused; }
  bool IsEnded() const { return !_state || _state->ended; }

  /// `co_await tween` waits for the end, complete or killed.
  detail::TweenAwaiter Await(detail::TaskState& p_task) const { return detail::TweenAwaiter(p_task, _state); }

 protected:
  /// Starts it.
  explicit Tween(std::shared_ptr<detail::TweenState> p_state);

  std::shared_ptr<detail::TweenState> _state;

 private:
  friend class Sequence;
  friend class Animator;
};

/// A tween that knows the kind of its value.
template <class V>
class TweenOf final : public Tween {
 public:
  explicit TweenOf(std::shared_ptr<detail::ValueTween<V>> p_state) : Tween(std::move(p_state)) {}

  /// Starts from another value than the present one. It is written within this call, so that nothing jumps later.
  /// Stands before all other settings.
  TweenOf& From(const std::type_identity_t<V>& p_start) {
    static_cast<detail::ValueTween<V>&>(*_state).StartFrom(p_start);
    return *this;
  }
};

/// Several tweens as one. All parts are added when it is made; a part can't be endless.
class Sequence final : public Tween {
 public:
  Sequence();

  /// After all that was added so far.
  Sequence& Append(const Tween& p_tween);
  /// Together with the tween added last.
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

 private:
  detail::SequenceState& Parts() const { return static_cast<detail::SequenceState&>(*_state); }
  Sequence& Add(double p_start, const Tween& p_tween);
};

}  // namespace orlax
