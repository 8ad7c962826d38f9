#pragma once

#include <memory>

#include "court/PitchData.h"
#include "tracked_players/TrackingPlayersOptions.h"

// What the people and the balls of sports with teams look like.
namespace orlax {

std::shared_ptr<const TrackingTemplatesAsset> SportTrackingTemplates(Sport p_sport);
SkeletonOptions TeamAthletes(Sport p_sport);

}  // namespace orlax
