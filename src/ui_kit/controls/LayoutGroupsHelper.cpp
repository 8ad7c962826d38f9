/*
 * Lays out an object at once, then runs `Refresh` on the enabled contents at or below it, which
 * sign themselves in and out of a shared list, and lays it out again if there were any.
 */
#include "ui_kit/controls/LayoutGroupsHelper.h"

#include <vector>

#include "engine/core/ProcessWide.h"
#include "engine/interface/Layout.h"

namespace orlax {

namespace {
ProcessWide<std::vector<Ref<RefreshContent>>> s_contents;  // those that are enabled
}

void RefreshContent::OnEnable() {
  s_contents->emplace_back(*this);
}

void RefreshContent::OnDisable() {
  std::erase(*s_contents, Ref<RefreshContent>(*this));
}

void RefreshLayout(SceneObject& p_object) {
  auto* element = p_object.FindComponent<Rectangle>();
  if (!element) return;
  Layout::RebuildNow(*element);
  bool isChanged = false;
  // The loop runs over a copy, since a `Refresh` that enables or disables contents changes the
  // list.
  for (const Ref<RefreshContent>& content : std::vector(*s_contents)) {
    if (!content || (&content->Object() != &p_object && !content->Object().IsBelow(p_object))) continue;
    content->Refresh();
    isChanged = true;
  }
  if (isChanged) Layout::RebuildNow(*element);
}

}  // namespace orlax
