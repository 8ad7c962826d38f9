/*
 * Keeps the number of the present context, which `Object` compares with its own, and the tally of
 * graphics memory. `SetContext` asks the library for the renderer's name, so a nonzero number
 * needs that context current already.
 */
#include "engine/render/Gl.h"

#include <algorithm>
#include <string_view>

namespace orlax::gl {

namespace {
int s_context = 0;
bool s_hasChip = true;
Memory s_memory;
}  // namespace

int Context() {
  return s_context;
}

void SetContext(int p_number) {
  s_context = p_number;
  const GLubyte* renderer = p_number ? glGetString(GL_RENDERER) : nullptr;
  // Without a context the last answer about the chip stays.
  if (!renderer) return;
  const std::string_view name = reinterpret_cast<const char*>(renderer);
  constexpr std::string_view withoutChip[] = {"llvmpipe", "softpipe", "SwiftShader"};
  s_hasChip = std::ranges::none_of(
      withoutChip, [&](std::string_view p_part) { return name.find(p_part) != std::string_view::npos; });
}

bool HasChip() {
  return s_hasChip;
}

Memory& MemoryInUse() {
  return s_memory;
}

}  // namespace orlax::gl
