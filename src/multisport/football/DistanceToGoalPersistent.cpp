/*
 * Measures the ball's distance to the attacked goal in the ground's own plane, then places a label
 * over the goal and adds two lines to the caller's list. `Init` must have found the goals first,
 * or `Update` just hides the label.
 */
#include "multisport/football/DistanceToGoalPersistent.h"

#include <tuple>

#include "court/PitchData.h"
#include "engine/core/Log.h"
#include "engine/interface/Label.h"
#include "foundation/Extensions.h"
#include "stats3d/CourtLabels.h"
#include "ui_kit/styles/Styles.h"

namespace orlax {

void DistanceToGoalPersistent::Init(const PitchData& p_pitch, float p_goalsWidth) {
  std::tie(_leftGoal, _rightGoal) = p_pitch.GetGoalTransforms();
  _HalfGoalWidth = p_goalsWidth / 2;
  if (!_leftGoal || !_rightGoal) {
    Log::Warning("[ORLAX_LOGS] No valid PitchData in DistanceToGoal persistent.", p_pitch);
  }
}

void DistanceToGoalPersistent::Update(const std::optional<Vector3>& p_ball, bool p_attacksOnLeft, bool p_isTold,
                                      std::vector<PitchLines::Line>& p_lines) {
  const auto& goal = Goal(p_attacksOnLeft);
  const auto flat = [&](Vector3 p_place) {
    const Vector3 place = _Ground->ToLocal(p_place);
    return Vector2{place.x, place.y};
  };
  const Vector2 ball = p_ball ? flat(*p_ball) : Vector2();
  const Vector2 middle = goal ? flat(goal->Position()) : Vector2();
  const float distance = (ball - middle).Length();
  // Both limits count as shown. A missing ball or goal leaves a zero vector above, which these
  // checks keep from being used.
  const bool isShown = p_ball && goal && distance >= NEAREST && distance <= FARTHEST;
  // Comes before the return so that an old label is hidden. `p_isTold` governs only the label; the
  // lines are added regardless.
  _DistanceToGoalRoot->SetActive(isShown && p_isTold);
  if (!isShown) return;

  constexpr float overBar = 3.2f;
  _Labels->Move(*_DistanceToGoalRoot, goal->Position() + Vector3{0, overBar, 0});
  _DistanceToGoalText->SetText(ToDoubleDigitsFormat(distance));
  for (const float side : {-1.0f, 1.0f}) {
    // A width of 7 puts the posts 3.5 either side of the middle.
    const Vector2 post = middle + Vector2{0, side * _HalfGoalWidth};
    p_lines.push_back({.from = post, .to = ball, .width = 0.25f, .color = Paint::Accent});
  }
}

}  // namespace orlax
