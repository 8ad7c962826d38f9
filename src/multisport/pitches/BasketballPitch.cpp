/*
 * Writes the clocks of a basket and swings its net as a damped spring, which the ball pushes while
 * it is inside.
 */
#include "multisport/pitches/BasketballPitch.h"

#include <cmath>

#include "engine/interface/Label.h"
#include "engine/loop/Clock.h"

namespace orlax {

void StanchionController::SetGameClock(std::string_view p_text) const {
  for (const auto& clock : _GameClocks) clock->SetText(std::string(p_text));
}

void StanchionController::SetShotClock(std::string_view p_text) const {
  for (const auto& clock : _ShotClocks) clock->SetText(std::string(p_text));
}

void StanchionController::OnLateStep() {
  constexpr float radius = 0.3f, length = 0.45f;  // of the net, in metres
  constexpr float stiffness = 180, damping = 7;
  // A pause of 0.2 s counts as 0.05, since with such long steps the swing would grow instead of
  // settling.
  const float time = std::min(Time::Delta(), 0.05f);
  if (_ball) {
    const Vector3 place = _Net->Parent()->ToLocal(_ball->Position()) - _Net->LocalPosition();
    const bool isInside = std::hypot(place.x, place.z) < radius && place.y < 0 && place.y > -length;
    if (isInside) _swingSpeed += (0.35f - _swing) * 240 * time;
  }
  if (_swing == 0 && _swingSpeed == 0) return;
  _swingSpeed -= (_swing * stiffness + _swingSpeed * damping) * time;
  _swing += _swingSpeed * time;
  // Exact zeros let the check above skip a resting net; this step still restores its full scale.
  if (std::abs(_swing) + std::abs(_swingSpeed) < 0.002f) _swing = _swingSpeed = 0;
  _Net->SetLocalScale({1 + _swing * 0.25f, 1 - _swing, 1 + _swing * 0.25f});
}

}  // namespace orlax
