#pragma once

#include "multisport/player/PlayerCards.h"

namespace orlax {

/// The preview and the page of players, on canvases of their own: the page in front, at that order.
PlayerCards& AddPlayerCards(SceneObject& p_screen, int p_order);

/// What a footballer's page tells.
PlayerPageController::InitInfos FootballPlayerPage();

}  // namespace orlax
