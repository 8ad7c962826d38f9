#include "match_data/Data.h"

#include <string_view>
#include <utility>

#include "engine/core/Error.h"

namespace orlax {

std::string Data::PathFor(const MatchConfig* p_match) const {
  if (!p_match || path.empty()) return {};
  const std::pair<std::string_view, const std::string&> placeholders[] = {{"{competitionId}", p_match->competitionId},
                                                                          {"{calendarId}", p_match->calendarId},
                                                                          {"{matchId}", p_match->matchId},
                                                                          {"{stadiumId}", p_match->stadiumId}};
  std::string filled = path;
  for (const auto& [placeholder, id] : placeholders) {
    for (auto place = filled.find(placeholder); place != std::string::npos;
         place = filled.find(placeholder, place + id.size())) {
      // The id may come from a host application, and must not lead to other documents.
      if (id.find('/') != std::string::npos) throw ArgumentError("an id of the match holds a \"/\": " + id);
      filled.replace(place, placeholder.size(), id);
    }
  }
  return filled;
}

}  // namespace orlax
