/*
 * Turns a path with placeholders into the path for one match by putting in the match's ids.
 */
#include "match_data/Data.h"

#include <string_view>
#include <utility>

#include "engine/core/Error.h"
#include "match_data/DatabaseManager.h"

namespace orlax {

std::string Data::PathFor(const MatchConfig* p_match) const {
  // Without a match or a path the result is empty, not an error.
  if (!p_match || path.empty()) return {};
  const std::pair<std::string_view, const std::string&> placeholders[] = {{"{competitionId}", p_match->competitionId},
                                                                          {"{calendarId}", p_match->calendarId},
                                                                          {"{matchId}", p_match->matchId},
                                                                          {"{stadiumId}", p_match->stadiumId}};
  std::string filled = path;
  for (const auto& [placeholder, id] : placeholders) {
    // The search goes on behind the inserted id, so inserted text is never searched again.
    for (auto place = filled.find(placeholder); place != std::string::npos;
         place = filled.find(placeholder, place + id.size())) {
      // An id is checked only if its placeholder occurs. An empty one passes and leaves a gap:
      // "a/{matchId}/b" becomes "a//b".
      if (!id.empty() && !DatabaseManager::IsIdValid(id)) {
        throw ArgumentError("\"" + id + "\" can't stand in the path " + path);
      }
      filled.replace(place, placeholder.size(), id);
    }
  }
  return filled;
}

}  // namespace orlax
