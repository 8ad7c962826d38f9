/*
 * Measures a step of the frame loop with 10,000 stepping components and 1,000 coroutines that are
 * waiting.
 */
#include "Figures.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Waits.h"
#include "engine/scene/Scenes.h"

using namespace orlax;

namespace {

struct Stepper : Component {
  void OnStep() override { ++count; }
  int count = 0;
};

Task<> WaitFor(double p_seconds) {
  co_await Seconds(p_seconds);
}

}  // namespace

int main() {
  for (int i = 0; i < 10'000; ++i) SceneObject::Create("Object").AddComponent<Stepper>();
  std::vector<Task<>> routines;
  // A million seconds, so that no wait ends while frames are measured; the vector keeps the tasks.
  for (int i = 0; i < 1'000; ++i) routines.push_back(WaitFor(1e6));
  FrameLoop::Current().Step();

  Figures figures;
  const double frame = MedianMilliseconds(500, [] { FrameLoop::Current().Step(); });
  figures.AtMost("frame with 10,000 components and 1,000 waits", frame, "ms", 0.5);
  return figures.Result();
}
