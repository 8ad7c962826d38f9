#pragma once

#include <vector>

#include "engine/animation/Curve.h"
#include "engine/animation/Tween.h"
#include "engine/maths/Color.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace orlax {

class Label;
class Picture;
class Rectangle;

/// The area that a team covers, on a canvas that lies on the ground, and how wide it stands.
class TacticalSquare final : public Component {
 public:
  static constexpr float PADDING = 2, MARGIN = 4;  // metres on each side, and more in all
  static constexpr float LEAST_SPREAD = 15;        // metres; smaller ones aren't shown

  static constexpr float ROOM_FOR_TEXT = 14;  // metres that the line needs, to go around its text

  // Set by the template
  Ref<Picture> _BoxRect;
  Ref<Rectangle> _LineDistance;  // below the box, as long as the team stands wide
  Ref<Label> _TextSizeArea;
  Curve _CurveAnimation = Curve::EaseInOut();

  void ShowTacticalArea(bool p_isShown);
  /// Opens anew, for the other team.
  void SwitchTeam();
  /// Each frame: where the team's players stand, in the canvas.
  void SetPlayersForArea(const std::vector<Vector2>& p_places, const Color& p_teamColor);

 private:
  void Open(float p_seconds);

  bool _isShown = false;
  float _opened = 1;  // share of the width
  Tween _opening;
};

}  // namespace orlax
