#pragma once

#include "engine/render/Renderer.h"

namespace orlax {

/// What a ball is covered with: panels, seams and laces. From afar only its colour is left of them.
enum class BallCover { Football, Basketball, Tennis, AmericanFootball };

/// Shows a ball around the origin. It is round: who wants an oval one scales its object.
///
///   ShowBall(renderer, BallCover::AmericanFootball, 0.13f);
///   renderer.Object().SetLocalScale({1.7f, 1, 1});
void ShowBall(MeshRenderer& p_renderer, BallCover p_cover, float p_radius);
/// A puck, which lies flat, with a print on both sides.
void ShowPuck(MeshRenderer& p_renderer, float p_radius, float p_height);

}  // namespace orlax
