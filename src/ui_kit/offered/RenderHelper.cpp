/*
 * Reorders the children of its object by their distance to the main camera, the farthest first.
 */
#include "ui_kit/offered/RenderHelper.h"

#include <algorithm>

#include "engine/loop/Waits.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

Routine RenderHelper::SortAtEndOfFrame() {
  co_await EndOfFrame();
  SortChildren();
}

void RenderHelper::SortChildren() {
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  // Collected before any child is moved, since a new sibling index would shift those still to be
  // read.
  std::vector<std::pair<float, SceneObject*>> children;
  for (int i = 0; i < Object().ChildCount(); ++i) {
    SceneObject& child = Object().Child(i);
    // Distances of 2 and 5 become -2 and -5, so the farther child sorts first and gets index 0.
    children.emplace_back(-Distance(child.Position(), camera->Object().Position()), &child);
  }
  std::ranges::stable_sort(children, {}, [](const auto& p_child) { return p_child.first; });
  for (int i = 0; i < static_cast<int>(children.size()); ++i) {
    children[static_cast<std::size_t>(i)].second->SetSiblingIndex(i);
  }
}

}  // namespace orlax
