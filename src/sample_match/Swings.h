#pragma once

#include "sample_match/Bodies.h"
#include "sample_match/Pose.h"
#include "sample_match/Strokes.h"

namespace orlax::sample {

/// Everything from the first turn to the end of the swing, around the contact of `MakeContact`. Nothing begins before
/// the earliest time.
void AddStroke(PoseTrack& p_track, StrokeKind p_kind, const Athlete& p_athlete, double p_time, const Pose& p_contact,
               double p_earliest);

}  // namespace orlax::sample
