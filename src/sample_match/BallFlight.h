#pragma once

#include <optional>
#include <vector>

#include "engine/maths/Vector.h"

namespace orlax::sample {

/// A moving ball. The spin's vector is its axis in radians a second; a ball with topspin falls faster.
struct BallState {
  Vector3 position, velocity, spin;
};

/// Spin for a ball that flies in a direction: forward over the top, and sideways about the upright axis.
Vector3 MakeSpin(Vector3 p_velocity, float p_topspin, float p_sidespin = 0);

/// Where a ball is, from its stroke until it lies still or somebody takes it. Times are seconds within a point.
class BallPath {
 public:
  enum class Touch { Bounce, Net, NetCord };
  struct Contact {
    double time;
    Touch kind;
    Vector3 position;
  };

  /// Flies on with drag, spin, bounces and the net. Ends after so many seconds. Contacts fall on the times of frames,
  /// which takes up to a hundredth of a second from the flight's time.
  BallPath(const BallState& p_start, double p_time, double p_seconds);
  BallPath() = default;

  double Start() const { return _nodes.empty() ? 0 : _nodes.front().time; }
  double End() const { return _nodes.empty() ? 0 : _nodes.back().time; }
  BallState At(double p_time) const;
  const std::vector<Contact>& Contacts() const { return _contacts; }
  const Contact* Find(Touch p_kind, int p_number = 0) const;

 private:
  class Flight;
  void AlignContacts();

  struct Node {
    double time;
    Vector3 position, velocity;
  };
  std::vector<Node> _nodes;
  std::vector<Contact> _contacts;
  std::vector<std::pair<double, Vector3>> _spins;  // from a time on
};

struct Aim {
  Vector3 target;  // where the ball shall come down
  float speed = 30;
  float topspin = 0, sidespin = 0;
  /// Least room over the net; the speed gives way until there is enough. None for a ball that shall hit the net.
  std::optional<float> clearance = 0.12f;
};

/// The start of a flight that comes down at the target. None when no speed near the wanted one gets there.
std::optional<BallState> SolveShot(Vector3 p_from, const Aim& p_aim);

}  // namespace orlax::sample
