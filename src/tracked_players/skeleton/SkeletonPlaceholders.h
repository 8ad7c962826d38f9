#pragma once

#include <string>

#include "engine/scene/Template.h"

namespace orlax {

/// Means to look at one tracked skeleton. Filled from the scene's placeholder assets; all empty in normal use.
struct SkeletonPlaceholders {
  /// When there is an id, only that tracked person is fed, and its joints are shown as spheres.
  std::string SkeletonPlayerId;
  Template<SceneObject> SkeletonSphere;

  static SkeletonPlaceholders& Current();
};

}  // namespace orlax
