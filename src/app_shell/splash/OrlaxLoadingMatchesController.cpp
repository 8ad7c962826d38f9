/*
 * Asks for the matches that the remote configuration points to and puts them in MatchListData,
 * after giving the host a moment to name its own where the source calls for that. It relies on a
 * configuration whose ConfigPath is set. The shared list is written after the selection has
 * succeeded, so a failure leaves it untouched.
 */
#include "app_shell/splash/OrlaxLoadingMatchesController.h"

#include <utility>

#include "app_shell/MatchData.h"
#include "app_shell/config/RemoteConfig.h"
#include "app_shell/host/HostApplication.h"
#include "app_shell/host/OrlaxSDKManager.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "foundation/SequenceLogger.h"
#include "match_data/MatchConfigController.h"

namespace orlax {

Task<std::string> OrlaxLoadingMatchesController::GetMatches() {
  // A copy, because it is used again after the waits below. If there were no path, value() would
  // throw.
  const ConfigPaths paths = RemoteConfig::Current().ConfigPath.value();
  const std::string from = "Path = " + paths.matchConfigPath + ", Source = " + paths.matchIdSource;
  const std::string logId = SequenceLogger::StartSequence("Retrieve match config ", from);
  if (paths.matchIdSource == "parentAppUnsafe") {
    // A deadline and not a condition for success: begun at 12.0, the wait ends at 15.0 at the
    // latest, and the search then goes on with an empty id.
    const double end = Time::RealSinceStart() + MaxHostWait;
    co_await Until([end] { return !OrlaxSDKManager::ParentMatchId().empty() || Time::RealSinceStart() >= end; });
  }
  const MatchConfigController::ParentAppInfos parentApp{.ParentMatchId = OrlaxSDKManager::ParentMatchId()};
  if (parentApp.ParentMatchId == OrlaxSDKManager::UnusableId) {
    Log::Warning("ORLAX_LOGS : the host's match id can't be used: " +
                 HostApplication::Current().LaunchParameter("ORLAX_SDK_MATCH_ID"));
  }
  MatchConfigController::MatchSelection selection =
      co_await MatchConfigController::GetMatchId(paths.matchIdSource, paths.matchConfigPath, parentApp);
  if (!selection.Succeeded()) {
    SequenceLogger::FailSequence(logId);
    throw Error(selection.error + " (" + from + ")");
  }
  SequenceLogger::CompleteSequence(logId);
  MatchListData& found = MatchListData::Current();
  // Read before the matches are moved away below. A selection that succeeded is taken to hold at
  // least one match.
  found.SportId = selection.matches.front().sportId;
  found.MatchToStartWith = std::move(selection.matchToStartWith);
  found.MatchList = std::move(selection.matches);
  co_return std::string();
}

void OrlaxLoadingMatchesController::ResetBeforeRetry() {
  MatchListData::Current() = {};
}

}  // namespace orlax
