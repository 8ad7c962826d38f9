#pragma once

#include <string>

#include "engine/loop/Task.h"
#include "foundation/SequenceLogger.h"

namespace orlax {

/// Waits for a step of a loading, with its lines in the sequence log. What the step gives back stands in the last one.
/// A failure is passed on.
///
///   co_await LoggedStep("Splash screen : init database", InitDatabase());
Task<> LoggedStep(std::string p_name, Task<std::string> p_step,
                  SequenceLogger::LogType p_type = SequenceLogger::LogType::Mandatory);
/// For one that has nothing to say.
Task<> LoggedStep(std::string p_name, Task<> p_step,
                  SequenceLogger::LogType p_type = SequenceLogger::LogType::Mandatory);

}  // namespace orlax
