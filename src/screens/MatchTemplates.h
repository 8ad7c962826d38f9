#pragma once

#include <memory>

#include "tracked_players/TrackingPlayersOptions.h"

// What the people and the ball of a tennis match look like.
namespace orlax {

/// The players and the ball that follow the tracking.
std::shared_ptr<const TrackingTemplatesAsset> MatchTrackingTemplates();

/// The athletes' bodies and clothes: yellow for player A, blue for player B. Each has a head of their own. Whether
/// those are women of whom the lineups don't tell it, the match does.
SkeletonOptions MatchAthletes(bool p_areWomen = false);

}  // namespace orlax
