/*
 * Keeps a movement as nodes of time, place and velocity, and gives place, velocity and
 * acceleration at a time. Add and Run append nodes; Evaluate finds the two around a time and lays
 * one curve between them. Apart from Add, the methods need at least one node. Outside the nodes'
 * times the body stands still at the nearest end.
 */
#pragma once

#include <algorithm>
#include <vector>

#include "engine/maths/Vector.h"

namespace orlax::sample {

/// The way of a body over the ground: through places at times, at the speed given there, without jerks.
class Way {
 public:
  // Nodes later than the new one, or less than 0.02 s before it, give way: after 1.00 and 1.50,
  // adding 1.51 removes 1.50. So times keep growing, and Evaluate has no tiny length to divide by.
  void Add(double p_time, Vector3 p_position, Vector3 p_velocity = {}) {
    while (!_nodes.empty() && p_time < _nodes.back().time + 0.02) _nodes.pop_back();
    _nodes.push_back({p_time, p_position, p_velocity});
  }
  /// On from the last place: a push, a run at even speed, and what remains of it at the end.
  void Run(double p_time, Vector3 p_position, Vector3 p_velocity = {}) {
    const double from = _nodes.back().time, length = p_time - from;
    const Vector3 start = _nodes.back().position, way = p_position - start, speed = _nodes.back().velocity;
    if (length > 0.3 && way.Length() > 0.3f) {
      constexpr double Push = 0.30, Stop = 0.25;
      const auto seconds = static_cast<float>(length);
      constexpr auto PushShare = static_cast<float>(Push), StopShare = static_cast<float>(Stop);
      // Solved so that push, even run and stop add up to the whole way. From rest to rest, 7.25 m
      // in 2 s give 7.25 / (2 * 0.725) = 5 m/s: 1.5 m of push, 4.5 m at even speed, 1.25 m of
      // stop.
      const Vector3 cruise = (way - (p_velocity * StopShare + speed * PushShare) * (seconds * 0.5f)) /
                             (seconds * (1 - PushShare * 0.5f - StopShare * 0.5f));
      Add(from + length * Push, start + (speed + cruise) * (seconds * PushShare * 0.5f), cruise);
      Add(p_time - length * Stop, p_position - (cruise + p_velocity) * (seconds * StopShare * 0.5f), cruise);
    }
    Add(p_time, p_position, p_velocity);
  }
  double LastTime() const { return _nodes.back().time; }
  Vector3 Last() const { return _nodes.back().position; }

  Vector3 At(double p_time) const { return Evaluate(p_time, 0); }
  Vector3 Velocity(double p_time) const { return Evaluate(p_time, 1); }
  Vector3 Acceleration(double p_time) const { return Evaluate(p_time, 2); }

 private:
  struct Node {
    double time;
    Vector3 position, velocity;
  };

  Vector3 Evaluate(double p_time, int p_derivative) const {
    const auto after = std::upper_bound(_nodes.begin(), _nodes.end(), p_time,
                                        [](double p_at, const Node& p_node) { return p_at < p_node.time; });
    // At the last node's very time this already applies, so the velocity is zero there whatever
    // the node says.
    if (after == _nodes.begin() || after == _nodes.end()) {
      const Node& end = after == _nodes.end() ? _nodes.back() : _nodes.front();
      return p_derivative == 0 ? end.position : Vector3();
    }
    const Node &a = *(after - 1), &b = *after;
    const auto length = static_cast<float>(b.time - a.time);
    const float t = static_cast<float>(p_time - a.time) / length;
    // A polynomial of the fifth degree without acceleration at its ends.
    const Vector3 way = b.position - a.position, from = a.velocity * length, to = b.velocity * length;
    const Vector3 c3 = way * 10 - from * 6 - to * 4, c4 = way * -15 + from * 8 + to * 7,
                  c5 = way * 6 - from * 3 - to * 3;
    if (p_derivative == 0) return a.position + (from + (c3 + (c4 + c5 * t) * t) * (t * t)) * t;
    if (p_derivative == 1) return (from + (c3 * 3 + (c4 * 4 + c5 * (5 * t)) * t) * (t * t)) / length;
    return (c3 * 6 + (c4 * 12 + c5 * (20 * t)) * t) * (t / (length * length));
  }

  std::vector<Node> _nodes;
};

}  // namespace orlax::sample
