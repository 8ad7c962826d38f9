/*
 * Sums up the groups around an object by walking up its parents, and has the controls below show
 * their state anew when a group comes, goes or changes whether they can be used.
 */
#include "engine/interface/CanvasGroup.h"

#include "engine/interface/Canvas.h"
#include "engine/interface/Control.h"

namespace orlax {

void CanvasGroup::SetInteractable(bool p_interactable) {
  if (_interactable == p_interactable) return;
  _interactable = p_interactable;
  Changed();
}

void CanvasGroup::SetIgnoresParentGroups(bool p_ignores) {
  if (_ignoresParentGroups == p_ignores) return;
  _ignoresParentGroups = p_ignores;
  Changed();
}

void CanvasGroup::OnEnable() {
  Canvas::NoteChange(Object());
  Changed();
}

void CanvasGroup::OnDisable() {
  OnEnable();
}

void CanvasGroup::Changed() {
  Object().ForEachComponentInTree(false, [](Component& p_component) {
    if (auto* control = dynamic_cast<Control*>(&p_component)) control->ShowState();
  });
}

// An alpha of 0.5 within another of 0.5 gives 0.25. Disabled groups are passed over. One that
// ignores its parents still counts itself, then ends the walk.
CanvasGroup::Sum CanvasGroup::Over(const SceneObject& p_object) {
  Sum sum;
  for (const SceneObject* object = &p_object; object; object = object->Parent()) {
    const auto* group = object->FindComponent<CanvasGroup>();
    if (!group || !group->IsEnabled()) continue;
    sum.alpha *= group->_alpha;
    sum.interactable &= group->_interactable;
    sum.blocksTouches &= group->_blocksTouches && group->_alpha != 0;
    if (group->_ignoresParentGroups) break;
  }
  return sum;
}

}  // namespace orlax
