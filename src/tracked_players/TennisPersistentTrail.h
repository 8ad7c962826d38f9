#pragma once

#include <utility>

#include "engine/maths/Color.h"
#include "engine/scene/Component.h"
#include "tracking_api/TrackingFrame.h"

namespace orlax {

class TrackingBall;

/// Colours the ball's trail by the speed of the last shot. Stands beside a trail, on a child of the ball.
class TennisPersistentTrail final : public Component {
 public:
  /// Metres a second, from a slice to a first serve.
  struct SpeedTresholds {
    float SpeedMin = 17, SpeedInt1 = 25, SpeedInt2 = 33, SpeedInt3 = 44, SpeedMax = 56;
  };

  bool _DebugMode = false;  // colours by `_CurrentSpeed` in each frame, whatever the ball does
  Color _ColorMin = Color::White();
  Color _ColorMid = Color::White();
  Color _ColorMax = Color::White();
  SpeedTresholds _SpeedTresholds;
  float _IntensityMultColor1 = 1;
  float _IntensityMultColor2 = 1;
  float _CurrentSpeed = 0;

  /// Of the trail's start, at the ball, and of its end.
  std::pair<Color, Color> ColorsFor(float p_speed) const;

  void OnStart() override;
  void OnStep() override;

 private:
  void OnFrame(const TrackingFrame& p_frame);
  void ShowColors();

  Ref<TrackingBall> _trackingBall;
};

}  // namespace orlax
