#pragma once

#include <optional>
#include <vector>

#include "multisport/football/PitchLines.h"

namespace orlax {

class CourtLabels;
class Label;
class PitchData;

/// How far the ball is from the goal that is attacked, with lines from the posts to the ball.
class DistanceToGoalPersistent final : public Component {
 public:
  static constexpr float NEAREST = 5, FARTHEST = 30;  // metres; only between them it is shown

  // Set by the template
  Ref<SceneObject> _DistanceToGoalRoot;  // stands over the goal, on the canvas of the labels
  Ref<Label> _DistanceToGoalText;
  Ref<CourtLabels> _Labels;
  Ref<SceneObject> _Ground;  // the canvas of the lines

  /// Without goals it says so in the log, and shows nothing.
  void Init(const PitchData& p_pitch, float p_goalsWidth);
  /// The goal at that end; none before `Init`.
  const Ref<SceneObject>& Goal(bool p_isLeft) const { return p_isLeft ? _leftGoal : _rightGoal; }

  /// Each frame: adds the lines, and may say how far it is. Without a ball there is nothing to see.
  void Update(const std::optional<Vector3>& p_ball, bool p_attacksOnLeft, bool p_isTold,
              std::vector<PitchLines::Line>& p_lines);

 private:
  Ref<SceneObject> _leftGoal, _rightGoal;
  float _HalfGoalWidth = 0;
};

}  // namespace orlax
