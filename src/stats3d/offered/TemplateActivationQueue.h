#pragma once

#include <deque>
#include <utility>

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"

namespace orlax {

/// Spreads work over the next frames, such as making many objects: a few calls at the end of each, in order.
class TemplateActivationQueue final : public Component {
 public:
  int MaxActionsPerFrame = 3;

  void EnqueueAction(Callback<> p_action) { _actions.push_back(std::move(p_action)); }
  /// Gives up what is still to be done.
  void Clear() { _actions.clear(); }

  void OnLateStep() override {
    for (int i = 0; i < MaxActionsPerFrame && !_actions.empty(); ++i) {
      const Callback<> action = std::move(_actions.front());
      _actions.pop_front();  // first: the action may clear the queue
      action();
    }
  }

 private:
  std::deque<Callback<>> _actions;
};

}  // namespace orlax
