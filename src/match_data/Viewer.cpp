/*
 * Keeps one process-wide function that is asked anew for each CurrentViewer; until it is set, the
 * viewer's fields are empty.
 */
#include "match_data/Viewer.h"

#include <utility>

#include "engine/core/ProcessWide.h"

namespace orlax {

namespace {
ProcessWide<std::function<Viewer()>> s_source;
}

void SetViewer(std::function<Viewer()> p_source) {
  *s_source = std::move(p_source);
}
Viewer CurrentViewer() {
  return *s_source ? (*s_source)() : Viewer();
}

}  // namespace orlax
