#pragma once

#include "multisport/SoftPart.h"

namespace orlax {

class Rectangle;
class TrackingPlayersController;
struct TrackingFrame;

/// Covers the ice as far as the play has been pushed lately: from the end of those who push to a line.
class IceTiltPersistentHockey final : public Component {
 public:
  // Set by the template, on the ground's canvas
  Ref<SoftPart> _IceTiltRoot;
  Ref<Rectangle> _IceTiltImage;  // its right edge is the line

  void Init(TrackingPlayersController& p_players, Vector2 p_pitchSize);
  void Release();
  void SetShown(bool p_isShown) { _isShown = p_isShown; }

  void OnLateStep() override;

 private:
  void OnFrame(const TrackingFrame& p_frame);

  Ref<TrackingPlayersController> _players;
  Vector2 _pitchSize;
  bool _isShown = false;
  float _target = 0;  // share of the rink's length, from its centre
  float _line = 0;
  float _side = 0;  // 1 when the line comes from the left; 0 at first
};

}  // namespace orlax
