#pragma once

#include "engine/scene/Component.h"

namespace orlax {

/// Has to do something again whenever the layout around it is refreshed.
class RefreshContent : public Component {
 public:
  virtual void Refresh() = 0;

  void OnEnable() override;
  void OnDisable() override;
};

/// Lays out an object and all below it within the call, so that sizes may be read in the next line. Layouts are also
/// made by themselves in each frame; this is for those who can't wait.
void RefreshLayout(SceneObject& p_object);

/// The same as a component, for a panel that others refresh.
class LayoutGroupsHelper final : public Component {
 public:
  void Refresh() { RefreshLayout(Object()); }
};

}  // namespace orlax
