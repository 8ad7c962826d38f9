/*
 * Turns a broadcaster's HTML colour into a Color, with a logged warning and white as the fallback.
 */
#include "tennis_experience/breaks/BreakBroadcasterInfos.h"

#include "engine/core/Log.h"

namespace orlax {

Color BreakBroadcasterInfos::GetColor() const {
  if (const auto parsed = Color::FromHtml(color)) return *parsed;
  Log::Warning("Impossible de parser la couleur '" + color + "' pour le broadcaster '" + name + "'");
  return Color::White();
}

}  // namespace orlax
