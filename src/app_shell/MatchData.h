#pragma once

#include <optional>
#include <string>
#include <vector>

#include "match_data/MatchConfig.h"

namespace orlax {

/// The matches that the start has found.
struct MatchListData {
  static MatchListData& Current();

  std::vector<MatchConfig> MatchList;
  std::optional<MatchConfig> MatchToStartWith;
  std::string SportId;
};

/// The match that is open.
struct MatchData {
  static MatchData& Current();

  orlax::MatchConfig MatchConfig;
  /// Which points of a finished match are replayed: "AllPoints", "KeyPoints", or none.
  std::string PointsReplayModeId;

  const std::string& MatchId() const { return MatchConfig.matchId; }  // empty while there is no match
};

}  // namespace orlax
