/*
 * Tells what the match looks like, and how it stands, at a given time, from a plan that the
 * constructor makes once. For a frame, the plan finds the point that the time belongs to, and that
 * point's frames, made on demand and kept for a while, give the instant. The lock guards the kept
 * frames but not the plan, which MoveTo changes.
 */
#include "sample_match/SampleMatch.h"

#include <algorithm>

#include "sample_match/FrameEncoder.h"
#include "sample_match/PointFrames.h"

namespace orlax {

const Vector3* SampleFrame::Person::Find(int p_joint) const {
  for (const Joint& joint : joints)
    if (joint.type == p_joint) return &joint.position;
  return nullptr;
}

SampleMatch::SampleMatch(std::uint32_t p_seed, std::int64_t p_start, Event p_event)
    : _plan(std::make_unique<sample::MatchPlan>(sample::MakeMatchPlan(p_seed, p_start, p_event))) {}

SampleMatch::~SampleMatch() = default;

void SampleMatch::MoveTo(std::int64_t p_start) {
  const std::int64_t way = p_start - _plan->start;
  _plan->start += way;
  _plan->end += way;
  for (std::int64_t& origin : _plan->origins) origin += way;
  for (SampleShot& shot : _plan->shots) shot.time += way;
  for (SamplePoint& point : _plan->points) {
    point.start += way;
    point.end += way;
  }
  // Kept frames were made from the old times.
  _frames.clear();
}

std::int64_t SampleMatch::Start() const {
  return _plan->start;
}
std::int64_t SampleMatch::End() const {
  return _plan->end;
}
const std::vector<SamplePoint>& SampleMatch::Points() const {
  return _plan->points;
}
const std::vector<SampleShot>& SampleMatch::Shots() const {
  return _plan->shots;
}

std::shared_ptr<const sample::PointFrames> SampleMatch::FramesOf(std::size_t p_point) const {
  constexpr std::size_t Kept = 6;
  {
    const std::lock_guard lock(_lock);
    for (const auto& [point, frames] : _frames)
      if (point == p_point) return frames;
  }
  // Made without the lock, so that others can fetch kept points meanwhile. Two threads may thus
  // make the same point twice, which costs only time.
  auto made = std::make_shared<const sample::PointFrames>(*_plan, p_point);
  const std::lock_guard lock(_lock);
  // The one made longest ago goes, even if it was asked for since.
  if (_frames.size() >= Kept) _frames.erase(_frames.begin());
  _frames.emplace_back(p_point, made);
  return made;
}

SampleFrame SampleMatch::FrameAt(std::int64_t p_time) const {
  const std::int64_t time = std::min(p_time, _plan->end - FrameMilliseconds);
  const std::size_t point = _plan->PlanAt(time);
  SampleFrame frame = FramesOf(point)->At(static_cast<double>(time - _plan->origins[point]) * 0.001);
  // Past the end the last frame repeats, but under the time that was asked for.
  frame.time = p_time;
  return frame;
}

SampleScore SampleMatch::ScoreAt(std::int64_t p_time) const {
  const auto next = std::find_if(_plan->points.begin(), _plan->points.end(),
                                 [&](const SamplePoint& p_point) { return p_point.end > p_time; });
  // A point counts from the very millisecond of its end: if that is 5000, then 4999 still gives
  // the score before it.
  return next == _plan->points.end() ? _plan->finalScore : next->before;
}

std::string SampleMatch::EncodedFrame(std::int64_t p_time) const {
  return sample::EncodeFrame(FrameAt(p_time), _plan->shots);
}

}  // namespace orlax
