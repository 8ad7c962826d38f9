#pragma once

#include <array>

#include "engine/scene/SceneObject.h"

namespace orlax {

/// A hand around the handle of a racket. Its fingers close until each touches the handle, so that they fit however the
/// racket lies in the hand.
///
///     HandGrip grip(palm, fingers, HandGrip::Side::Right);
///     grip.Close(butt, racket->Forward(), 1);  // after the palm has been turned
///
/// Made for hands whose fingers run along their bones' +y, with a palm that looks along +z.
class HandGrip {
 public:
  /// Bones by finger, from the thumb on, and by phalanx.
  using Fingers = std::array<std::array<Ref<SceneObject>, 3>, 5>;
  enum class Side { Left, Right };

  HandGrip() = default;
  HandGrip(Ref<SceneObject> p_palm, const Fingers& p_fingers, Side p_side);

  /// False where the avatar's hands have no such bones. Nothing else may be called then.
  bool IsComplete() const { return _isComplete; }
  const Ref<SceneObject>& Palm() const { return _palm; }
  /// Where the middle line of what the hand holds passes, in the world.
  Vector3 Middle() const { return _palm->ToWorld(Mirrored(PalmMiddle) * _size); }
  /// Puts the fingers around a handle that is given by a point on its middle line and the way to its head. `p_share` 0
  /// leaves them open.
  void Close(Vector3 p_point, Vector3 p_way, float p_share) const;

  /// In a man's right hand, in metres from the wrist.
  static constexpr Vector3 PalmMiddle{0, 0.0715f, 0.0258f};

 private:
  struct Handle;

  /// All is reckoned in a right hand.
  Vector3 Mirrored(Vector3 p) const { return _side == Side::Left ? Vector3{-p.x, p.y, p.z} : p; }
  void CloseFinger(std::size_t p_finger, const Handle& p_handle, float p_share) const;
  void CloseThumb(const Handle& p_handle, float p_share) const;

  Ref<SceneObject> _palm;
  Fingers _fingers;
  Side _side = Side::Right;
  float _size = 1;  // beside a man's hand
  bool _isComplete = false;
};

}  // namespace orlax
