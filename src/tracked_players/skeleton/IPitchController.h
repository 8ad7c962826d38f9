#pragma once

#include "engine/maths/Vector.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

/// What tracked players ask of the court that they stand on.
class IPitchController {
 public:
  virtual ~IPitchController() = default;

  /// The court itself: its world scale and height matter to the avatars' materials.
  virtual Ref<SceneObject> PitchRoot() const = 0;
  /// Tracked entities live below this one; its place in the world frames the joints.
  virtual Ref<SceneObject> TrackingRoot() const = 0;
  /// Scene units for each metre of the real court, with the court object's scale and without it.
  virtual Vector3 CalculateRatioScalePitch() const = 0;
  virtual Vector3 CalculateRatioScalePitchUnscaled() const = 0;
};

}  // namespace orlax
