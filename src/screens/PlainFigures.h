#pragma once

#include <vector>

#include "tracked_players/TrackingBall.h"

namespace orlax {

/// All ways to draw people, of which the remote configuration chooses one: a sport's avatars, its signs with a photo
/// for streams that only know where people stand, capsules, and nothing at all.
std::vector<TrackingTemplatesAsset::TrackingPlayerTemplate> WithPlainFigures(Template<TrackingPlayer> p_avatar,
                                                                             Template<TrackingPlayer> p_sign);

/// The same for the ball: a sport's own, and one of its kind that nobody sees, for those who sit before the real one.
template <class Ball>
std::vector<TrackingTemplatesAsset::TrackingBallTemplate> WithUnseenBall(BallType p_type,
                                                                         Template<TrackingBall> p_ball) {
  const Template<TrackingBall> unseen("Ball",
                                      [](SceneObject& p_root) -> TrackingBall& { return p_root.AddComponent<Ball>(); });
  return {{p_type, p_ball}, {BallType::FootballStadium, p_ball}, {BallType::InvisibleStadium, unseen}};
}

/// For sports with teams: a pawn whose head is the player's photo.
Template<TrackingPlayer> PawnTemplate();

}  // namespace orlax
