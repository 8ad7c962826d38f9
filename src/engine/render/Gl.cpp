#include "engine/render/Gl.h"

namespace orlax::gl {

namespace {
int s_context = 0;
Memory s_memory;
}  // namespace

int Context() {
  return s_context;
}

void SetContext(int p_number) {
  s_context = p_number;
}

Memory& MemoryInUse() {
  return s_memory;
}

}  // namespace orlax::gl
