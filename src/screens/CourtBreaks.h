#pragma once

#include "tennis_experience/breaks/BreaksController.h"

// What fills the tennis court and the screen while nobody plays.
namespace orlax {

BreaksController& AddBreaks(SceneObject& p_object, BroadcastTimeoutController& p_card);

/// Into a room of the screen, over the buttons on the left.
BroadcastTimeoutController& AddBroadcasterCard(SceneObject& p_room);
extern const Template<PrePostMatchBreakController> PlayerCards;
extern const Template<TimeoutsController> TimeoutBand;

}  // namespace orlax
