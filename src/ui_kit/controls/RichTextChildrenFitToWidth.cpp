/*
 * Turns wrapping off and lets each label shrink from its present size, passing over those that
 * already size themselves.
 */
#include "ui_kit/controls/RichTextChildrenFitToWidth.h"

#include "engine/interface/Label.h"

namespace orlax {

void RichTextChildrenFitToWidth::Refresh() {
  for (const auto& label : Object().GetComponentsInTree<Label>(true)) {
    if (label->Format().autoSize) continue;
    label->SetWrap(false);
    // A label that is already below the limit gets its own size as both bounds.
    label->SetAutoSize(std::min(_minFontSize, label->Format().size), label->Format().size);
  }
}

}  // namespace orlax
