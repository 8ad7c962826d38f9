#pragma once

#include "tracked_players/body/Surface.h"

namespace orlax::athlete {

/// Lies along z from the end of its handle on; the strings look up and down. Frame and grip are painted in patches, as
/// clothes are.
Surface MakeRacket();
/// For its shadow: strings are too fine for that.
Surface MakeRacketShadow();

}  // namespace orlax::athlete
