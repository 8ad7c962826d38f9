#pragma once

#include "engine/scene/Template.h"

namespace orlax {

class PostGameSceneController;

/// What a finished match opens with: the winner, the score, and two buttons to watch it again.
extern const Template<PostGameSceneController> SummaryScreen;

}  // namespace orlax
