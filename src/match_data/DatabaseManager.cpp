/*
 * Holds the one backend of the process with its log switch, checks paths and ids, and does two
 * jobs for every backend. EndSilence records the last long gap without news. GetLastDocument
 * collects callbacks by path; the first one of a batch starts ReadLastDocuments, which waits for
 * the end of the frame and then calls the backend's Get once per path.
 */
#include "match_data/DatabaseManager.h"

#include <algorithm>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"

namespace orlax {

namespace {

struct Backend {
  std::unique_ptr<DatabaseManager> manager;
  bool areLogsEnabled = false;
};
ProcessWide<Backend> s_backend;

}  // namespace

DatabaseManager* DatabaseManager::Instance() {
  if (!HasInstance()) Log::Error("Initialize Database before using DatabaseManager");
  return s_backend->manager.get();
}
bool DatabaseManager::HasInstance() {
  return s_backend->manager != nullptr;
}
void DatabaseManager::SetInstance(std::unique_ptr<DatabaseManager> p_backend) {
  // If there is a backend already, it stays, and the one passed in is destroyed when the call
  // ends.
  if (!HasInstance()) s_backend->manager = std::move(p_backend);
}

bool DatabaseManager::AreLogsEnabled() {
  return s_backend->areLogsEnabled;
}
void DatabaseManager::EnableLogs(bool p_enabled) {
  s_backend->areLogsEnabled = p_enabled;
}

bool DatabaseManager::IsPathValid(std::string_view p_path) {
  return !p_path.empty() && !p_path.starts_with('/');
}
bool DatabaseManager::HasEvenNbOfSlashes(std::string_view p_path) {
  // "competitions/c" has one slash and is a document; "competitions/c/calendars" has two and is a
  // collection.
  return std::ranges::count(p_path, '/') % 2 == 0;
}
bool DatabaseManager::IsIdValid(std::string_view p_id) {
  // The letter is taken as unsigned so that the bytes of non-ASCII text, which may be negative as
  // plain char, don't count as control characters.
  const auto isUnsafe = [](unsigned char p_letter) {
    return p_letter == '/' || p_letter == '\\' || p_letter < ' ' || p_letter == 0x7f;
  };
  // The first test refuses an empty id and one of dots only, such as ".."; "a.b" passes.
  return p_id.find_first_not_of('.') != std::string_view::npos && std::ranges::none_of(p_id, isUnsafe);
}

void DatabaseManager::EndSilence(double p_from) {
  constexpr double shortest = 15;  // what comes late by less does no harm
  const double now = Time::RealSinceStart();
  const bool isSame = _lastSilence.IsJustOver();  // whoever wakes has to connect anew
  // While the last silence is just over, another call only moves its end and doesn't look at
  // p_from. With a silence from 100 to 160, a call at 170 makes it 100 to 170. Otherwise a gap
  // from 100 to 110 is dropped as too short.
  if (isSame) {
    _lastSilence.until = now;
  } else if (now - p_from > shortest) {
    _lastSilence = {p_from, now};
  }
}

bool DatabaseManager::Silence::IsJustOver() const {
  constexpr double patience = 15;  // with the news, which come in one by one
  // Without the first test, the initial zero would pass for a silence that ended at the start,
  // during the first 15 seconds.
  return until > 0 && Time::RealSinceStart() < until + patience;
}

void DatabaseManager::GetLastDocument(DocumentCallback p_callback, const std::string& p_path) {
  // Has to be asked before the next line adds an entry; otherwise no batch would ever be started.
  const bool isFirst = _lastDocumentReads.empty();
  _lastDocumentReads[p_path].Add(std::move(p_callback));
  if (isFirst) ReadLastDocuments();
}

Task<> DatabaseManager::ReadLastDocuments() {
  co_await EndOfFrame();
  // Empties the member before the first read. A callback that calls GetLastDocument during the
  // loop thus starts a new batch and doesn't change the map being walked.
  for (const auto& [path, callbacks] : std::exchange(_lastDocumentReads, {})) {
    // Copies the callbacks, since the answer may come after the loop, when the map is gone.
    const auto tell = [everybody = callbacks](const DataDocument& p_document) { everybody.Raise(p_document); };
    Get(path, {.receiver = DocumentCallback(tell)});
  }
}

}  // namespace orlax
