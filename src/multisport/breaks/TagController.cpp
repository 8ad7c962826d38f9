/*
 * Writes a share and the count behind it into two labels, then refreshes the layout because both
 * texts may have changed width.
 */
#include "multisport/breaks/TagController.h"

#include "engine/interface/Label.h"
#include "engine/text/RichText.h"
#include "foundation/Extensions.h"
#include "ui_kit/controls/LayoutGroupsHelper.h"

namespace orlax {

void TagController::SetText(const std::string& p_pct, int p_successCount, int p_total) {
  // The caller's text is escaped, so it can't bring in markup of its own.
  _Pct->SetRichText(RichText::Escape(p_pct) + ChangeSize("%", SIZE_PCT));
  _Count->SetText(std::to_string(p_successCount) + "/" + std::to_string(p_total));
  _LayoutGroupsHelper->Refresh();
}

}  // namespace orlax
