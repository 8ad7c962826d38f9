#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "multisport/pitches/TeamPitch.h"

namespace orlax {

class Label;

class BasketballPitchData final : public TeamPitchData {
 public:
  // Set by the template
  Ref<SceneObject> ReplayTrackingRoot;
  Ref<SceneObject> _LeftFtLineTransform, _RightFtLineTransform;

  /// The free-throw lines: left, right.
  std::pair<Ref<SceneObject>, Ref<SceneObject>> GetFtLineTransforms() const {
    return {_LeftFtLineTransform, _RightFtLineTransform};
  }
  void SetLeftBasketsTransform(float p_x, float p_y, float p_z) {
    _leftGoalTransform->SetLocalPosition({p_x, p_y, p_z});
  }
  void SetRightBasketsTransform(float p_x, float p_y, float p_z) {
    _rightGoalTransform->SetLocalPosition({p_x, p_y, p_z});
  }
};

/// What carries a basket: with its clocks, and a net that the ball moves.
class StanchionController final : public Component {
 public:
  // Set by the template
  std::vector<Ref<Label>> _GameClocks;  // above and behind the board, to both sides
  std::vector<Ref<Label>> _ShotClocks;
  Ref<SceneObject> _Net;

  void SetGameClock(std::string_view p_text) const;
  void SetShotClock(std::string_view p_text) const;
  /// The net swings when this ball goes through it, and for no other.
  void SetBallToNet(const Ref<SceneObject>& p_ball) { _ball = p_ball; }

  void OnLateStep() override;

 private:
  Ref<SceneObject> _ball;
  float _swing = 0;  // of the net, as a share of its length
  float _swingSpeed = 0;
};

}  // namespace orlax
