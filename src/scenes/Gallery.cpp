#include "scenes/Gallery.h"

#include <algorithm>

#include "scenes/GalleryPages.h"

namespace orlax {

const std::vector<Gallery::Page>& Gallery::Pages() {
  static const std::vector<Page> pages{{"light", &BuildLightPage},   {"text", &BuildTextPage},
                                       {"list", &BuildListPage},     {"controls", &BuildControlsPage},
                                       {"masks", &BuildMaskPage},    {"boards", &BuildBoardsPage},
                                       {"motion", &BuildMotionPage}, {"court", &BuildCourtPage}};
  return pages;
}

void Gallery::Build(int p_page) {
  const int last = static_cast<int>(Pages().size()) - 1;
  Pages()[static_cast<std::size_t>(std::clamp(p_page, 0, last))].build();
}

}  // namespace orlax
