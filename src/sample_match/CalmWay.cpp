/*
 * Smooths a player's planned way into places, velocities and accelerations by frame. Ties say how
 * closely the frames hold to the plan; one system of equations weighs them against the
 * accelerations, and the derivatives come from the solved places.
 */
#include "sample_match/CalmWay.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace orlax::sample {

namespace {

/// How long a stray from the plan may last, in seconds: little between points and before a serve, more in a rally.
constexpr float Strict = 0.06f, Free = 0.34f;

}  // namespace

CalmWay::CalmWay(const PointPlan& p_plan, int p_player) {
  const Way& way = p_plan.ways[static_cast<std::size_t>(p_player)];
  const auto count = static_cast<std::size_t>(std::lround(p_plan.length / FrameSeconds)) + 1;
  std::vector<float> ties(count);  // how much a frame holds to the plan
  for (std::size_t i = 0; i < count; ++i) {
    const double time = static_cast<double>(i) * FrameSeconds;
    float free = 0;
    for (const PlannedStroke& stroke : p_plan.strokes) {
      // A stroke's freedom lasts until the next one and fades while that one's is already full, so
      // it doesn't dip within a rally. Before his own serve it begins only with the stroke.
      const double until = &stroke == &p_plan.strokes.back() ? p_plan.rallyEnd + 0.8 : (&stroke + 1)->time;
      const double from = stroke.time + (stroke.player == p_player && stroke.kind == StrokeKind::Serve ? 0.0 : -0.2);
      free = std::max(free, SmoothStep(0, 1, static_cast<float>((time - from) / 0.2)) *
                                SmoothStep(0, 1, static_cast<float>((until + 0.2 - time) / 0.2)));
    }
    const float stray = LerpUnclamped(Strict, Free, free) / static_cast<float>(FrameSeconds);
    // The fourth power makes strict frames hold (0.34 / 0.06)⁴, or about 1000 times, as firmly as
    // free ones.
    ties[i] = 1 / (stray * stray * stray * stray);
  }
  // At his own strokes he is all but pinned to the plan, or smoothing would take him away from the
  // ball.
  for (const PlannedStroke& stroke : p_plan.strokes) {
    if (stroke.player == p_player) ties[static_cast<std::size_t>(std::lround(stroke.time / FrameSeconds))] = 1000;
  }
  ties.front() = ties.back() = 1000;

  // The places that make the sum of squared accelerations and squared strays least: a system of equations with five
  // diagonals, of which the upper three are kept, factored as L D Lt.
  _places.resize(count);
  for (std::size_t i = 0; i < count; ++i) _places[i] = way.At(static_cast<double>(i) * FrameSeconds);
  std::vector<std::array<double, 3>> rows(count);
  std::vector<std::array<double, 2>> sums(count);
  for (std::size_t i = 0; i < count; ++i) {
    rows[i] = {ties[i], 0, 0};
    sums[i] = {_places[i].x * ties[i], _places[i].z * ties[i]};
  }
  for (std::size_t i = 0; i + 2 < count; ++i) {
    // The square of a - 2b + c adds 1, 4 and 1 to the diagonal, -2 beside it and 1 two places
    // away.
    rows[i][0] += 1;
    rows[i + 1][0] += 4;
    rows[i + 2][0] += 1;
    rows[i][1] -= 2;
    rows[i + 1][1] -= 2;
    rows[i][2] += 1;
  }
  for (std::size_t i = 0; i < count; ++i) {
    // Has to be a copy, as the row is overwritten with its shares while these values are still
    // needed.
    const auto [diagonal, first, second] = rows[i];
    for (const std::size_t below : {std::size_t{1}, std::size_t{2}}) {
      if (i + below >= count) continue;
      const double share = (below == 1 ? first : second) / diagonal;
      rows[i + below][0] -= share * (below == 1 ? first : second);
      if (below == 1) rows[i + 1][1] -= share * second;
      for (const int axis : {0, 1}) sums[i + below][axis] -= share * sums[i][axis];
      rows[i][below] = share;
    }
  }
  // Goes backward, since a place needs the two finished ones after it.
  for (std::size_t i = count; i-- > 0;) {
    for (const int axis : {0, 1}) {
      sums[i][axis] /= rows[i][0];
      if (i + 1 < count) sums[i][axis] -= rows[i][1] * sums[i + 1][axis];
      if (i + 2 < count) sums[i][axis] -= rows[i][2] * sums[i + 2][axis];
    }
    _places[i] = {static_cast<float>(sums[i][0]), 0, static_cast<float>(sums[i][1])};
  }

  constexpr auto frame = static_cast<float>(FrameSeconds);
  _velocities.resize(count);
  _accelerations.resize(count);
  // The first and last frame lack a neighbour and keep what `resize` gave them.
  for (std::size_t i = 1; i + 1 < count; ++i) {
    _velocities[i] = (_places[i + 1] - _places[i - 1]) / (2 * frame);
    _accelerations[i] = (_places[i + 1] - _places[i] * 2 + _places[i - 1]) / (frame * frame);
  }
}

Vector3 CalmWay::Between(double p_time, const std::vector<Vector3>& p_values) {
  const double frame = std::clamp(p_time / FrameSeconds, 0.0, static_cast<double>(p_values.size() - 1));
  // The last frame is reached from the one before it with a share of 1, so there have to be at
  // least two values.
  const auto before = std::min(static_cast<std::size_t>(frame), p_values.size() - 2);
  return LerpUnclamped(p_values[before], p_values[before + 1], static_cast<float>(frame - static_cast<double>(before)));
}

}  // namespace orlax::sample
