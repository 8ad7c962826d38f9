#include <array>
#include <cstdlib>
#include <new>

#include "Figures.h"
#include "engine/animation/Tween.h"
#include "engine/loop/FrameLoop.h"

using namespace orlax;

namespace {
long s_allocations = 0;
}

void* operator new(std::size_t p_size) {
  ++s_allocations;
  if (void* memory = std::malloc(p_size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* p_memory) noexcept {
  std::free(p_memory);
}
void operator delete(void* p_memory, std::size_t) noexcept {
  std::free(p_memory);
}

int main() {
  FrameLoop::Current().Step();
  const double empty = MedianMilliseconds(2000, [] { FrameLoop::Current().Step(); });

  std::array<SceneObject*, 1000> objects{};
  for (SceneObject*& object : objects) object = &SceneObject::Create("Object");
  for (SceneObject* object : objects) {
    Tween::To(*object, Animated::LocalPosition, {1, 2, 3}, 0.7f).With(Ease::InOutCubic).BackAndForth();
  }
  FrameLoop::Current().Step();

  const long before = s_allocations;
  for (int i = 0; i < 100; ++i) FrameLoop::Current().Step();
  const long allocated = s_allocations - before;

  Figures figures;
  const double frame = MedianMilliseconds(2000, [] { FrameLoop::Current().Step(); });
  figures.AtMost("1,000 running tweens, for each frame", frame - empty, "ms", 0.2);
  figures.AtMost("memory taken by 1,000 tweens in 100 frames", static_cast<double>(allocated), "times", 0);
  return figures.Result();
}
