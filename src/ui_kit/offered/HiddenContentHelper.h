#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace orlax {

/// Switches objects and the collider of an element in a scroll view off while it is scrolled out of sight. The view is
/// the nearest object above that is called "Viewport"; without one nothing happens.
class HiddenContentHelper final : public Component {
 public:
  std::vector<Ref<SceneObject>> _ObjsToHide;

  void OnStart() override;
  void OnStep() override;

 private:
  Ref<SceneObject> _viewport;
};

}  // namespace orlax
