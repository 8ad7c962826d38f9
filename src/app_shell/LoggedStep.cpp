/*
 * Wraps an awaited step in a sequence of the log, which is opened before the wait and then
 * completed with the step's text, or marked as failed before the exception goes on to the caller.
 * A step without a result is first turned into one that gives an empty text, so both kinds share
 * one path.
 */
#include "app_shell/LoggedStep.h"

#include <exception>
#include <utility>

namespace orlax {

namespace {
Task<std::string> Silent(Task<> p_step) {
  co_await std::move(p_step);
  co_return std::string();
}
}  // namespace

Task<> LoggedStep(std::string p_name, Task<std::string> p_step, SequenceLogger::LogType p_type) {
  const std::string logId = SequenceLogger::StartSequence(p_name, {}, p_type);
  std::string said;
  try {
    said = co_await std::move(p_step);
  } catch (const std::exception& failure) {
    SequenceLogger::FailSequence(logId, failure.what());
    throw;
  }
  SequenceLogger::CompleteSequence(logId, said);
}

Task<> LoggedStep(std::string p_name, Task<> p_step, SequenceLogger::LogType p_type) {
  return LoggedStep(std::move(p_name), Silent(std::move(p_step)), p_type);
}

}  // namespace orlax
