#pragma once

#include <functional>
#include <vector>

#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace orlax {

class Renderer;
struct TrackingFrame;

/// Lets the spectators follow the match: heads turn to the end where the ball is, half of them a moment later, and a
/// point ends in applause, which is the longer the more strokes it had. In breaks they look around.
///
/// Heads turn from one end to the other in a few small steps and don't follow the ball itself, and one stand follows
/// the other, because a crowd that changed in each frame would cost a whole picture each time.
class WatchingCrowd final : public Component {
 public:
  /// Their shader takes "_Eyes" and "_Applause".
  std::vector<Ref<Renderer>> Crowds;
  std::function<bool()> CanApplaud;

  void OnStart() override;
  void OnStep() override;

 private:
  void OnFrame(const TrackingFrame& p_frame);
  void OnJump();
  float EyesAfter(double p_steps) const;
  Vector4 ApplauseAfter(double p_claps) const;

  float _end = 0;  // of the court: -1 or 1; 0 until there is a ball
  float _eyesBefore = 0;
  double _ballSeenAt = 0;
  double _turnedAt = 0;  // scene time
  int _strokes = 0;
  bool _isLastStroke = false;
  double _applauseFrom = 0, _applauseUntil = 0;
};

}  // namespace orlax
