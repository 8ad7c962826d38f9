#include <epoxy/gl.h>

#include "Figures.h"
#include "OpenedMatch.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "screens/View.h"

using namespace orlax;

namespace {

/// Stands in the place of the match's own camera work.
struct Hand final : Component {
  static constexpr int StepOrder = 1;
  float turn = 0;  // metres to the side
  void OnLateStep() override { Look(*Camera::Main(), {{-28.5f, 9.5f, turn}, {-1.6f, 0, 0}, 29.5f, 42}); }
};

}  // namespace

/// A rally, drawn as the application does and drawn whole: everything anew, with smooth edges. In turns, so that a busy
/// machine slows both.
int main() {
  Figures figures;
  OpenedMatch match(MatchView::Side);
  auto& hand = SceneObject::Create("Hand").AddComponent<Hand>();
  Drawing& drawing = Drawing::Current();
  drawing.Start();

  // The ball's trail takes a frame to settle, and news of the match may come in between.
  const auto settled = [&] {
    Image before, now = drawing.Capture();
    do {
      before = std::move(now);
      match.Step(0);
      now = drawing.Capture();
    } while (now.pixels != before.pixels);
    return now;
  };
  int different = 0;
  const auto compare = [&](const char* p_name, float p_speed, double p_bar) {
    std::vector<double> ours, whole;
    for (int frame = 0; frame < 80; ++frame) {
      hand.turn += p_speed;
      drawing.edgesInMotion = Drawing::InMotion::Rough;
      const double time = MedianMilliseconds(1, [&] {
        match.Step();
        glFinish();
      });
      const Image picture = p_speed == 0 ? settled() : Image();
      hand.turn += p_speed;
      drawing.edgesInMotion = Drawing::InMotion::Smooth;
      drawing.DrawAllAnew();
      const double wholeTime = MedianMilliseconds(1, [&] {
        match.Step(0);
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
  return figures.Result();
}
