#pragma once

#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "match_data/models/LineupModels.h"

namespace orlax {

using LineupsUpdatedCallback = Callback<const std::vector<match::LineupPtr>&>;

/// The players of the current match.
namespace LineupsCoreController {

/// Starts to receive. Calls back once, when the match document and the players have been asked for and answered,
/// whether there are players or not.
void Init(Callback<> p_firstReception);
void Destroy();

/// By player id; empty while none are known.
const match::LineupsById& Lineups();
/// What the match document says.
bool LineupsAvailable();

/// Called with all players at every update, and at once when some are known. An id that is taken gets the new callback.
void RegisterToLineupsUpdated(const LineupsUpdatedCallback& p_callback, const std::string& p_callbackId);
void UnregisterToLineupsUpdated(const std::string& p_callbackId);

}  // namespace LineupsCoreController

/// The two sides of a tennis match: the first player of each.
namespace TennisLineupsCoreController {

/// Empty records until they are known.
const match::TennisLineup& PlayerA();
const match::TennisLineup& PlayerB();

}  // namespace TennisLineupsCoreController

}  // namespace orlax
