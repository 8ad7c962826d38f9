/*
 * Works out where a player faces over time and how far his hips turn when he runs. The way has to
 * be there first, since the poses are planned from it and the turns follow its velocities.
 */
#include "sample_match/BodyPlan.h"

namespace orlax::sample {

BodyPlan::BodyPlan(const Athlete& p_athlete, const PointPlan& p_plan, int p_player)
    : athlete(p_athlete),
      plan(p_plan),
      player(p_player),
      way(p_plan, p_player),
      poses(PlanPoses(p_plan, p_player, p_athlete, way)) {
  PlanTurns();
}

void BodyPlan::PlanTurns() {
  const float net = plan.halves[player] < 0 ? 0.0f : 180.0f;
  turns.Add(0, {net});
  const double walksFrom = plan.walksFrom[player];
  turns.Add(walksFrom - 0.2, {net});

  // Walkers face where they go, and turn a little before they get there.
  float facing = net;
  // Adds the shorter difference to the last angle, so 180 to -90 is stored as 270 and nobody spins
  // the long way round.
  const auto turnTo = [&](double p_time, float p_degrees) {
    facing += DeltaAngle(facing, p_degrees);
    turns.Add(p_time, {facing});
  };
  const double end = plan.length;
  const bool sits = plan.sitsUntil[player] > 0;
  for (double time = walksFrom + 0.35; time < end - 1.2; time += 0.3) {
    if (sits && time > plan.sitsFrom[player] - 0.9 && time < plan.sitsUntil[player] + 0.4) {
      turnTo(plan.sitsFrom[player] - 0.15, -90);
      time = plan.sitsUntil[player] + 0.4;
      turnTo(time, -90);
      continue;
    }
    // Looks 0.15 s ahead; at 0.5 m/s or less the last direction stays.
    const Vector3 velocity = way.Velocity(time + 0.15);
    if (velocity.Length() > 0.5f) turnTo(time, YawOf(velocity));
  }
  const Vector3 place = way.At(end);
  const float last = facing;
  turnTo(end - 0.9, place.x < 0 ? 0.0f : 180.0f);
  // A long way round takes a moment more.
  if (std::abs(facing - last) > 60) {
    const float rest = facing;
    facing = last;
    turns.Add(end - 0.9, {rest});
  }
  turns.Finish();
}

std::pair<float, float> BodyPlan::RunTurn(double p_time) const {
  const Vector3 velocity = way.Velocity(p_time);
  const BodyAxes body = AxesAt(p_time);
  const float aside = Dot(velocity, body.side), ahead = Dot(velocity, body.ahead);
  // Running sideways at 4 m/s gives atan2(4, 0.4), or 84 degrees; the 0.4 keeps slow steps from
  // turning the hips much. Backward, up to 40 % is taken off.
  const float turn = std::atan2(aside, std::abs(ahead) + 0.4f) * RadiansToDegrees;
  return {ahead < 0 ? turn * (1 - Clamp01(-ahead / 3) * 0.4f) : turn,
          SmoothStep(0, 0.85f, (velocity.Length() - 1.7f) / 2.3f)};
}

}  // namespace orlax::sample
