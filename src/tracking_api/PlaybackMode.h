#pragma once

#include "engine/core/EnumNames.h"

namespace orlax {

/// What leads when a seek has to wait for data.
enum class PlaybackMode {
  Unknown,   // the session's default
  Follower,  // the clock: it runs on, and frames join it when they are there
  Main       // the data: playback holds at the target until it is there
};
ORLAX_ENUM_NAMES(PlaybackMode, Unknown, Follower, Main)

}  // namespace orlax
