#include "sample_match/teams/TeamBody.h"

#include <algorithm>
#include <cmath>

#include "sample_match/PointPlan.h"

namespace orlax::sample {

namespace {

constexpr int s_frames = static_cast<int>(TeamPlay::Length / FrameSeconds + 0.5);
constexpr double s_after = 1.5;  // seconds of steps beyond the minute

/// A key's way between two values, by speed in metres per second.
float BySpeed(float p_speed, float p_from, float p_to, float p_slow, float p_fast) {
  return LerpUnclamped(p_slow, p_fast, SmoothStep(0, 1, (p_speed - p_from) / (p_to - p_from)));
}

}  // namespace

TeamBody::TeamBody(const TeamPlay& p_play, int p_player)
    : _play(p_play),
      _player(p_play.players[static_cast<std::size_t>(p_player)]),
      _index(p_player),
      _keepsGoal(_player.isGoalkeeper && p_play.gait == TeamPlay::Gait::Skate) {
  PlanSteps();
  PlanHeights();
}

void TeamBody::PlanSteps() {
  const float size = _player.body.Size();
  if (_play.gait == TeamPlay::Gait::Skate) {
    float strides = 0;
    for (int frame = 0; frame < s_frames; ++frame) {
      const float speed = _play.At(_index, frame * FrameSeconds).velocity.Length();
      strides += BySpeed(speed, 0.5f, 7, 0.25f, 1.25f) * static_cast<float>(FrameSeconds);
      _strides.push_back(strides);
    }
    const float whole = std::max(std::round(strides), 1.0f);  // so that the minute goes over into itself
    for (float& stride : _strides) stride *= whole / strides;
    return;
  }

  const auto spot = [&](int p_foot, double p_time) {
    const TeamPlay::Moment moment = _play.At(_index, p_time);
    const float speed = moment.velocity.Length(), angle = moment.facing * DegreesToRadians;
    const Vector3 ahead{std::cos(angle), 0, std::sin(angle)}, right{ahead.z, 0, -ahead.x};
    const float width = BySpeed(speed, 0.4f, 5, 0.17f, 0.055f) * (p_foot == 0 ? size : -size);
    Footwork::Step step{};
    step.to = moment.place + right * width + ahead * (0.05f * size);
    step.yaw = moment.facing + (p_foot == 0 ? -1.0f : 1.0f) * BySpeed(speed, 0.4f, 3, 12, 2);
    return step;
  };
  // Each step depends on the last one. After two minutes every minute begins as it ends, since whoever has stood for a
  // moment sets off alike each time.
  constexpr double start = -2 * TeamPlay::Length;
  std::array<double, 2> free{start, start};  // from when a foot may leave the ground
  std::array<Footwork::Step, 2> last{spot(0, start), spot(1, start)};
  for (const int foot : {0, 1})
    _footwork.start[static_cast<std::size_t>(foot)] = {.ball = last[static_cast<std::size_t>(foot)].to,
                                                       .yaw = last[static_cast<std::size_t>(foot)].yaw};
  double landing = start;
  for (int foot = 0; landing < TeamPlay::Length + s_after; foot = 1 - foot) {
    const auto index = static_cast<std::size_t>(foot);
    // Whoever sets off is quick with his first step.
    const float speed =
        std::max(_play.At(_index, landing + 0.1).velocity.Length(), _play.At(_index, landing + 0.35).velocity.Length());
    const Footwork::Step now = spot(foot, landing + 0.25);
    const bool isClose =
        Distance(now.to, last[index].to) < 0.16f && std::abs(DeltaAngle(now.yaw, last[index].yaw)) < 25;
    if (speed < 0.35f && isClose) {
      constexpr double apart = 0.1;  // moments that are the same ones in each minute
      const double moment = std::floor(landing / apart + 1.001);
      landing = moment * apart;
      foot = static_cast<int>(moment) & 1;
      continue;
    }
    // The faster, the more steps, and the shorter each stands: legs are only so long.
    constexpr double shortestSwing = 0.17;
    const double between = 1 / (1.7 + 0.37 * speed);
    double stands = std::min({0.6, 0.72 / (speed + 0.01), 2 * between - shortestSwing});
    landing += between;
    // Who sets off would stretch his leg to where he is only going to be.
    const float longest = 0.36f * size;
    const float ahead = Distance(_play.At(_index, landing).place, _play.At(_index, landing + stands * 0.5).place);
    if (ahead > longest) stands *= longest / ahead;
    Footwork::Step step = spot(foot, landing + stands * 0.5);
    step.land = landing;
    step.lift = std::min(std::max(free[index], landing - (2 * between - stands)), landing - shortestSwing * 0.8);
    step.height = BySpeed(speed, 0.6f, 7, 0.05f, 0.30f);
    step.heel = BySpeed(speed, 0.6f, 6, 22, 75);
    free[index] = landing + stands;
    last[index] = step;
    _footwork.steps[index].push_back(step);
  }
}

/// Each skate glides below the body; in turn one pushes out and back.
std::array<Foot, 2> TeamBody::SkatesAt(double p_time) const {
  const TeamPlay::Moment moment = _play.At(_index, p_time);
  const float speed = moment.velocity.Length(), size = _player.body.Size();
  const float angle = moment.facing * DegreesToRadians;
  const Vector3 ahead{std::cos(angle), 0, std::sin(angle)}, right{ahead.z, 0, -ahead.x};
  const double frame = TeamPlay::Within(p_time) / FrameSeconds;
  const float stride = _strides[std::min(static_cast<std::size_t>(frame), _strides.size() - 1)];
  const float push = BySpeed(speed, 0.4f, 5, 0, 1), save = _play.Doing(_index, TeamPlay::Act::Save, p_time);
  const float width = _keepsGoal ? 0.27f + 0.17f * save : 0.17f;
  std::array<Foot, 2> feet;
  for (const int i : {0, 1}) {
    const float side = i == 0 ? 1.0f : -1.0f;
    const float phase = std::sin((stride + static_cast<float>(i) * 0.5f) * 2 * Pi);
    const float out = std::max(phase, 0.0f) * push;
    Foot& foot = feet[static_cast<std::size_t>(i)];
    foot.ball = moment.place + right * (side * (width + 0.26f * out) * size) +
                ahead * ((0.10f - 0.42f * out - 0.34f * save) * size);
    const float raised = std::max(-phase, 0.0f) * push;
    foot.ball.y = 0.05f + 0.06f * raised;  // the blade is below it
    foot.yaw = moment.facing - side * (6 + 26 * out + 40 * save);
    foot.heel = 14 * out + 50 * save;
    foot.weight = 1 - 0.4f * raised;
  }
  return feet;
}

Pose TeamBody::PoseAt(double p_time) const {
  const TeamPlay::Moment moment = _play.At(_index, p_time);
  const float speed = moment.velocity.Length();
  const BodyAxes body = BodyAxes::Facing(moment.facing, _player.body.isLeftHanded);
  const float forward = Dot(moment.velocity, body.ahead);
  const bool isSkating = _play.gait == TeamPlay::Gait::Skate;
  const float run = SmoothStep(0, 1, (speed - 1.2f) / 2.8f);

  Pose pose;
  pose.crouch = LerpUnclamped(0.02f, 0.055f, run);
  pose.lean = 3 + std::min(forward, 7.0f) * 1.6f;
  pose.stanceWidth = LerpUnclamped(0.34f, 0.12f, run);
  // Arms hang while he stands, and are bent while he runs.
  pose.hand = LerpUnclamped(Vector3{0.25f, -0.60f, 0.07f}, Vector3{0.21f, -0.36f, 0.20f}, run);
  // Who guards somebody bends his knees and spreads his arms.
  const float guards = _play.GuardsAt(_index, p_time) * (1 - run);
  pose.crouch += 0.10f * guards;
  pose.lean += 9 * guards;
  pose.hand = LerpUnclamped(pose.hand, {0.44f, -0.22f, 0.26f}, guards);
  pose.offHand = {-pose.hand.x, pose.hand.y, pose.hand.z};
  pose.armSwing = LerpUnclamped(0.7f, 1.15f, run) * SmoothStep(0, 1, speed / 1.2f);
  pose.elbowOut = LerpUnclamped(0.25f, 0.45f, run);
  pose.gaze = 0.85f;
  if (isSkating) {
    pose.crouch = LerpUnclamped(0.10f, 0.20f, run);
    pose.lean = LerpUnclamped(16, 38, run);
    pose.hand = {0.10f, -0.40f, 0.30f};
    pose.armSwing = 0;
  }
  const auto clock = static_cast<float>(p_time + _index * 1.7);
  const float breath = std::sin(clock * 2 * Pi * 0.25f);
  pose.tilt += breath * 0.8f;
  pose.hand.y += breath * 0.008f;
  pose.offHand.y += breath * 0.008f;

  if (_keepsGoal) {
    pose.crouch = 0.17f;
    pose.lean = 26;
  }
  Act(pose, p_time);
  return pose;
}

Stance TeamBody::StanceAt(double p_time) const {
  const double time = TeamPlay::Within(p_time);
  const TeamPlay::Moment moment = _play.At(_index, time);
  Stance stance;
  stance.root = moment.place;
  stance.facing = moment.facing;
  if (_play.gait == TeamPlay::Gait::Skate) {
    stance.feet = SkatesAt(time);
    return stance;
  }
  stance.feet = _footwork.At(time);
  stance.rise = _footwork.RiseAt(time) * _player.body.Size();
  Act(stance, time);
  return stance;
}

void TeamBody::PlanHeights() {
  const bool isSkating = _play.gait == TeamPlay::Gait::Skate;
  std::vector<float> heights(s_frames);
  for (int frame = 0; frame < s_frames; ++frame) {
    const double time = frame * FrameSeconds;
    heights[static_cast<std::size_t>(frame)] = HipsHeight(_player.body, PoseAt(time), StanceAt(time));
  }
  // The lowest height nearby, smoothed, as no leg finds that too high.
  constexpr int reach = 2;
  const auto at = [&](int p_frame) { return heights[static_cast<std::size_t>((p_frame + s_frames) % s_frames)]; };
  _heights.resize(heights.size());
  for (int frame = 0; frame < s_frames; ++frame) {
    float sum = 0;
    for (int i = -reach; i <= reach; ++i) sum += std::min({at(frame + i - 1), at(frame + i), at(frame + i + 1)});
    // A foot that is left behind comes along rather than pull its owner to his knees.
    const Pose pose = PoseAt(frame * FrameSeconds);
    const float lowest = (Body::HipHeight - std::max(isSkating ? 0.30f : 0.17f, pose.crouch)) * _player.body.Size();
    _heights[static_cast<std::size_t>(frame)] = std::max(sum / (2 * reach + 1), lowest);
  }
}

SampleFrame::Person TeamBody::At(double p_time, Vector3 p_lookAt) const {
  Stance stance = StanceAt(p_time);
  stance.lookAt = p_lookAt;
  const double frame = TeamPlay::Within(p_time) / FrameSeconds;
  stance.hipsHeight = _heights[static_cast<std::size_t>(std::lround(frame)) % _heights.size()];
  Pose pose = PoseAt(p_time);
  const bool hasStick = _play.carry == TeamPlay::Carry::Stick;
  hasStick ? TakeStick(pose, stance, p_time) : TakeBall(pose, stance, p_time);
  SampleFrame::Person person = MakeFigure(_player.body, pose, stance, false);
  if (hasStick) AddStick(person, p_time);
  person.speed = _play.At(_index, p_time).velocity.Length();
  return person;
}

}  // namespace orlax::sample
