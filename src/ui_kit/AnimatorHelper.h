#pragma once

#include <map>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/core/Callback.h"

namespace orlax {

/// Plays the states of the animator on the same object, and tells when they are done.
class AnimatorHelper final : public Component {
 public:
  /// The callback is called once, at the end of that state, unless another play comes first. With `p_repeat` a state
  /// that is playing starts over. On an inactive object nothing happens, and the callback is dropped. Whoever needs
  /// what ends out of sight to have ended when it comes back asks for it with `p_endsUnseen`: the next activation then
  /// shows the state's end pose, also when the state was cut off on its way.
  void Play(const std::string& p_state, bool p_endsUnseen = false, Callback<> p_callback = {}, bool p_repeat = false);
  /// Shows a state's end pose: now, or in the first picture after the object is active again, unless something is
  /// played before that.
  void SetToNewAnimState(const std::string& p_state);
  /// Called at every end of a state, whoever played it.
  void CallbackDefaultState(std::string p_state, Callback<> p_callback);
  /// Called when a state raises that event.
  void AddAnimEvent(const std::string& p_event, Callback<> p_callback) { _animEvents[p_event] = std::move(p_callback); }

  // --- What the animator's states go by. A trigger plays the state of its name.

  float GetFloat(std::string_view p_name) const { return GetAnimator()->Parameter(p_name); }
  void SetFloat(const std::string& p_name, float p_value) const { GetAnimator()->SetParameter(p_name, p_value); }
  bool GetBool(std::string_view p_name) const { return GetFloat(p_name) != 0; }
  void SetBool(const std::string& p_name, bool p_value) const { SetFloat(p_name, p_value ? 1.0f : 0.0f); }
  void SetTrigger(const std::string& p_name) { Play(p_name); }

  void SetSpeed(float p_speed) const { GetAnimator()->SetSpeed(p_speed); }
  void SetAnimatorBehaviourOnDisable(bool p_keepState);
  Ref<Animator> GetAnimator() const;

  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnAnimDone(const std::string& p_state);
  void OnAnimEventThrow(const std::string& p_event);
  void ShowPendingEndPose();

  std::string _animToPlayOnEnable;
  std::string _animRelatedToCallback;
  std::string _animDefaultRelatedToCallback;
  Callback<> _callbackDefaultAnimDone;
  Callback<> _callbackAnimDone;
  bool _keepStateOnDisable = false;
  bool _endsUnseen = false;  // what plays
  std::map<std::string, Callback<>> _animEvents;
};

}  // namespace orlax
