#include "court/KrondoCameraInteractionHandler.h"

#include <algorithm>
#include <cmath>

#include "app_shell/analytics/Analytics.h"

namespace orlax {

float KrondoCameraInteractionHandler::ViewIsOffBy(Vector3 p_position, const Quaternion& p_rotation) const {
  constexpr Vector2 field{11.9f, 5.5f};  // from the middle
  constexpr float toWall = 4;
  const Vector3 forward = p_rotation.Forward();
  const float distance = p_position.y / std::max(-forward.y, 0.01f);
  const Vector3 seen = p_position + forward * distance;  // on the ground, in the middle of the picture
  const Vector2 beside{std::max(std::abs(seen.x) - field.x, 0.0f), std::max(std::abs(seen.z) - field.y, 0.0f)};
  const float around = 0.25f * distance;  // what the picture surely shows on each side of that
  return std::max(beside.Length() - std::min(around, toWall), 0.0f);
}

void KrondoCameraInteractionHandler::LogAnalyticsMoveCourt(const std::string& p_interactionType) {
  if (p_interactionType.empty()) return;
  const std::string menu = MenuName ? MenuName() : std::string();
  Analytics::LogEvent("Quillmar_Move_3D_Court", {{"Action", p_interactionType}, {"Menu name", menu}});
}

}  // namespace orlax
