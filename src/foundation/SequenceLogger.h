#pragma once

#include <string>

#include "engine/core/Callback.h"
#include "engine/core/EnumNames.h"

namespace orlax {

/// A log of what the start and the loadings are doing, in named sequences:
///
///   _loginId = SequenceLogger::StartSequence("Match loading : lineups", {}, SequenceLogger::LogType::Facultative);
///   SequenceLogger::CompleteSequence(_loginId, "two players");
///
/// Each change gives one line of rich text in the colour of its phase. The lines go to the debug menu, and to the
/// application's log when somebody has switched that on; the switch outlives the application.
namespace SequenceLogger {

enum class LogType { Mandatory, Facultative };
ORLAX_ENUM_NAMES(LogType, Mandatory, Facultative)

/// Gives back the id to close it with: `p_overrideId`, or a new one when that is empty. An open sequence of the same id
/// is forgotten.
std::string StartSequence(const std::string& p_name, const std::string& p_extraMessage = {},
                          LogType p_type = LogType::Mandatory, const std::string& p_overrideId = {});
/// Closing one that isn't open gives a warning.
void CompleteSequence(const std::string& p_id, const std::string& p_extraMessage = {});
void FailSequence(const std::string& p_id, const std::string& p_extraMessage = {});
/// A line that stands alone. Each information id is shown once.
void LogInformation(const std::string& p_text, const std::string& p_informationId);

/// Begins a new log, and tells whether its lines go to the application's log.
void Init(const Callback<bool>& p_callback);
/// Switches the lines in the application's log on or off, for later runs too.
void OnActivateLogsChanged(bool p_activated);
/// Writes the lines to the application's log whatever that switch says, in this run.
bool& ForceLogsInConsole();

using NewLogListener = Callback<const std::string&>;
using UpdatedLogListener = Callback<const std::string&, const std::string&>;
/// Who shows the lines; replaces the one before. Without the second listener, a changed line counts as a new one.
void SetListeners(NewLogListener p_newLog, UpdatedLogListener p_logUpdated);

}  // namespace SequenceLogger

}  // namespace orlax
