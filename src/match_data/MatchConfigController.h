#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/loop/Task.h"
#include "match_data/MatchConfig.h"

namespace orlax {

/// Finds out which matches the application is for. A document of the database names them, and a host application may
/// ask for one of them.
///
///   const ParentAppInfos host{.ParentMatchId = id};
///   const MatchSelection selection = co_await GetMatchId("parentApp", path, host);
namespace MatchConfigController {

/// What a host application handed over.
struct ParentAppInfos {
  std::string ParentCompetitionId = {};
  std::string ParentMatchId = {};
};

struct MatchSelection {
  std::vector<MatchConfig> matches = {};  // none when it failed
  std::optional<MatchConfig> matchToStartWith = {};
  std::string error = {};  // why there are none

  bool Succeeded() const { return !matches.empty(); }
};

/// - "matchId": the match or the matches of the document.
/// - "eventList": those of its event list, whatever the host names.
/// - "parentApp": the host's match, if the document has it; with the host's competition, all matches of that one.
/// - "parentAppUnsafe": the host's match as it is.
/// - Anything else takes the host's match of the event list, or tries "parentApp", "parentAppUnsafe", "eventList" and
///   "matchId", in this order.
/// Matches without usable ids are left out, such as those that could lead to other documents.
Task<MatchSelection> GetMatchId(const std::string& p_method, const std::string& p_path);
Task<MatchSelection> GetMatchId(const std::string& p_method, const std::string& p_path,
                                const ParentAppInfos& p_parentApp);
/// The host's infos need a name of their own: g++ 12 destroys them twice when they are written within a co_await
/// expression.
Task<MatchSelection> GetMatchId(const std::string& p_method, const std::string& p_path,
                                ParentAppInfos&& p_parentApp) = delete;

}  // namespace MatchConfigController

}  // namespace orlax
