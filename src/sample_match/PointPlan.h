#pragma once

#include <array>
#include <optional>
#include <vector>

#include "sample_match/BallFlight.h"
#include "sample_match/SampleMatch.h"
#include "sample_match/Strokes.h"
#include "sample_match/Way.h"

namespace orlax::sample {

/// Frames, and all moments that must fall on one, are so many seconds apart.
inline constexpr double FrameSeconds = 0.02;
inline double OnFrame(double p_time) {
  return std::round(p_time / FrameSeconds) * FrameSeconds;
}

struct PlannedStroke {
  StrokeKind kind = StrokeKind::Serve;
  int player = 0;
  double time = 0;
  Vector3 ball;  // where the strings meet it
  Vector3 root;  // where the player stands then
  int serve = 0;
  SampleShot::Spin spin = SampleShot::Spin::None;
  SampleShot::Result result = SampleShot::Result::InPlay;
  bool isLet = false;
  BallPath path;  // from this stroke on
};

/// What comes between a point and the next one.
enum class Break { None, ChangeEnds, Changeover, SetBreak };

/// Everything that happens from one moment in which both players stand at their places to the next such moment.
/// Times are seconds from the first of them.
struct PointPlan {
  int server = 0;
  std::array<int, 2> halves{-1, 1};  // the sign of x where each player stands
  bool isDeuceSide = true;
  std::vector<PlannedStroke> strokes;
  std::array<Way, 2> ways;
  std::array<bool, 2> arePartners{};  // in doubles: whether it is a side's second player who strikes, or serves
  int winner = 0;
  double rallyEnd = 0;  // the deciding bounce
  double length = 0;
  Break after = Break::None;
  std::array<double, 2> sitsFrom{}, sitsUntil{};  // on the bench, at a changeover
  std::array<double, 2> walksFrom{};
};

/// Where the players wait for a point.
struct Places {
  std::array<int, 2> halves;
  int server;
  bool isDeuceSide;
  std::array<bool, 2> areAtNet{};  // in doubles those whose partners strike
  Vector3 Of(int p_player, const std::array<Athlete, 2>& p_athletes) const;
};

// --- In RallyPlanner.cpp

/// Plays a point until one like the wanted comes out.
PointPlan PlayPoint(std::uint64_t p_seed, int p_index, const std::array<Athlete, 2>& p_athletes, const Places& p_places,
                    int p_winner);

/// What the partners of those who play a point do: each covers the net on the side that his own partner leaves open.
PointPlan CoverNet(const PointPlan& p_plan, const std::array<Athlete, 2>& p_partners, const Places& p_places);

// --- In WalkPlanner.cpp

/// The ways to the places of the next point, and how long all of it takes.
void WalkOn(PointPlan& p_plan, std::uint64_t p_seed, int p_index, const std::array<Athlete, 2>& p_athletes,
            const Places& p_next, Break p_break);

}  // namespace orlax::sample
