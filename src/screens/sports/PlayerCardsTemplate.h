#pragma once

#include "court/PitchData.h"
#include "multisport/player/PlayerCards.h"

namespace orlax {

/// The preview and the page of players, on canvases of their own: the page in front, at that order.
PlayerCards& AddPlayerCards(SceneObject& p_screen, int p_order);

/// What a player's page tells. Only football counts what its players do.
PlayerPageController::InitInfos PlayerPageOf(Sport p_sport);

}  // namespace orlax
