#pragma once

#include <vector>

#include "tracked_players/TrackingPlayersOptions.h"

namespace orlax {

/// All ways to draw people, of which the remote configuration chooses one: a sport's avatars, its signs with a photo
/// for streams that only know where people stand, capsules, and nothing at all.
std::vector<TrackingTemplatesAsset::TrackingPlayerTemplate> WithPlainFigures(Template<TrackingPlayer> p_avatar,
                                                                             Template<TrackingPlayer> p_sign);

/// For sports with teams: a pawn whose head is the player's photo.
Template<TrackingPlayer> PawnTemplate();

}  // namespace orlax
