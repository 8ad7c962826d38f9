#pragma once

#include "engine/core/EnumNames.h"

// What the steps of a loading say to each other.
namespace orlax {

/// How a step of the main scene's loading ended. `UnBlocked`: the match, loaded before, may be shown again.
/// `NoTracking`: it is over, and was never recorded.
enum class LoadingResult { Success, Fail, Blocked, TooEarly, UnBlocked, NoTracking };
ORLAX_ENUM_NAMES(LoadingResult, Success, Fail, Blocked, TooEarly, UnBlocked, NoTracking)

/// Why the latest loading failed. Chooses the screen that says so.
enum class FailReason { None, MatchBlocked, MatchIdNotFound, TooSoon, OtherIssue, NoTracking };
ORLAX_ENUM_NAMES(FailReason, None, MatchBlocked, MatchIdNotFound, TooSoon, OtherIssue, NoTracking)

/// What the main scene announces, each at most once and in this order.
enum class LoadingPhase { PreLoading, LoadingDone, PreStartMainExperience, StartMainExperience };
ORLAX_ENUM_NAMES(LoadingPhase, PreLoading, LoadingDone, PreStartMainExperience, StartMainExperience)

}  // namespace orlax
