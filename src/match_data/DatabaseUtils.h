#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "match_data/Data.h"

namespace orlax {

/// The info keys that each data API is built with, filled once at the start.
namespace DatabaseUtils {

inline constexpr std::string_view SportSuffix = "tennis";

/// Each id once: a second call raises `InvalidOperation`.
void SetDatabaseInfosDictionary(DataTablePtr p_dictionary, const std::string& p_databaseId);
/// An empty id means "mainDataApi". Raises `InvalidOperation` when there is nothing under it.
DataTablePtr GetDatabaseInfosDictionary(const std::string& p_databaseId);

/// Where the remote configuration lies unless the client says otherwise.
std::string GetConfigPathDefault();

/// A date of a document, as Unix milliseconds; without a zone it is UTC. One that can't be read counts as now.
std::int64_t GetDateTime(std::string_view p_text, bool p_logError = false);

}  // namespace DatabaseUtils

}  // namespace orlax
