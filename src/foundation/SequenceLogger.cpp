/*
 * Reports named sequences as coloured lines, to the console if switched on and to the registered
 * listeners. StartSequence stores an entry and returns its id, with which CompleteSequence or
 * FailSequence later closes it through the shared Close. Information lines use the same map, so
 * that each id is shown once while its entry stays. Init empties this state and reads the console
 * switch from a file, which OnActivateLogsChanged writes again.
 */
#include "foundation/SequenceLogger.h"

#include <cstdio>
#include <filesystem>
#include <map>
#include <utility>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/documents/Json.h"
#include "engine/documents/Record.h"
#include "engine/files/Files.h"
#include "engine/loop/Clock.h"

namespace orlax {

namespace {

using SequenceLogger::LogType;

// The names appear in the displayed lines through NameOf, so renaming a phase changes the text.
enum class SequencePhase { Started, Done, Fail, Info };
ORLAX_ENUM_NAMES(SequencePhase, Started, Done, Fail, Info)

struct SequenceEntry {
  std::string name;
  LogType type = LogType::Mandatory;
  double startTime = 0;
  // The line exactly as first shown. Close hands it to the update listener together with the line
  // that follows it.
  std::string displayedText;
};

struct Logger {
  // Either one turns the console on. Only the first is kept in the file.
  bool logInConsole = false, forceLogsInConsole = false;
  SequenceLogger::NewLogListener newLogReceived;
  SequenceLogger::UpdatedLogListener logUpdated;
  std::map<std::string, SequenceEntry> activeSequences;  // information lines too
  int nextSequenceId = 1;
};
ProcessWide<Logger> s_logger;

/// What the switch is kept in.
struct SequenceLoggerInfos {
  bool ActivateLogs = false;
  ORLAX_RECORD(SequenceLoggerInfos, ActivateLogs)
};

std::filesystem::path SwitchFile() {
  return Files::PersistentFolder() / "LogInfos.txt";
}

void WriteSwitch(bool p_activated) {
  try {
    Files::Write(SwitchFile(), WriteJson(WriteValue(SequenceLoggerInfos{p_activated})));
  } catch (const Error& failure) {  // the log itself goes on
    Log::Warning(failure.what());
  }
}

// Cuts the result to 63 characters. The arguments go through C varargs, so their types must match
// the format, and a std::string can't be passed.
template <class... Args>
std::string Format(const char* p_format, Args... p_args) {
  char text[64];
  std::snprintf(text, sizeof text, p_format, p_args...);
  return text;
}

const char* ColorOf(SequencePhase p_phase) {
  switch (p_phase) {
    case SequencePhase::Started:
      return "yellow";
    case SequencePhase::Done:
      return "green";
    case SequencePhase::Fail:
      return "red";
    case SequencePhase::Info:
      break;
  }
  return "lightblue";
}

// The FACULTATIVE prefix stays outside the colour tag. A sequence "Load" that is done with the
// extra "3 files" reads "Load : Done (3 files)" inside it.
std::string FormatLogText(const SequenceEntry& p_entry, SequencePhase p_phase, const std::string& p_extra) {
  std::string text = p_entry.type == LogType::Facultative ? "FACULTATIVE - " : "";
  text.append("<color=").append(ColorOf(p_phase)).append(">").append(p_entry.name).append(" : ");
  text += NameOf(p_phase);
  if (!p_extra.empty()) text.append(" (").append(p_extra).append(")");
  return text + "</color>";
}

void WriteToConsole(const std::string& p_text) {
  if (s_logger->logInConsole || s_logger->forceLogsInConsole) Log::Info(p_text);
}

void Display(const std::string& p_text) {
  WriteToConsole(p_text);
  s_logger->newLogReceived(p_text);
}

// The common end of success and failure. An id can be closed once; a second attempt finds no entry
// and only warns.
void Close(const std::string& p_id, SequencePhase p_phase, std::string p_extra) {
  const auto found = s_logger->activeSequences.find(p_id);
  if (found == s_logger->activeSequences.end()) {
    Log::Warning("SequenceLogger: No id corresponding to sequence with ID : " + p_id);
    return;
  }
  // Moved out because erasing destroys the stored entry, while its texts and start time are still
  // needed below.
  const SequenceEntry entry = std::move(found->second);
  s_logger->activeSequences.erase(found);  // first: a listener may start the next one
  const double elapsed = Time::Now() - entry.startTime;
  // Short sequences show no duration. After 1.234 seconds an extra of "3 files" becomes "3 files -
  // Durée: 1.23s"; without an extra the dash is left out too.
  if (elapsed > 0.1) p_extra += (p_extra.empty() ? "" : " - ") + Format("Durée: %.2fs", elapsed);

  const std::string text = FormatLogText(entry, p_phase, p_extra);
  WriteToConsole("[UPDATE] " + entry.displayedText + " -> " + text);
  // Without a live update listener the closing line goes out as a new line, so the outcome is
  // still reported.
  if (s_logger->logUpdated.IsAlive()) {
    s_logger->logUpdated(entry.displayedText, text);
  } else {
    s_logger->newLogReceived(text);
  }
}

}  // namespace

std::string SequenceLogger::StartSequence(const std::string& p_name, const std::string& p_extraMessage, LogType p_type,
                                          const std::string& p_overrideId) {
  std::string id = p_overrideId;
  // The first id, made at time 12.5, is "SEQ_1_12.500". The counter keeps ids apart that are made
  // at the same moment; a given id doesn't advance it.
  if (id.empty()) id = Format("SEQ_%d_%.3f", s_logger->nextSequenceId++, Time::Now());
  SequenceEntry entry{p_name, p_type, Time::Now(), {}};
  entry.displayedText = FormatLogText(entry, SequencePhase::Started, p_extraMessage);
  // Copied, since the entry is moved into the map next, and a listener called by Display may
  // already close the sequence.
  const std::string text = entry.displayedText;
  // An id still in use is taken over: the earlier sequence gets no closing line, and the time
  // counts from now.
  s_logger->activeSequences.insert_or_assign(id, std::move(entry));
  Display(text);
  return id;
}

void SequenceLogger::CompleteSequence(const std::string& p_id, const std::string& p_extraMessage) {
  Close(p_id, SequencePhase::Done, p_extraMessage);
}

void SequenceLogger::FailSequence(const std::string& p_id, const std::string& p_extraMessage) {
  Close(p_id, SequencePhase::Fail, p_extraMessage);
}

void SequenceLogger::LogInformation(const std::string& p_text, const std::string& p_informationId) {
  // Looks up and reserves the id in one step. The entry remains after display, so the same id
  // stays silent until Close or Init removes it, even with another text.
  const auto [entry, isNew] = s_logger->activeSequences.try_emplace(p_informationId);
  if (!isNew) return;
  entry->second = {p_text, LogType::Mandatory, Time::Now(), {}};
  entry->second.displayedText = FormatLogText(entry->second, SequencePhase::Info, {});
  Display(std::string(entry->second.displayedText));
}

void SequenceLogger::Init(const Callback<bool>& p_callback) {
  // Open sequences vanish without a closing line; closing one of their ids afterwards only warns.
  s_logger->activeSequences.clear();
  s_logger->nextSequenceId = 1;
  const auto text = Files::ReadText(SwitchFile());
  // The default, off, holds when the file is missing or can't be parsed. Only a missing file is
  // created below; an unreadable one is left as it is.
  SequenceLoggerInfos infos;
  try {
    if (text) infos = ReadRecord<SequenceLoggerInfos>(ParseJson(*text));
  } catch (const FormatError& failure) {
    Log::Warning(failure.what());
  }
  if (!text) WriteSwitch(false);
  s_logger->logInConsole = infos.ActivateLogs;
  // Reports the stored switch, so a console that is merely forced on still gives false.
  p_callback(infos.ActivateLogs);
}

void SequenceLogger::OnActivateLogsChanged(bool p_activated) {
  // Set before writing, so the switch takes effect even if the file can't be written.
  s_logger->logInConsole = p_activated;
  WriteSwitch(p_activated);
}

// Gives the flag itself, for callers to assign to. It isn't saved, and Init doesn't reset it.
bool& SequenceLogger::ForceLogsInConsole() {
  return s_logger->forceLogsInConsole;
}

// There is one listener of each sort; a new pair replaces both.
void SequenceLogger::SetListeners(NewLogListener p_newLog, UpdatedLogListener p_logUpdated) {
  s_logger->newLogReceived = std::move(p_newLog);
  s_logger->logUpdated = std::move(p_logUpdated);
}

}  // namespace orlax
