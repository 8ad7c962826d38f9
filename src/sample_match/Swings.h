#pragma once

#include "sample_match/Bodies.h"
#include "sample_match/Pose.h"
#include "sample_match/Strokes.h"

namespace orlax::sample {

/// Adds all of a stroke to a player's poses, from the first turn to the end of the swing:
///
///   const Contact contact = MakeContact(kind, athlete, ball.y);
///   AddStroke(track, kind, athlete, time, contact.pose, /*p_earliest=*/time - 0.6);
///
/// A swing that has less time than it takes begins later. A serve always takes all of its time.
void AddStroke(PoseTrack& p_track, StrokeKind p_kind, const Athlete& p_athlete, double p_time, const Pose& p_contact,
               double p_earliest);

}  // namespace orlax::sample
