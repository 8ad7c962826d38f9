#include "match_data/Data.h"

#include <algorithm>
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

bool Data::IsDocument(const std::string& p_id) const {
  if (infosType == DataType::catchup && !hasUpdate) return !hasItems || !p_id.empty();
  const auto slashes =
      std::ranges::count(path, '/') + (hasItems && !p_id.empty() ? 1 + std::ranges::count(p_id, '/') : 0);
  return slashes % 2 == 1;  // collections and documents take turns along a path
}

}  // namespace orlax
