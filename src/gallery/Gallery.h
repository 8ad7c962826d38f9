#pragma once

#include <vector>

namespace orlax {

/// The scene "gallery": pages that show what the engine draws, and a bar to go from one to the other.
namespace Gallery {

struct Page {
  const char* name;
  void (*build)();
};

const std::vector<Page>& Pages();
/// Which page the scene shows when it is built next. The first one at the start.
void Choose(int p_page);
void Build();

}  // namespace Gallery

}  // namespace orlax
