#include "app_shell/LoggedStep.h"

#include <exception>
#include <utility>

namespace orlax {

Task<> LoggedStep(std::string p_name, Task<> p_step, SequenceLogger::LogType p_type) {
  const std::string logId = SequenceLogger::StartSequence(p_name, {}, p_type);
  try {
    co_await std::move(p_step);
  } catch (const std::exception& failure) {
    SequenceLogger::FailSequence(logId, failure.what());
    throw;
  }
  SequenceLogger::CompleteSequence(logId);
}

}  // namespace orlax
