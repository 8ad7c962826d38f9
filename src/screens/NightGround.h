#pragma once

#include "engine/maths/Vector.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

enum class Sport;

/// From where the ground at night is seen. Of tennis, x runs across the court and z along it, of other sports the other
/// way round.
struct NightView {
  Vector4 camera;     // place, and angle of view
  Vector3 target;     // what it looks at
  Vector2 shift;      // of the picture, in halves of its height
  Vector4 light;      // x, z, radius and strength of the pool
  Vector4 ball = {};  // place and radius; a screen with a ball has words beside it
  float turn = 0;     // of the head, in degrees
};

/// The ground of a sport at night. Where something stands in the way, its ball tells what.
struct NightGround {
  const char* shader;
  NightView whole;      // as the match will be seen
  NightView failed;     // the ball has missed
  NightView isOut;      // it is outside: this match isn't shown
  NightView isReady;    // it lies where play begins: not long now
  NightView isFarAway;  // so is the ground: not here
};
const NightGround& NightGroundOf(Sport p_sport);

/// The ground of all screens outside the match: an element that covers its parent and takes all touches.
///
///   AddNight(screen, "Court", sport, NightGroundOf(sport).whole);
SceneObject& AddNight(SceneObject& p_parent, const char* p_name, Sport p_sport, const NightView& p_from);

}  // namespace orlax
