#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace orlax {

/// Plays named states, one at a time. A state is a recipe for a tween or a sequence, run again for each play:
///
///   animator.AddState("Show", [card] {
///             return Sequence()
///                 .Append(Tween::To(*card, Animated::Alpha, 1, 0.3f).From(0))
///                 .Join(Tween::To(*card, Animated::LocalScale, Vector3::One(), 0.5f).With(Ease::OutBack));
///           })
///       .Raise("CardShown", 0.3f);
///
/// Every play reports its end once, also when there is nothing to draw for its name. One that another play replaces, or
/// that is disabled on its way, reports none; neither does an endless one.
class Animator final : public Component {
 public:
  class State {
   public:
    /// Raises an event of the animator, this long after the start of the state.
    State& Raise(std::string p_event, float p_seconds);
    /// The same at its end.
    State& RaiseAtEnd(std::string p_event);

   private:
    friend class Animator;
    struct Notice {
      std::string event;
      float seconds;
    };
    std::string _name;
    std::function<Tween()> _recipe;
    std::vector<Notice> _notices;
  };

  Event<const std::string&> StateEnded;
  Event<const std::string&> EventRaised;

  /// A state without a recipe draws nothing and ends at once.
  State& AddState(std::string p_name, std::function<Tween()> p_recipe = {});
  /// Null when there is none of that name.
  State* FindState(std::string_view p_name) const;
  /// The one that was added first; null without any.
  State* FirstState() const { return _states.empty() ? nullptr : _states.front().get(); }
  /// Plays each time the animator is enabled. None at the start.
  void SetDefaultState(std::string p_name) { _default = std::move(p_name); }

  /// Plays a state, unless it is just playing. An inactive animator plays nothing.
  void Play(const std::string& p_state);
  /// Plays a state from a share of its length on, whatever is playing: 0 is its start, 1 its end.
  void PlayFrom(const std::string& p_state, float p_share);
  /// Takes on the last pose of a state at once, without a report; also while inactive.
  void ShowEndOf(const std::string& p_state);
  /// Stops, and gives everything the values that it had before the first play.
  void ResetValues();

  /// The state that plays or played last; empty before the first.
  const std::string& CurrentState() const { return _current; }
  bool IsPlaying() const { return _tween != nullptr; }

  /// A number by its name, for recipes to read when their state is played; 0 until somebody sets it.
  float Parameter(std::string_view p_name) const;
  void SetParameter(const std::string& p_name, float p_value) { _parameters[p_name] = p_value; }

  float Speed() const { return _speed; }
  void SetSpeed(float p_speed) { _speed = p_speed; }
  /// When it is enabled again, it goes on where it was. Otherwise it starts afresh, with all values reset.
  void SetKeepsStateWhileDisabled(bool p_keeps) { _keepsState = p_keeps; }

  void OnEnable() override;
  void OnDisable() override;

 private:
  using TweenPointer = std::shared_ptr<detail::TweenState>;

  void Start(const std::string& p_state, float p_share);
  TweenPointer MakeTween(const std::string& p_state);
  void Begin(const std::string& p_state);
  void Stop();
  void Advance();

  std::vector<std::unique_ptr<State>> _states;
  std::map<std::string, float, std::less<>> _parameters;
  std::string _default;
  std::string _current;
  TweenPointer _tween;                  // while it plays
  std::vector<State::Notice> _notices;  // of this play, still to come
  /// The first play of each state since the last reset. They know what was there before.
  std::vector<std::pair<std::string, TweenPointer>> _firstPlays;
  double _time = 0;
  std::int64_t _startFrame = 0;
  int _play = 0;  // number of plays so far
  float _speed = 1;
  bool _keepsState = false;
  bool _startsWithDefault = false;
  bool _posedWhileInactive = false;
};

}  // namespace orlax
