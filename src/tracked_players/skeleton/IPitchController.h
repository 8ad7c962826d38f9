#pragma once

#include <optional>

#include "engine/maths/Vector.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Builder.h"

namespace orlax {

/// The court that tracked players stand on: a service, by the id of its instance ("3D").
class IPitchController : public IBuildable {
 public:
  using ServiceType = IPitchController;

  /// The court itself: its world scale and height matter to the avatars' materials.
  virtual Ref<SceneObject> PitchRoot() const = 0;
  /// Tracked entities live below this one; its place in the world frames the joints.
  virtual Ref<SceneObject> TrackingRoot() const = 0;
  /// Length and width of the field in scene units, with the court object's scale and without it. None without a court.
  virtual std::optional<Vector2> GetFieldSizeScaled() const = 0;
  virtual std::optional<Vector2> GetFieldSizeUnScaled() const = 0;
  /// How much the positions of a recording are shares of, along x and z: 1 for just the field.
  virtual Vector2 TrackedShare() const { return {1, 1}; }
  /// Scene units for each metre of the real court, with the court object's scale and without it.
  virtual Vector3 CalculateRatioScalePitch() const = 0;
  virtual Vector3 CalculateRatioScalePitchUnscaled() const = 0;
};

}  // namespace orlax
