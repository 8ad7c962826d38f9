#pragma once

#include "engine/maths/Vector.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

namespace match {
struct FootBallMatchEvent;
}

/// Marks where a shot came to the goal line. Stands in the middle of the goal, on the ground, and looks onto the pitch.
class GoalmouthPositionController final : public Component {
 public:
  // Set by the template
  Vector2 _FrameSize{7.32f, 2.44f};
  Ref<SceneObject> _PositionRoot;  // the mark's place
  Ref<SceneObject> _GoalObject, _OnTargetObject, _OffTargetObject;

  /// False when nobody knows where: of a blocked shot, for example.
  bool Show(const match::FootBallMatchEvent& p_event);
  void Hide();
  SceneObject& PositionTransform() const { return *_PositionRoot; }
};

}  // namespace orlax
