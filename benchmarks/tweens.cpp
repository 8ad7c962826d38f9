/*
 * Measures what 1,000 running tweens add to a step of the frame loop, in time and in allocations,
 * with the cost of an empty loop taken off the time.
 */
#include <array>

#include "Allocations.h"
#include "Figures.h"
#include "engine/animation/Tween.h"
#include "engine/loop/FrameLoop.h"

using namespace orlax;

int main() {
  FrameLoop::Current().Step();
  // Has to be measured before the tweens exist, as it is subtracted from their frame time below.
  const double empty = MedianMilliseconds(2000, [] { FrameLoop::Current().Step(); });

  std::array<SceneObject*, 1000> objects{};
  for (SceneObject*& object : objects) object = &SceneObject::Create("Object");
  for (SceneObject* object : objects) {
    Tween::To(*object, Animated::LocalPosition, {1, 2, 3}, 0.7f).With(Ease::InOutCubic).BackAndForth();
  }
  // One step outside the count, so that what the tweens take at their first frame isn't held
  // against the later ones.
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
