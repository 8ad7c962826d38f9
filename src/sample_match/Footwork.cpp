/*
 * Works out where two feet are at a moment from a list of planned steps, without keeping anything
 * between calls. Both methods search each foot's steps by lift time, so these must be sorted by it
 * and must not overlap. A foot is then either in the air within the last step that began, or
 * standing where that step ended, or at its start.
 */
#include "sample_match/Footwork.h"

#include <algorithm>

namespace orlax::sample {

namespace {

// Clamps first, so shares outside 0 to 1 hold the end values. Speed and acceleration are 0 at both
// ends, which keeps movements from jerking.
float Ease(float p_share) {
  const float t = Clamp01(p_share);
  return t * t * t * (t * (t * 6 - 15) + 10);
}

}  // namespace

std::array<Foot, 2> Footwork::At(double p_time) const {
  std::array<Foot, 2> feet;
  for (int i : {0, 1}) {
    const auto& way = steps[i];
    const auto next = std::upper_bound(way.begin(), way.end(), p_time,
                                       [](double p_at, const Step& p_step) { return p_at < p_step.lift; });
    Foot& foot = feet[i];
    const bool hasStepped = next != way.begin();
    const Step* last = hasStepped ? &*(next - 1) : nullptr;
    foot.ball = last ? last->to : start[i].ball;
    foot.yaw = last ? last->yaw : start[i].yaw;
    if (last && p_time < last->land) {
      // A step stores just its target, so its origin is the previous step's target, or the start
      // for the first step.
      const Vector3 from = next - 1 == way.begin() ? start[i].ball : (next - 2)->to;
      const float yaw = next - 1 == way.begin() ? start[i].yaw : (next - 2)->yaw;
      const auto t = static_cast<float>((p_time - last->lift) / (last->land - last->lift));
      const float share = Ease(t);
      foot.ball = LerpUnclamped(from, last->to, share);
      foot.ball.y = last->height * std::pow(std::sin(t * Pi), 2.0f);
      foot.yaw = yaw + DeltaAngle(yaw, last->yaw) * share;
      // The lifted heel is down again at 0.8 of the way. Meanwhile the toes rise by up to 10
      // degrees, most at 0.725, and less for steps lower than 0.06.
      foot.heel = last->heel * (1 - Ease(t / 0.8f)) - 10 * std::pow(std::sin(Clamp01((t - 0.45f) / 0.55f) * Pi), 2.0f) *
                                                          std::min(last->height / 0.06f, 1.0f);
      // Weight leaves in the first quarter of the flight and returns in the last, so it is 0 from
      // 0.25 to 0.75.
      foot.weight = 1 - Ease(t / 0.25f) * Ease((1 - t) / 0.25f);
    } else if (next != way.end()) {
      // The heel comes up before the foot does.
      const double landed = last ? last->land : 0.0;
      // At most 0.6 of the standing time, so the roll starts after landing. It reaches the full
      // heel angle at lift, where the flight takes over without a jump.
      const double roll = std::min(0.30, (next->lift - landed) * 0.6);
      foot.heel = next->heel * Ease(static_cast<float>((p_time - next->lift + roll) / roll));
    }
  }
  return feet;
}

float Footwork::RiseAt(double p_time) const {
  float rise = 0;
  for (int i : {0, 1}) {
    const auto& way = steps[i];
    auto next = std::upper_bound(way.begin(), way.end(), p_time,
                                 [](double p_at, const Step& p_step) { return p_at < p_step.lift; });
    // Runners sink into each step; the faster the steps, the deeper.
    if (next != way.begin() && next != way.end()) {
      const Step& last = *(next - 1);
      const double stands = next->lift - last.land;
      // Stands of half a second or longer cause no sinking.
      if (p_time > last.land && stands < 0.5)
        rise -= Bump(p_time, last.land, next->lift) * std::min(last.height * 0.25f, 0.04f);
    }
  }
  return rise;
}

}  // namespace orlax::sample
