#include <epoxy/gl.h>

#include <cmath>
#include <thread>

#include "Figures.h"
#include "engine/core/ProcessWide.h"
#include "engine/files/Files.h"
#include "engine/loop/Clock.h"
#include "engine/loop/FrameLoop.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scenes.h"
#include "scenes/MatchScene.h"
#include "scenes/View.h"

using namespace orlax;

namespace {

/// Stands in the place of the match's own camera work.
struct Hand final : Component {
  float turn = 0;  // metres to the side
  void OnLateStep() override { Look(*Camera::Main(), {{-28.5f, 9.5f, turn}, {-1.6f, 0, 0}, 29.5f, 42}); }
};

}  // namespace

/// A rally, drawn as the application does and drawn whole: everything anew, with smooth edges. In turns, so that a busy
/// machine slows both.
int main() {
  Files::SetAssetFolder(ORLAX_ASSETS);
  static ManualClock clock;
  Time::UseClock(clock);
  Figures figures;
  const MatchScene& match = MatchScene::Build({.startSeconds = 1526});
  auto& hand = SceneObject::Create("Hand").AddComponent<Hand>();
  const auto step = [&](double p_seconds) {
    clock.Advance(p_seconds);
    FrameLoop::Current().Step();
  };
  while (match.IsLoading()) {
    step(1.0 / 60);
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
  Drawing& drawing = Drawing::Current();
  drawing.Start();

  int different = 0;
  const auto compare = [&](const char* p_name, float p_speed, double p_bar) {
    std::vector<double> ours, whole;
    for (int frame = 0; frame < 80; ++frame) {
      hand.turn += p_speed;
      drawing.edgesInMotion = Drawing::InMotion::Rough;
      const double time = MedianMilliseconds(1, [&] {
        step(1.0 / 60);
        glFinish();
      });
      const Image picture = p_speed == 0 ? drawing.Capture() : Image();
      hand.turn += p_speed;
      drawing.edgesInMotion = Drawing::InMotion::Smooth;
      drawing.DrawAllAnew();
      const double wholeTime = MedianMilliseconds(1, [&] {
        step(0);
        glFinish();
      });
      if (p_speed == 0) different += drawing.Capture().pixels != picture.pixels;
      if (frame < 10) continue;
      ours.push_back(time);
      whole.push_back(wholeTime);
    }
    std::ranges::sort(ours);
    std::ranges::sort(whole);
    std::printf("  %.1f ms beside %.1f ms\n", ours[ours.size() / 2], whole[whole.size() / 2]);
    figures.AtMost(p_name, ours[ours.size() / 2] / whole[whole.size() / 2], "x", p_bar);
  };
  compare("picture of the match, camera stands, beside a whole one", 0, 0.5);
  compare("the same while the camera moves", 0.02f, 0.6);
  figures.AtMost("pictures that differ from whole ones while it stands", different, "", 0);
  ResetProcessWideState();
  return figures.Result();
}
