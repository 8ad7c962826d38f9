#pragma once

#include <string>

#include "engine/core/EnumNames.h"
#include "match_data/models/PointModels.h"

// What the parts of the tennis experience tell each other about its state.
namespace orlax {

/// What the court shows: the match as it goes on, or one point again.
enum class SynchroMode { Live, ReplayPoint };
ORLAX_ENUM_NAMES(SynchroMode, Live, ReplayPoint)

/// What the screen shows.
enum class UIMode { Main, ThreeDStats, ReplayPoint };
ORLAX_ENUM_NAMES(UIMode, Main, ThreeDStats, ReplayPoint)

enum class BreakStatus { None, PreMatch, ChangeOver, Breaktime, Suspended, PostMatch, EndOfSet };
ORLAX_ENUM_NAMES(BreakStatus, None, PreMatch, ChangeOver, Breaktime, Suspended, PostMatch, EndOfSet)

enum class AvailablePopup { None, ThreeDStat, Tracking, TrackingAndTimeline, Suspended, Offline };
ORLAX_ENUM_NAMES(AvailablePopup, None, ThreeDStat, Tracking, TrackingAndTimeline, Suspended, Offline)

/// Whose statistics are shown.
enum class PlayerSelected { VS, PlayerA, PlayerB };
ORLAX_ENUM_NAMES(PlayerSelected, VS, PlayerA, PlayerB)

/// Which sets the statistics count.
enum class FilterSetId { All, Set1, Set2, Set3, Set4, Set5 };
ORLAX_ENUM_NAMES(FilterSetId, All, Set1, Set2, Set3, Set4, Set5)

/// One point of the timeline. Two name the same one when their set, their game and the ids of their points are equal.
struct PointInfos {
  std::string SetId;  // "1" to "5"
  std::string GameId;
  match::GamePoint GamePoint;
};

}  // namespace orlax
