#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/Animated.h"
#include "engine/animation/Curve.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace orlax {

namespace detail {
struct AnimatorTrack;
}

/// One named motion of an animator: tracks that move properties along curves, and events at their times.
///
///   animator.AddState("Show", 0.5f)
///       .Move(*_group, Animated::Alpha, Curve::Line())
///       .Move(*_card, Animated::LocalPosition, below, place, Curve::EaseInOut())
///       .Raise("CardShown", 0.3f);
class AnimatorState {
 public:
  AnimatorState(std::string p_name, float p_seconds);
  AnimatorState(const AnimatorState&) = delete;
  AnimatorState& operator=(const AnimatorState&) = delete;
  ~AnimatorState();

  const std::string& Name() const { return _name; }
  float Length() const { return _length; }

  /// Writes the curve's value at the state's time, in seconds, to a property.
  template <class T, class Get, class Set>
  AnimatorState& Move(T& p_object, const Property<Get, Set>& p_property, Curve p_curve);
  /// Moves a property from one value (curve at 0) to another (curve at 1).
  template <class T, class Get, class Set>
  AnimatorState& Move(T& p_object, const Property<Get, Set>& p_property,
                      std::type_identity_t<PropertyValue<T, Get>> p_from,
                      std::type_identity_t<PropertyValue<T, Get>> p_to, Curve p_curve);
  /// Raises an event of the animator, this long after the start.
  AnimatorState& Raise(std::string p_event, float p_seconds);
  /// Starts over at each end, and so never reports one.
  AnimatorState& Loop();

 private:
  friend class Animator;
  struct TimedEvent {
    std::string name;
    float seconds;
  };

  void Add(std::unique_ptr<detail::AnimatorTrack> p_track);

  std::string _name;
  float _length;
  bool _loops = false;
  std::vector<std::unique_ptr<detail::AnimatorTrack>> _tracks;
  std::vector<TimedEvent> _events;  // by time
};

/// Plays named states, one at a time. Every play reports its end once, also when nothing was drawn for its state; one
/// that another play replaces, or that ends with its object, reports none.
class Animator final : public Component {
 public:
  Event<const std::string&> StateEnded;
  Event<const std::string&> EventRaised;

  /// The first state is the default: it plays each time the animator is enabled.
  AnimatorState& AddState(std::string p_name, float p_seconds);
  /// Instead of the first one; none by an empty name.
  void SetDefaultState(std::string p_name) { _default = std::move(p_name); }
  const AnimatorState* FindState(std::string_view p_name) const;

  /// Plays a state, unless it is playing already. An inactive animator plays nothing.
  void Play(const std::string& p_state);
  /// Plays a state from a share of its length: 0 is its start, 1 its end pose.
  void PlayFrom(const std::string& p_state, float p_share);
  /// Shows the last pose of a state at once, without events.
  void ShowEndOf(const std::string& p_state);
  /// Puts all that was ever moved back to the values from before.
  void ResetValues();

  /// The state that plays or played last; empty before the first.
  const std::string& CurrentState() const { return _current; }
  bool IsPlaying() const { return _playing; }
  void SetSpeed(float p_speed) { _speed = p_speed; }
  float Speed() const { return _speed; }
  /// Goes on where it stopped when it is enabled again, instead of starting over with the default state.
  void SetKeepsStateWhileDisabled(bool p_keeps) { _keepsState = p_keeps; }

  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  std::vector<std::unique_ptr<AnimatorState>> _states;
  std::string _default;
  std::string _current;
  float _time = 0;
  float _speed = 1;
  bool _playing = false;
  bool _keepsState = false;
};

}  // namespace orlax
