#pragma once

#include "engine/render/Renderer.h"

namespace orlax {

/// What a ball is covered with: panels, seams and laces. From afar only its colour is left of them.
enum class BallCover { Football, Basketball, Tennis, AmericanFootball };

/// Shows a ball, centred at the origin. An American football is as long as its `p_radius` says in y and z, and longer
/// in x once its object is scaled.
void ShowBall(MeshRenderer& p_renderer, BallCover p_cover, float p_radius);
/// A puck, which lies flat, with a print on both sides.
void ShowPuck(MeshRenderer& p_renderer, float p_radius, float p_height);

}  // namespace orlax
