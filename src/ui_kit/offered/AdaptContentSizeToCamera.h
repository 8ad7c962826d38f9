#pragma once

#include "engine/animation/Curve.h"
#include "engine/animation/Tween.h"
#include "engine/render/CameraFollower.h"

namespace orlax {

/// Gives an object in the scene the same size on the screen, however far the main camera is.
class AdaptContentSizeToCamera final : public CameraFollower {
 public:
  /// Pixels of one unit on a screen that is 1080 pixels high; the same share of any other.
  float _TargetScreenSize = 24;
  /// More or less of it by the distance in metres.
  Curve _DistanceMultiplierCurve = Curve::Line({0, 1}, {20, 1});

  /// One more factor, at once or over 0.4 seconds.
  void SetScaleFactor(float p_factor, bool p_anim);

 private:
  void FollowCamera(const Camera& p_camera) override;

  float _scaleMultiplier = 1;
  Tween _tween;
};

}  // namespace orlax
