#pragma once

#include <functional>

#include "engine/core/Event.h"
#include "engine/loop/Task.h"
#include "engine/scene/Component.h"

namespace orlax {

/// Notices that the device has lost its network: after 6 seconds without one, and again when it is back.
class PopupErrorController final : public Component {
 public:
  /// Whether a message should say so.
  Event<bool> TogglePopupEvent;

  /// What tells whether there is a network. At first the device, or always yes for services on this machine.
  std::function<bool()> IsReachable;

  void Init();

 private:
  Routine CheckInternetConnection();
};

}  // namespace orlax
