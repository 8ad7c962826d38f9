/*
 * Logs each set its reception hands over as JSON, and asks for another set when the chosen value
 * changes.
 */
#include "timeline/offered/TimelineInfosReceptionDebugger.h"

#include <utility>

#include "engine/core/Log.h"
#include "engine/documents/Json.h"

namespace orlax {

void TimelineInfosReceptionDebugger::OnStart() {
  TimelineInfosReception->Init({*this, [](const match::Set& p_set) { Log::Info(WriteJson(WriteValue(p_set))); }});
}

void TimelineInfosReceptionDebugger::OnStep() {
  // None returns before the last choice is overwritten, so going from Set2 to None and back to
  // Set2 asks nothing new.
  if (Set == SetToListen::None || std::exchange(_lastSetToListen, Set) == Set) return;
  TimelineInfosReception->ListenToSet(std::to_string(static_cast<int>(Set)));
}

}  // namespace orlax
