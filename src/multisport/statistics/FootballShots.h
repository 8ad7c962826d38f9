#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/loop/Task.h"
#include "match_data/models/MatchEventModels.h"

namespace orlax {

/// How a shot ended, as far as it makes a difference.
enum class ShotOutcome : std::uint8_t { Other, Goal, OnTarget, Blocked, OffTarget };
ORLAX_ENUM_NAMES(ShotOutcome, Other, Goal, OnTarget, Blocked, OffTarget)
ShotOutcome OutcomeOf(const match::FootBallMatchEvent& p_event);

/// All shots and goals up to a time of the match that are known well enough to be shown on the pitch, by time. Waits
/// until they can be read.
Task<std::vector<match::FootBallMatchEvent>> ReadShots(std::int64_t p_timestamp, std::string p_databaseId);

}  // namespace orlax
