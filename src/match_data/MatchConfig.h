#pragma once

#include <string>

#include "engine/documents/Record.h"

namespace orlax {

/// Which match: its ids fill the placeholders of database paths.
struct MatchConfig {
  std::string competitionId = {};
  std::string calendarId = {};
  std::string matchId = {};
  std::string stadiumId = {};
  std::string sportId = {};  // fills no placeholder

  /// "<competition>_<calendar>_<match>"
  std::string UniqueId() const { return competitionId + "_" + calendarId + "_" + matchId; }

  ORLAX_RECORD(MatchConfig, competitionId, calendarId, matchId, stadiumId, sportId)
};

}  // namespace orlax
