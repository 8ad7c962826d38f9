#pragma once

#include <deque>

#include "engine/maths/Gradient.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace orlax {

class LineRenderer;

/// Draws the way that an object took lately, in the scene or within the object's parent: on a flat pitch the trail
/// moves along with the pitch.
///
///   trail.SetObjToFollow(ball, 0.05f);
///   trail.Show();
class LocalSpaceTrail final : public Component {
 public:
  enum class TrailLimitType { None, Length, Time };

  Ref<LineRenderer> _MyLine;  // on an object of its own
  bool _UseWorldSpace = false;
  bool ReverseYZ = false;  // draws (x, y, z) at (x, z, -y), for a pitch that hangs like a picture
  TrailLimitType _trailLimitType = TrailLimitType::None;
  float _TrailLastingTime = 1;  // real seconds
  int _MaxPositions = 120;
  float _MinVertexDistance = 0.01f;

  /// A height other than 0 takes the place of the object's own. None follows this component's object.
  void SetObjToFollow(const Ref<SceneObject>& p_object, float p_overrideUp = 0);
  const Ref<SceneObject>& GetObjToFollow() const { return _ObjToFollow; }

  void Show();
  void Hide();
  /// Draws no further; what is there stays, or fades by its time.
  void StopTrail() { _activated = false; }
  /// It begins anew from where the object is in the next frame.
  void ResetTrail();

  void SetColor(const Color& p_color) { SetColorGradient(Gradient(p_color, p_color)); }
  void SetColorGradient(Gradient p_gradient);
  void SetAlpha(float p_alpha);
  float GetAlpha() const;
  void SetWidth(float p_factor);
  float GetWitdh() const;

  void OnStart() override;
  void OnLateStep() override;

 private:
  struct Point {
    Vector3 position;
    double time;  // when it was added
  };
  void AddPoint(Vector3 p_point);
  void ShowPoints();

  Ref<SceneObject> _ObjToFollow;
  std::deque<Point> _positions;  // oldest first
  Vector3 _lastPlace;            // of the followed object
  float _overrideUp = 0;
  bool _activated = false;
  bool _wasActive = false;  // the followed object, in the last frame; not after a reset
};

}  // namespace orlax
