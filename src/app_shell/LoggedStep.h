#pragma once

#include <string>

#include "engine/loop/Task.h"
#include "foundation/SequenceLogger.h"

namespace orlax {

/// Waits for a step of a loading, with its lines in the sequence log. A failure is passed on.
///
///   co_await LoggedStep("Splash screen : init database", InitDatabase());
Task<> LoggedStep(std::string p_name, Task<> p_step,
                  SequenceLogger::LogType p_type = SequenceLogger::LogType::Mandatory);

}  // namespace orlax
