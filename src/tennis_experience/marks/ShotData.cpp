/*
 * Both readers take one value out of a tracking frame and answer with none when it isn't there.
 */
#include "tennis_experience/marks/ShotData.h"

#include <algorithm>

#include "tracking_api/TrackingFrame.h"

namespace orlax {

std::optional<int> NumberOf(const TrackingFrame& p_frame, std::string_view p_key) {
  const MetadataValue* value = p_frame.metadata.Find(p_key);
  const auto* number = value ? std::get_if<std::int32_t>(value) : nullptr;
  return number ? std::optional<int>(*number) : std::nullopt;
}

std::optional<Vector2> BallOnCourt(const TrackingFrame& p_frame, Vector2 p_pitchSize) {
  constexpr int ball = 2;
  // The first ball in the list counts. Positions are shares of the court, so x 0.25 on a court 24
  // wide gives 6.
  const auto found = std::ranges::find(p_frame.items, ball, &TrackingPacket::type);
  if (found == p_frame.items.end()) return std::nullopt;
  return Vector2{found->position.x * p_pitchSize.x, found->position.z * p_pitchSize.y};
}

}  // namespace orlax
