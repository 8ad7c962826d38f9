#include "tracking_api/Gaps.h"

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

namespace orlax {

namespace {

TrackingPosition Between(const TrackingPosition& p_from, const TrackingPosition& p_to, float p_share) {
  const Vector3 place = LerpUnclamped(p_from.ToVector3Simple(), p_to.ToVector3Simple(), p_share);
  return {place.x, place.y, place.z};
}

TrackingPacket Between(const TrackingPacket& p_from, const TrackingPacket& p_to, float p_share) {
  TrackingPacket packet = p_from;
  packet.position = Between(p_from.position, p_to.position, p_share);
  packet.skeleton.centroid = Between(p_from.skeleton.centroid, p_to.skeleton.centroid, p_share);
  packet.skeleton.joints = {};
  for (const auto& [type, from] : p_from.skeleton.joints) {
    const SkeletonJoint* to = p_to.skeleton.joints.TryGetValue(type);
    SkeletonJoint& joint = packet.skeleton.joints.Add(type, from);
    if (to && to->position && joint.position) joint.position = Between(*joint.position, *to->position, p_share);
  }
  return packet;
}

/// Nobody runs that far meanwhile: then he has changed his place, and there is no way between.
bool IsTooFar(const TrackingPacket& p_from, const TrackingPacket& p_to, std::int64_t p_milliseconds) {
  constexpr float fastest = 0.015f;  // metres in a millisecond
  const Vector3 from = p_from.skeleton.centroid.ToVector3Simple(), to = p_to.skeleton.centroid.ToVector3Simple();
  return Distance(from, to) > fastest * static_cast<float>(p_milliseconds);
}

struct Sight {
  const TrackingPacket* packet = nullptr;
  std::size_t frame = 0;
  std::int64_t time = 0;
};

/// The last two sights of somebody.
struct Track {
  Sight before, last;

  std::int64_t Pace() const { return before.packet ? last.time - before.time : 0; }
};

/// In most recordings everybody has the same place in all frames.
Track& TrackOf(std::vector<Track>& p_tracks, const TrackingPacket& p_packet, std::size_t p_place) {
  const auto isSame = [&](const Track& p_track) {
    return p_track.last.packet->type == p_packet.type && p_track.last.packet->id == p_packet.id;
  };
  if (p_place < p_tracks.size() && isSame(p_tracks[p_place])) return p_tracks[p_place];
  const auto found = std::ranges::find_if(p_tracks, isSame);
  return found == p_tracks.end() ? p_tracks.emplace_back() : *found;
}

}  // namespace

void FillGaps(ChunkFrames& p_frames) {
  constexpr std::int64_t longest = 500, longestOfBall = 200;  // milliseconds; over more time nobody knows the way
  constexpr int ball = 2;
  const ChunkFrames recorded = p_frames;
  std::vector<std::shared_ptr<TrackingFrame>> filled(recorded.size());
  const auto fill = [&](std::size_t p_begin, std::size_t p_end, const Sight& p_from, const Sight& p_to) {
    const std::int64_t time = p_to.time - p_from.time;
    if (p_begin >= p_end || time <= 0 || IsTooFar(*p_from.packet, *p_to.packet, time)) return;
    for (std::size_t i = p_begin; i < p_end; ++i) {
      const auto* frame = dynamic_cast<const TrackingFrame*>(recorded[i].get());
      if (!frame) continue;
      if (!filled[i]) p_frames[i] = filled[i] = std::make_shared<TrackingFrame>(*frame);
      const float share = static_cast<float>(frame->time - p_from.time) / static_cast<float>(time);
      filled[i]->items.push_back(Between(*p_from.packet, *p_to.packet, share));
    }
  };

  std::vector<Track> tracks;
  for (std::size_t i = 0; i < recorded.size(); ++i) {
    const auto* frame = dynamic_cast<const TrackingFrame*>(recorded[i].get());
    if (!frame) continue;
    for (std::size_t place = 0; place < frame->items.size(); ++place) {
      const TrackingPacket& packet = frame->items[place];
      Track& track = TrackOf(tracks, packet, place);
      const bool isSecond = track.last.packet && !track.before.packet;
      track.before = std::exchange(track.last, {&packet, i, frame->time});
      const std::size_t missed = track.before.packet ? i - track.before.frame - 1 : 0;
      const bool isKnown = packet.type == ball ? missed == 1 && track.Pace() <= longestOfBall : track.Pace() <= longest;
      if (missed == 0 || !isKnown) continue;
      fill(track.before.frame + 1, i, track.before, track.last);
      // The chunk before has who is missing at the beginning, and the next one who is at the end.
      const bool isAtBeginning = track.before.time - recorded.front()->time < track.Pace();
      if (isSecond && isAtBeginning && packet.type != ball) fill(0, track.before.frame, track.before, track.last);
    }
  }
  for (const Track& track : tracks) {
    const bool isAtEnd = recorded.back()->time - track.last.time < std::min(track.Pace(), longest);
    if (isAtEnd && track.last.packet->type != ball) {
      fill(track.last.frame + 1, recorded.size(), track.before, track.last);
    }
  }
}

}  // namespace orlax
