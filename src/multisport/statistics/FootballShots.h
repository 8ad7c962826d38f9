#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/EnumNames.h"
#include "match_data/Listening.h"
#include "match_data/models/MatchEventModels.h"

namespace orlax {

/// How a shot ended, as far as it makes a difference.
enum class ShotOutcome : std::uint8_t { Other, Goal, OnTarget, Blocked, OffTarget };
ORLAX_ENUM_NAMES(ShotOutcome, Other, Goal, OnTarget, Blocked, OffTarget)
ShotOutcome OutcomeOf(const match::FootBallMatchEvent& p_event);

/// Asks for all shots and goals of a match.
ReadOptions ShotsIn(std::string p_databaseId);
/// Those that are known well enough to be shown on the pitch.
std::vector<match::FootBallMatchEvent> ShotsAmong(const DataCollection& p_events);

}  // namespace orlax
