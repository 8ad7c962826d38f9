#include "sample_match/odd/OddFrames.h"

#include <algorithm>
#include <limits>

#include "sample_match/FrameEncoder.h"
#include "sample_match/SampleJoints.h"
#include "sample_match/odd/OddPeople.h"

namespace orlax::sample {

namespace {

/// Whether something happens now that comes in every so many milliseconds and lasts for some.
bool IsTime(std::int64_t p_now, std::int64_t p_every, std::int64_t p_lasts) {
  return p_now % p_every < p_lasts;
}

constexpr std::int64_t OneFrame = ITrackedMatch::FrameMilliseconds;

}  // namespace

SampleFrame OddFrames::FrameAt(std::int64_t p_time) const {
  SampleFrame frame = _match.FrameAt(p_time);
  std::erase_if(frame.people, [](const SampleFrame::Person& p_person) { return p_person.isReferee; });
  std::ranges::reverse(frame.people);  // as in the lineups
  std::int64_t moment = p_time;
  for (SampleFrame::Person& person : frame.people) {
    const auto lose = [&](int p_first, int p_last) {
      std::erase_if(person.joints, [&](const SampleFrame::Joint& p_joint) {
        return p_joint.type >= p_first && p_joint.type <= p_last;
      });
    };
    if (IsTime(moment, 9'000, 1'000)) lose(Joints::RacketButt, Joints::RacketSide);
    if (IsTime(moment, 5'000, 3 * OneFrame)) lose(Joints::RightShoulder, Joints::RightWrist);
    if (IsTime(moment, 4'200, OneFrame)) person.joints.front().position.x = std::numeric_limits<float>::quiet_NaN();
    person.id = OddPeople::TrackingId(person.id);
    moment += 2'500;  // not all at once
  }
  return frame;
}

std::string OddFrames::EncodedFrame(std::int64_t p_time) const {
  if (IsTime(p_time, 3'100, OneFrame)) return {};
  SampleFrame frame = FrameAt(p_time);
  if (IsTime(p_time, 7'300, OneFrame)) frame.time = 1;
  if (IsTime(p_time, 7'900, OneFrame)) frame.time += 3'600'000;
  return EncodeFrame(frame, _match.Shots());
}

}  // namespace orlax::sample
