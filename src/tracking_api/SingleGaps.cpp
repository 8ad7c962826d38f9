/*
 * Mends frames in which a packet is absent though both neighbours have it. A window of three
 * frames moves over the list; a packet found before and after, but not between, is averaged and
 * appended to a copy, which then replaces the middle frame. Whoever is missing in two frames
 * running stays missing.
 */
#include "tracking_api/SingleGaps.h"

#include <algorithm>
#include <memory>

namespace orlax {

namespace {

TrackingPosition Halfway(const TrackingPosition& p_from, const TrackingPosition& p_to) {
  return {(p_from.x + p_to.x) / 2, (p_from.y + p_to.y) / 2, (p_from.z + p_to.z) / 2};
}

// Only positions are averaged; the rest, rotations included, comes from the earlier packet. The
// joints are emptied first because adding appends. A joint without a counterpart keeps its earlier
// position, and one that only the later packet has is left out.
TrackingPacket Halfway(const TrackingPacket& p_from, const TrackingPacket& p_to) {
  TrackingPacket packet = p_from;
  packet.position = Halfway(p_from.position, p_to.position);
  packet.skeleton.centroid = Halfway(p_from.skeleton.centroid, p_to.skeleton.centroid);
  packet.skeleton.joints = {};
  for (const auto& [type, from] : p_from.skeleton.joints) {
    const SkeletonJoint* to = p_to.skeleton.joints.TryGetValue(type);
    SkeletonJoint& joint = packet.skeleton.joints.Add(type, from);
    if (to && to->position && joint.position) joint.position = Halfway(*joint.position, *to->position);
  }
  return packet;
}

/// Nobody runs that far meanwhile: then he has changed his place, and there is no way between.
bool IsTooFar(const TrackingPacket& p_from, const TrackingPacket& p_to, std::int64_t p_milliseconds) {
  constexpr float fastest = 0.015f;  // metres in a millisecond
  const Vector3 from = p_from.skeleton.centroid.ToVector3Simple(), to = p_to.skeleton.centroid.ToVector3Simple();
  // Over 80 milliseconds this allows 1.2 metres, over the longest gap of 200 it allows 3.
  return Distance(from, to) > fastest * static_cast<float>(p_milliseconds);
}

const TrackingPacket* Find(const TrackingFrame& p_frame, const TrackingPacket& p_packet) {
  const auto found = std::ranges::find_if(p_frame.items, [&](const TrackingPacket& p_other) {
    return p_other.type == p_packet.type && p_other.id == p_packet.id;
  });
  return found == p_frame.items.end() ? nullptr : &*found;
}

}  // namespace

void FillSingleGaps(ChunkFrames& p_frames) {
  constexpr std::int64_t longest = 200;  // milliseconds; over a longer time nobody knows the way
  const auto frameAt = [&](std::size_t p_index) { return dynamic_cast<const TrackingFrame*>(p_frames[p_index].get()); };
  // The first and last frames lack a neighbour and stay as they are; adding to the index instead
  // of subtracting from the size keeps an empty list from wrapping around.
  for (std::size_t i = 1; i + 1 < p_frames.size(); ++i) {
    const TrackingFrame *before = frameAt(i - 1), *frame = frameAt(i), *after = frameAt(i + 1);
    if (!before || !frame || !after || frame->items.size() >= before->items.size()) continue;
    const std::int64_t gap = after->time - before->time;
    if (gap > longest) continue;
    std::shared_ptr<TrackingFrame> filled;
    for (const TrackingPacket& from : before->items) {
      const TrackingPacket* to = Find(*frame, from) ? nullptr : Find(*after, from);
      if (!to || IsTooFar(from, *to, gap)) continue;
      // Copied once, at the first packet to fill, while the look-ups go on in the untouched frame.
      if (!filled) filled = std::make_shared<TrackingFrame>(*frame);
      filled->items.push_back(Halfway(from, *to));
    }
    if (filled) p_frames[i] = std::move(filled);
  }
}

}  // namespace orlax
