#pragma once

#include "engine/core/EnumNames.h"
#include "timeline/TimelineInfosReception.h"

namespace orlax {

enum class SetToListen { None, Set1, Set2, Set3, Set4, Set5 };
ORLAX_ENUM_NAMES(SetToListen, None, Set1, Set2, Set3, Set4, Set5)

/// Writes into the log what a reception receives of a set, to see what a service tells. Give it a reception of its own:
/// it takes the place of whoever hears from it.
class TimelineInfosReceptionDebugger final : public Component {
 public:
  SetToListen Set = SetToListen::None;
  Ref<orlax::TimelineInfosReception> TimelineInfosReception;

  void OnStart() override;
  void OnStep() override;

 private:
  SetToListen _lastSetToListen = SetToListen::None;
};

}  // namespace orlax
