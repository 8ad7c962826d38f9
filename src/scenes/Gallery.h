#pragma once

#include <vector>

#include "engine/scene/Scenes.h"

namespace orlax {

/// The scene "gallery": pages that show what the engine draws. They register themselves in order of their names.
namespace Gallery {

struct Page {
  const char* name;
  void (*build)();
};

const std::vector<Page>& Pages();
/// For `./play --scene gallery --page N`.
void Build(int p_page);

}  // namespace Gallery

}  // namespace orlax
