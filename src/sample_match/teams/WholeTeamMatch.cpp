/*
 * Answers for a time on the tracking clock with a frame of `_play`, which then gets the time asked
 * for and the match's clock, and is emptied while nobody plays or turned once the ends are
 * changed.
 */
#include "sample_match/teams/WholeTeamMatch.h"

#include "sample_match/FrameEncoder.h"

namespace orlax::sample {

namespace {

/// By half a turn about the middle of the field.
void Turn(Vector3& p_place) {
  // Both signs change and the height stays. With only one of them changed, the people would be
  // mirrored and left hands become right ones.
  p_place.x = -p_place.x;
  p_place.z = -p_place.z;
}

}  // namespace

SampleFrame WholeTeamMatch::FrameAt(std::int64_t p_time) const {
  const std::int64_t time = p_time - _ahead;
  const double second = TeamPlay::Within(static_cast<double>(time - _match.Start()) * 0.001);
  SampleFrame frame = _play.FrameAt(_play.Start() + static_cast<std::int64_t>(second * 1000 + 0.5));
  frame.time = p_time;
  frame.matchClock = _match.WholeClockAt(time);
  if (!_match.IsPlayed(time)) {
    frame.people.clear();
    frame.hasBall = frame.ballAlive = false;
    frame.ballHolder.clear();
    frame.playerHasPuck.clear();
  } else if (_match.AreEndsChanged(_match.PeriodAt(time))) {
    Turn(frame.ball);
    if (frame.iceTiltLineX) *frame.iceTiltLineX *= -1;
    for (SampleFrame::Person& person : frame.people) {
      Turn(person.centroid);
      for (SampleFrame::Joint& joint : person.joints) Turn(joint.position);
    }
  }
  return frame;
}

std::string WholeTeamMatch::EncodedFrame(std::int64_t p_time) const {
  return EncodeFrame(FrameAt(p_time), {});
}

}  // namespace orlax::sample
