#pragma once

#include <string>

#include "engine/animation/Animator.h"

namespace orlax {

/// Tells when the first state of the animator on its object has come to a moment, whoever plays it:
///
///   door.AddComponent<AnimatorCallbackHelper>("Open").AnimatorEvent.Add(*this, &Gate::OnAnimated);
class AnimatorCallbackHelper final : public Component {
 public:
  /// What is told, and when: at the end of the state, or so many seconds after its start.
  explicit AnimatorCallbackHelper(std::string p_clipName, bool p_isEndEvent = true, float p_timeIfNotEndEvent = 0)
      : _ClipName(std::move(p_clipName)), _IsEndEvent(p_isEndEvent), _TimeIfNotEndEvent(p_timeIfNotEndEvent) {}

  Event<const std::string&> AnimatorEvent;
  void SendEvent(const std::string& p_message) { AnimatorEvent.Raise(p_message); }

  void OnWake() override {
    const Ref<Animator> animator = GetComponent<Animator>();
    Animator::State* first = animator->FirstState();
    if (!first) return;
    _IsEndEvent ? first->RaiseAtEnd(_ClipName) : first->Raise(_ClipName, _TimeIfNotEndEvent);
    animator->EventRaised.Add(*this, [this](const std::string& p_event) {
      if (p_event == _ClipName) SendEvent(p_event);
    });
  }

 private:
  std::string _ClipName;
  bool _IsEndEvent;
  float _TimeIfNotEndEvent;
};

}  // namespace orlax
