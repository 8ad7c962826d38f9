/*
 * Keeps one table of info keys per data API id for the whole process, and offers two small helpers
 * for the configuration path and for dates. A table has to be set before it is asked for, and an
 * id can't be set twice.
 */
#include "match_data/DatabaseUtils.h"

#include <map>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/loop/Clock.h"

namespace orlax {

namespace {
ProcessWide<std::map<std::string, DataTablePtr>> s_databasesInfos;
}

void DatabaseUtils::SetDatabaseInfosDictionary(DataTablePtr p_dictionary, const std::string& p_databaseId) {
  // emplace leaves an existing entry untouched and reports it, so the first table stays when this
  // throws.
  if (!s_databasesInfos->emplace(p_databaseId, std::move(p_dictionary)).second) {
    throw InvalidOperation("Database Infos Dictionary has already been set, modifications are not allowed");
  }
}

DataTablePtr DatabaseUtils::GetDatabaseInfosDictionary(const std::string& p_databaseId) {
  const auto found = s_databasesInfos->find(p_databaseId.empty() ? "mainDataApi" : p_databaseId);
  if (found == s_databasesInfos->end() || !found->second || found->second->empty()) {
    throw InvalidOperation(
        "Database Infos Dictionary should not be null, consider creating a script that fills this dict");
  }
  // Hands out the shared table itself, not a copy: keys that a DatabaseApi adds or removes later
  // show up for everyone who holds it.
  return found->second;
}

std::string DatabaseUtils::GetConfigPathDefault() {
  return "orlaxConfig/" + std::string(SportSuffix) + "/config";
}

std::int64_t DatabaseUtils::GetDateTime(std::string_view p_text, bool p_logError) {
  // A caller can't tell a failed parse from a date that is now; only p_logError leaves a trace of
  // it.
  if (const auto time = Timestamp::Parse(p_text)) return time->ToMilliseconds();
  if (p_logError) Log::Error("Failed to parse date " + std::string(p_text) + " ");
  return Time::UtcNow();
}

}  // namespace orlax
