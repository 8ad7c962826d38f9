/*
 * Builds pins and flights once as vertices that carry their own times; after that, a frame only
 * sets ages and lengths of time for the materials. `_start` is the zero of the pins' clock and
 * `_flightsFrom` that of the flights, which all repeat together.
 */
#include "multisport/basketball/ShotFlights.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/loop/Clock.h"

namespace orlax {

namespace {

constexpr float s_fadeIn = 0.3f;  // seconds of a pin
constexpr int s_steps = 24;       // of a flight

}  // namespace

ShotFlights::ShotFlights() {
  castsShadow = false;
  SetMaterial(Material::Create("ShotPins"), 0);
  SetMaterial(Material::Create("ShotFlights"), 1);
}

void ShotFlights::Start() {
  Clear();
  _start = Time::Now();
  // Infinity means that no flight has been added yet, so the first one sets the time.
  _flightsFrom = std::numeric_limits<double>::infinity();
  OnLateStep();
}

void ShotFlights::Clear() {
  _pins.Clear();
  _flights.Clear();
  _flightCount = 0;
}

void ShotFlights::AddPin(Vector3 p_place, const Color& p_color, bool p_isFull, bool p_isNew) {
  constexpr float longAgo = -1;
  // One second before the start is longer than the fade-in takes, so old pins are complete at
  // once.
  const float comes = p_isNew ? static_cast<float>(Time::Now() - _start) : longAgo;
  const auto corner = [&](float p_x, float p_y) {
    BatchVertex vertex;
    vertex.position = p_place;
    vertex.color = p_color;
    vertex.extra0 = {p_x, p_y, p_isFull ? 1.0f : 0.0f, comes};
    return vertex;
  };
  _pins.AddQuad(corner(-1, -1), corner(-1, 1), corner(1, 1), corner(1, -1));
}

// The height comes from `YCurve` alone; the y of both places isn't used.
void ShotFlights::AddFlight(Vector3 p_from, Vector3 p_to, const Color& p_color) {
  if (Duration <= 0) return;
  // The earlier time wins: begun at 10.3, flights cleared and added again at 15 keep 10.3 and
  // their rhythm.
  if (_flightCount++ == 0) _flightsFrom = std::min(_flightsFrom, Time::Now() + s_fadeIn);
  const auto at = [&](float p_share) {
    const float way = std::clamp(XZCurve.At(p_share), 0.0f, 1.0f);
    return Vector3{Lerp(p_from.x, p_to.x, way), YCurve.At(p_share), Lerp(p_from.z, p_to.z, way)};
  };
  for (int step = 0; step <= s_steps; ++step) {
    const float share = static_cast<float>(step) / s_steps;
    constexpr float little = 0.01f;
    // The direction is taken from points just before and after, held within the curves' range at
    // both ends.
    const Vector3 way = at(std::min(share + little, 1.0f)) - at(std::max(share - little, 0.0f));
    BatchVertex vertex;
    vertex.position = at(share);
    vertex.color = p_color;
    vertex.extra1 = {share * Duration, way.Length() / (2 * little * Duration), 0, 0};
    for (const float side : {-1.0f, 1.0f}) {
      vertex.extra0 = {way.x, way.y, way.z, side};
      _flights.vertices.push_back(vertex);
    }
    if (step == 0) continue;
    const auto last = static_cast<std::uint32_t>(_flights.vertices.size()) - 1;
    // Joins the last two pairs by two triangles: after the second pair, `last` is 3 and the
    // indices are 0, 1, 2 and 2, 1, 3.
    for (const std::uint32_t back : {3u, 2u, 1u, 1u, 2u, 0u}) _flights.indices.push_back(last - back);
  }
  _flights.Changed();
}

void ShotFlights::OnLateStep() {
  const double now = Time::Now();
  Values(0).SetFloat("_Age", static_cast<float>(now - _start));
  Values(0).SetFloat("_FadeIn", s_fadeIn);
  constexpr double notYet = -100;
  // With one second each of flight and delay, 2.5 seconds after the beginning give an age of 0.5.
  // The check before it also keeps infinity out of `fmod`.
  const double age = now < _flightsFrom ? notYet : std::fmod(now - _flightsFrom, Duration + Delay);
  Values(1).SetFloat("_Age", static_cast<float>(age));
  Values(1).SetFloat("_Trail", TrailTime);
}

Bounds ShotFlights::LocalBounds() const {
  // Fixed, not gathered from the vertices, so pins and flights have to stay within it.
  return {{0, 3.5f, 0}, {16, 3.6f, 9}};
}

void ShotFlights::Draw(DrawList& p_list) {
  if (!_pins.vertices.empty()) p_list.Add(MakeItem(_pins, 0));
  if (!_flights.vertices.empty()) p_list.Add(MakeItem(_flights, 1));
}

}  // namespace orlax
