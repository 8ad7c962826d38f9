#pragma once

#include <string_view>

#include "engine/core/EnumNames.h"
#include "tracked_players/skeleton/ISkeletonPlayerController.h"

namespace orlax {

/// What a packet of the tracking data describes.
enum class EntityType { Unknown = 0, Player = 1, Ball = 2, Referee = 3 };
ORLAX_ENUM_NAMES(EntityType, Unknown, Player, Ball, Referee)

/// How persons can be drawn.
enum class PlayerType { Capsule = 0, ConeWithImage = 1, SkeletonPlayer = 2, CapsuleStadium = 3, InvisibleStadium = 4 };
ORLAX_ENUM_NAMES(PlayerType, Capsule, ConeWithImage, SkeletonPlayer, CapsuleStadium, InvisibleStadium)

/// How the ball can be drawn.
enum class BallType {
  Football = 0,
  FootballWhenSkeleton = 1,
  FootballCustom = 2,
  USFootball = 3,
  Basketball = 4,
  FootballStadium = 5,
  BasketballStadium = 6,
  InvisibleStadium = 7,
  Hockey = 8,
  Tennis = 9
};
ORLAX_ENUM_NAMES(BallType, Football, FootballWhenSkeleton, FootballCustom, USFootball, Basketball, FootballStadium,
                 BasketballStadium, InvisibleStadium, Hockey, Tennis)

namespace TrackingPlayersModel {
/// From the stream's description: "position", "rotation" or "none"; anything else means positions.
SkeletonType GetSkeletonType(std::string_view p_text);
}  // namespace TrackingPlayersModel

}  // namespace orlax
