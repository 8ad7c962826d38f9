#pragma once

#include <optional>
#include <string>

#include "engine/core/Event.h"

namespace orlax {

/// Which tracked entity is which player of the lineups.
namespace PlayerIdsManager {

/// "StatsId": the tracking has the lineups' ids. "Automatic": tracking ids get the lineups' ids in the order in which
/// they are first asked for; ask for players only. The first method stays until `Destroy`.
void Init(const std::string& p_method);
void Destroy();
bool IsInitialized();

/// None while it isn't known; `PlayerIdsUpdated` tells when to ask again.
std::optional<std::string> TryGetStatId(const std::string& p_trackingId);
std::optional<std::string> TryGetTrackingId(const std::string& p_statId);
Event<>& PlayerIdsUpdated();

}  // namespace PlayerIdsManager

}  // namespace orlax
