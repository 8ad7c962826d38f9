#include "tracked_players/skeleton/HandGrip.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "tracked_players/skeleton/HandsPositions.h"

namespace orlax {

namespace {

constexpr float HandleRadius = 0.0152f;
constexpr float MiddleFingerFromWrist = 0.0964f;  // of a man
/// Half as thick as each phalanx, toward its end.
constexpr std::array<float, 3> Girths{0.0095f, 0.0085f, 0.0072f};
constexpr std::array<float, 3> ThumbGirths{0.0110f, 0.0100f, 0.0085f};
constexpr std::array<float, 3> LargestBends{88, 108, 62};  // degrees
constexpr float LastPhalanx = 0.8f;                        // beside the one before
constexpr float SlantOfFingers = 0.5f;                     // beside that of the handle
constexpr float IndexLean = 16;                            // degrees by which it bends toward the thumb

}  // namespace

/// In the palm's axes, as long as it is.
struct HandGrip::Handle {
  Vector3 point, way;

  float DistanceTo(Vector3 p) const {
    const Vector3 q = p - point;
    return (q - way * Dot(q, way)).Length();
  }
};

HandGrip::HandGrip(Ref<SceneObject> p_palm, const Fingers& p_fingers, Side p_side)
    : _palm(std::move(p_palm)), _fingers(p_fingers), _side(p_side) {
  if (!_palm) return;
  for (const auto& finger : _fingers) {
    if (!finger[0] || !finger[2] || finger[0]->Parent() != _palm.Get()) return;
  }
  _size = _fingers[2][0]->LocalPosition().Length() / MiddleFingerFromWrist;
  _isComplete = true;
}

void HandGrip::Close(Vector3 p_point, Vector3 p_way, float p_share) const {
  const Vector3 point = _palm->ToLocal(p_point);
  const Vector3 ahead = _palm->ToLocal(p_point + p_way * _palm->WorldScale().x);
  Vector3 way = Mirrored(ahead - point).Normalised();
  // Fingers can't close around what runs along them. They close as far as around a handle that lies across.
  const float along = std::clamp(way.y, -0.4f, 0.7f);
  if (along != way.y) {
    const Vector3 across = Vector3{std::min(way.x, -0.05f), 0, way.z}.Normalised();
    way = across * std::sqrt(1 - along * along) + Vector3::Up() * along;
  }
  const Handle handle{Mirrored(point) / _size, way};
  CloseThumb(handle, p_share);
  for (std::size_t finger = 1; finger < _fingers.size(); ++finger) CloseFinger(finger, handle, p_share);
}

void HandGrip::CloseFinger(std::size_t p_finger, const Handle& p_handle, float p_share) const {
  const auto& bones = _fingers[p_finger];
  const HandsPositions::Finger& open = HandsPositions::Pose(0, 1)[p_finger];
  Vector3 joint = Mirrored(bones[0]->LocalPosition()) / _size;
  // Around a handle that runs aslant through the hand, fingers close aslant, too: halfway, so that they cross it.
  const float slant = std::asin(std::max(p_handle.way.y, 0.0f)) * RadiansToDegrees;
  const Quaternion turnedToHandle = Quaternion::AngleAxis(slant * -SlantOfFingers, Vector3::Forward());
  Quaternion whole;  // from the phalanx to the palm
  float length = 0;
  for (std::size_t phalanx = 0; phalanx < 3; ++phalanx) {
    length = phalanx < 2 ? bones[phalanx + 1]->LocalPosition().Length() / _size : length * LastPhalanx;
    // Closed fingers lie side by side.
    const float aside = open[phalanx].z * (phalanx == 0 ? 0.4f : 1.0f);
    const float lean = p_finger == 1 && phalanx == 0 ? IndexLean : 0.0f;
    const Quaternion hinge = turnedToHandle * Quaternion::AngleAxis(lean, Vector3::Up());
    const Quaternion straight = Quaternion::AngleAxis(aside, Vector3::Forward()) * hinge;
    const auto bent = [&](float p_degrees) {
      return straight * Quaternion::AngleAxis(p_degrees, Vector3::Right()) * hinge.Inverse();
    };
    const float touching = HandleRadius + Girths[phalanx];
    const auto isFree = [&](float p_degrees) {
      const Vector3 along = (whole * bent(p_degrees)).Up() * length;
      for (const float share : {0.35f, 0.7f, 1.0f}) {
        if (p_handle.DistanceTo(joint + along * share) < touching) return false;
      }
      return true;
    };
    // A finger that lies on the handle from the start may graze it, so the first degrees don't count.
    constexpr float step = 8;
    float bend = phalanx == 0 ? 24.0f : 8.0f;
    while (bend < LargestBends[phalanx] && isFree(bend + step)) bend += step;
    float room = step;
    for (int i = 0; i < 4; ++i) {
      room *= 0.5f;
      if (isFree(bend + room)) bend += room;
    }
    const Quaternion closed = bent(std::min(bend, LargestBends[phalanx]));
    joint += (whole * closed).Up() * length;
    whole = whole * closed;
    const Quaternion turned = Slerp(Quaternion::Euler(open[phalanx]), closed, p_share);
    // A left hand mirrors the right one, and so do its bones' axes.
    bones[phalanx]->SetLocalRotation(_side == Side::Left ? Quaternion{turned.x, -turned.y, -turned.z, turned.w}
                                                         : turned);
  }
}

/// Its knuckle lies beside the handle, on the wrist's side, and the rest bends over it.
void HandGrip::CloseThumb(const Handle& p_handle, float p_share) const {
  const auto& bones = _fingers[0];
  const HandsPositions::Finger& open = HandsPositions::Pose(0, _side == Side::Left ? 0 : 1)[0];
  // Round the handle: from the wrist's side over the one that looks away from the palm.
  Vector3 away = Vector3::Forward() - p_handle.way * p_handle.way.z;
  away = away.Normalised();
  Vector3 toWrist = Cross(p_handle.way, away);
  if (toWrist.y > 0) toWrist = -toWrist;
  constexpr std::array<float, 3> around{22, 84, 128};  // degrees

  Vector3 joint = Mirrored(bones[0]->LocalPosition()) / _size;
  Quaternion whole;
  Vector3 along = Vector3::Up();  // in the bone's own axes
  float length = 0;
  for (std::size_t phalanx = 0; phalanx < 3; ++phalanx) {
    if (phalanx < 2) {
      const Vector3 next = bones[phalanx + 1]->LocalPosition();
      length = next.Length() / _size;
      along = next.Normalised();
    } else {
      length *= LastPhalanx;
      along = Quaternion::Euler(open[2]).Inverse() * along;
    }
    const float turn = around[phalanx] * DegreesToRadians;
    const Vector3 side = toWrist * std::cos(turn) + away * std::sin(turn);
    const Vector3 beside = p_handle.point + side * (HandleRadius + ThumbGirths[phalanx]);
    // As far toward the racket's head as the bone reaches.
    const Vector3 way = beside - joint;
    const float across = (way - p_handle.way * Dot(way, p_handle.way)).Length();
    const float reach = std::sqrt(std::max(length * length - across * across, 0.0f));
    const Vector3 target = joint + way + p_handle.way * (reach - Dot(way, p_handle.way));
    const Vector3 wanted = Mirrored((target - joint).Normalised());

    const Quaternion rest = whole * Quaternion::Euler(open[phalanx]);
    const Quaternion turned = Slerp(rest, Quaternion::FromTo(rest * along, wanted) * rest, p_share);
    bones[phalanx]->SetLocalRotation((whole.Inverse() * turned).Normalised());
    whole = turned;
    joint += Mirrored(turned * along) * length;
  }
}

}  // namespace orlax
