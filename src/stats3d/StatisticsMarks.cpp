/*
 * Gathers marks as quads in two batches, one lying on the court and one standing on it, and leaves
 * their movement to the shader, which gets a delay with each vertex and a common `_Age` through
 * the materials. A round begins with `Clear` or `Renew`, goes on with the Add methods and ends
 * with `Come`, which reports both batches as changed and starts the clock. `Count` has to run
 * before the quads of a ball are added, since they take their start from `_delay`.
 */
#include "stats3d/StatisticsMarks.h"

#include <algorithm>
#include <utility>

namespace orlax {

namespace {

// The first ball comes at once and the last one not much later, however many there are.
constexpr float s_pause = 0.004f, s_last = 0.45f, s_duration = 0.3f;

}  // namespace

StatisticsMarks::StatisticsMarks() {
  castsShadow = false;
  auto ground = Material::Create("StatisticsMarks");
  ground->state.depthWrite = false;
  auto standing = Material::Create("StatisticsMarks");
  // One queue later than the ground, so that balls and sticks are drawn over it.
  ++standing->state.queue;
  SetMaterial(ground, 0);
  SetMaterial(standing, 1);
}

void StatisticsMarks::Clear() {
  _ground.Clear();
  _standing.Clear();
  _balls.clear();
  _ballsBefore.clear();
  _newBalls = 0;
  _delay = 0;
}

void StatisticsMarks::Renew() {
  // Taken out first, because `Clear` empties `_balls` and `_ballsBefore` alike.
  std::vector<Vector3> before = std::move(_balls);
  Clear();
  _ballsBefore = std::move(before);
}

void StatisticsMarks::Count(Vector3 p_ball) {
  const bool isNew = std::ranges::find(_ballsBefore, p_ball) == _ballsBefore.end();
  // New balls start 0.004 s apart: the first at 0, the 101st at 0.4 and, from the 114th on,
  // together at 0.45. A ball that was there before gets -0.3, a whole duration in the past, so it
  // has already arrived when the age is 0.
  _delay = isNew ? std::min(s_pause * static_cast<float>(_newBalls++), s_last) : -s_duration;
  _balls.push_back(p_ball);
}

void StatisticsMarks::Add(Batch& p_batch, Kind p_kind, Vector3 p_place, const Color& p_color, const Vector4& p_size) {
  const float delay = p_kind != Kind::Ground ? _delay : _ballsBefore.empty() ? 0 : -s_duration;
  const auto corner = [&](float p_x, float p_y) {
    BatchVertex vertex;
    vertex.position = p_place;
    vertex.color = p_color;
    // The four vertices share one position, and these corner signs alone tell them apart.
    vertex.extra0 = {p_x, p_y, static_cast<float>(p_kind), delay};
    vertex.extra1 = p_size;
    return vertex;
  };
  p_batch.AddQuad(corner(-1, -1), corner(-1, 1), corner(1, 1), corner(1, -1));
}

void StatisticsMarks::AddGround(Vector3 p_centre, Vector2 p_size, const Color& p_color) {
  Add(_ground, Kind::Ground, p_centre + Vector3{0, 0.01f, 0}, p_color, {p_size.x / 2, p_size.y / 2, 0, 0});
}

void StatisticsMarks::AddBall(Vector3 p_place, const Color& p_color) {
  constexpr float shadow = Radius * 1.7f, fall = 3;
  Count(p_place);
  // Slightly higher than the 0.01 of the ground rectangles, so that the two don't lie in the same
  // plane.
  Add(_ground, Kind::Shadow, {p_place.x, 0.015f, p_place.z}, Color::Black().WithAlpha(0.55f), {shadow, shadow, 0, 0});
  Add(_standing, Kind::Ball, {p_place.x, Radius, p_place.z}, p_color, {Radius, Radius, 0, fall});
}

void StatisticsMarks::AddPin(Vector3 p_place, const Color& p_color) {
  constexpr float foot = Radius * 1.3f;
  Count(p_place);
  Add(_ground, Kind::Shadow, {p_place.x, 0.015f, p_place.z}, p_color.WithAlpha(0.9f), {foot, foot, 0, 0});
  AddStick({p_place.x, 0, p_place.z}, p_place.y, 0.05f, p_color.WithAlpha(0.45f));
  Add(_standing, Kind::Ball, p_place, p_color, {Radius * 1.15f, Radius, 0, -p_place.y});
}

void StatisticsMarks::AddStick(Vector3 p_foot, float p_height, float p_width, const Color& p_color) {
  Add(_standing, Kind::Stick, p_foot, p_color, {p_width / 2, p_width / 2, p_height, 0});
}

void StatisticsMarks::Come() {
  _ground.Changed();
  _standing.Changed();
  const auto age = [this](float p_seconds) {
    Values(0).SetFloat("_Age", p_seconds);
    Values(1).SetFloat("_Age", p_seconds);
  };
  _coming.Kill();
  // Set at once, so that the new marks don't start from the age at which the last round ended.
  age(0);
  constexpr float all = s_last + s_duration;
  _coming = Tween::Run(*this, 0.0f, all, all, age).With(Ease::Linear);
}

Bounds StatisticsMarks::LocalBounds() const {
  return {{0, 2, 0}, {18, 2, 10}};
}

void StatisticsMarks::Draw(DrawList& p_list) {
  if (!_ground.vertices.empty()) p_list.Add(MakeItem(_ground, 0));
  if (!_standing.vertices.empty()) p_list.Add(MakeItem(_standing, 1));
}

}  // namespace orlax
