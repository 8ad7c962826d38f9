#pragma once

#include <vector>

#include "engine/animation/Tween.h"
#include "engine/maths/Vector.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

class LineRenderer;

/// A way that is drawn from its start to its end: of a ball, a runner, or an arrow. Points are in the space of its
/// lines.
///
///   _pass->Grow(points, 0.5f, delay);
class GrowingLine final : public Component {
 public:
  // Set by the template; all but the line may be missing
  Ref<LineRenderer> _Line;
  Ref<LineRenderer> _Shadow;  // on the ground below
  Ref<LineRenderer> _Head;    // of an arrow
  float _HeadLength = 3;
  Ref<SceneObject> _Tip;  // goes with the end

  /// The points are passed at even times.
  void Grow(std::vector<Vector3> p_way, float p_seconds, float p_delay = 0);
  void Clear();
  void SetColor(const Color& p_color);

  void OnDisable() override { Clear(); }

 private:
  void Reveal(float p_share);

  std::vector<Vector3> _way;
  Tween _growing;
};

}  // namespace orlax
