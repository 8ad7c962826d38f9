#pragma once

#include "engine/interface/Graphic.h"

namespace orlax {

/// The first letter of the logo: a tennis ball, and the ring that it has drawn on its way.
///
///   Tween::Run(ring, 0, 1, 0.9f, &LogoRing::SetProgress).With(Ease::InOutCubic);
class LogoRing final : public Graphic {
 public:
  /// From 0, only the ball, to 1, the whole ring.
  void SetProgress(float p_share);
  /// Of the ball, as a share of its own.
  void SetBallSize(float p_share);
  void SetBallColor(const Color& p_color);

  void Draw(Quads& p_quads) override;

 private:
  float _progress = 1;
  float _ballSize = 1;
  Color _ballColor = Color::White();
};

}  // namespace orlax
