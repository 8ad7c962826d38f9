/*
 * Passes plays on to the animator of the same object and compares the ends it reports with the
 * state that was asked for, to run the callback. For an inactive object it remembers one state in
 * _animToPlayOnEnable; OnEnable then schedules ShowPendingEndPose for the late step, which shows
 * how that state ends. A play or a new end pose on an active object clears what was remembered, so
 * the newest request wins.
 */
#include "ui_kit/AnimatorHelper.h"

#include <utility>

#include "engine/loop/FrameLoop.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

Ref<Animator> AnimatorHelper::GetAnimator() const {
  return GetComponent<Animator>();
}

void AnimatorHelper::OnWake() {
  const Ref<Animator> animator = GetAnimator();
  if (!animator) return;
  animator->SetKeepsStateWhileDisabled(_keepStateOnDisable);
  animator->StateEnded.Add(*this, &AnimatorHelper::OnAnimDone);
  animator->EventRaised.Add(*this, &AnimatorHelper::OnAnimEventThrow);
}

void AnimatorHelper::OnEnable() {
  // A callback still waiting from before the object was disabled is dropped here without being
  // called.
  _callbackAnimDone = {};
  _animRelatedToCallback.clear();
  if (_animToPlayOnEnable.empty()) return;
  FrameLoop::Current().During(FramePhase::LateStep).Add(*this, &AnimatorHelper::ShowPendingEndPose);
}

void AnimatorHelper::OnDisable() {
  // A name left in _animRelatedToCallback means that its end was never reported, so the state was
  // cut off. With _keepStateOnDisable the animator keeps its state itself, and nothing has to be
  // remembered.
  if (_endsUnseen && !_keepStateOnDisable && !_animRelatedToCallback.empty()) {
    _animToPlayOnEnable = _animRelatedToCallback;
  }
}

/// Before this frame's picture, which would show once more what ended long ago.
void AnimatorHelper::ShowPendingEndPose() {
  // Removed at once, since OnEnable adds it again at each activation that has a state pending.
  FrameLoop::Current().During(FramePhase::LateStep).Remove(*this, &AnimatorHelper::ShowPendingEndPose);
  if (!Object().IsActive()) return;  // then at the next activation
  // Taken out, so that the pose isn't shown again at a later activation. It is empty when
  // something was played since OnEnable.
  const std::string state = std::exchange(_animToPlayOnEnable, {});
  if (!state.empty()) GetAnimator()->ShowEndOf(state);
}

void AnimatorHelper::Play(const std::string& p_state, bool p_endsUnseen, Callback<> p_callback, bool p_repeat) {
  if (!Object().IsActive()) {
    if (p_endsUnseen) SetToNewAnimState(p_state);
    return;
  }
  _endsUnseen = p_endsUnseen;
  _animToPlayOnEnable.clear();
  _animRelatedToCallback = p_state;
  _callbackAnimDone = std::move(p_callback);
  if (p_repeat) {
    GetAnimator()->PlayFrom(p_state, 0);
  } else {
    GetAnimator()->Play(p_state);
  }
}

void AnimatorHelper::SetToNewAnimState(const std::string& p_state) {
  _animRelatedToCallback.clear();
  _callbackAnimDone = {};
  if (Object().IsActive()) {
    _animToPlayOnEnable.clear();
    GetAnimator()->ShowEndOf(p_state);
  } else {
    _animToPlayOnEnable = p_state;
  }
}

void AnimatorHelper::CallbackDefaultState(std::string p_state, Callback<> p_callback) {
  _animDefaultRelatedToCallback = std::move(p_state);
  _callbackDefaultAnimDone = std::move(p_callback);
}

void AnimatorHelper::SetAnimatorBehaviourOnDisable(bool p_keepState) {
  _keepStateOnDisable = p_keepState;
  if (const Ref<Animator> animator = GetAnimator()) animator->SetKeepsStateWhileDisabled(p_keepState);
}

void AnimatorHelper::OnAnimDone(const std::string& p_state) {
  // Taken first: a callback may play the next state.
  const Callback<> callback = std::exchange(_callbackAnimDone, {});
  const std::string expected = std::exchange(_animRelatedToCallback, {});
  if (p_state == expected) callback();
  if (p_state == _animDefaultRelatedToCallback) _callbackDefaultAnimDone();
}

void AnimatorHelper::OnAnimEventThrow(const std::string& p_event) {
  // Events without an entry are passed over. Adding an event name twice keeps the later callback.
  const auto found = _animEvents.find(p_event);
  if (found != _animEvents.end()) found->second();
}

}  // namespace orlax
