#include "engine/maths/ColorSight.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "engine/maths/Vector.h"

namespace orlax {

namespace {

/// How much light a display gives for a part of a colour.
float Light(float p_value) {
  return p_value <= 0.04045f ? p_value / 12.92f : std::pow((p_value + 0.055f) / 1.055f, 2.4f);
}

}  // namespace

float SeenDifference(const Color& p_first, const Color& p_second) {
  // By lightness, colourfulness and hue, as Oklab measures them. From far away the hue tells most: purple and blue may
  // be equally dark. Greys have none.
  constexpr float hueWeight = 2.5f;
  const auto see = [](const Color& p_color) {
    const float r = Light(p_color.r), g = Light(p_color.g), b = Light(p_color.b);
    const float l = std::cbrt(0.41222147f * r + 0.53633254f * g + 0.05144599f * b);
    const float m = std::cbrt(0.2119035f * r + 0.68069955f * g + 0.10739696f * b);
    const float s = std::cbrt(0.08830246f * r + 0.28171884f * g + 0.6299787f * b);
    return std::pair(0.21045426f * l + 0.79361779f * m - 0.00407205f * s,
                     Vector2{1.9779985f * l - 2.4285922f * m + 0.45059371f * s,
                             0.02590404f * l + 0.78277177f * m - 0.80867577f * s});
  };
  const auto [firstLight, firstTint] = see(p_first);
  const auto [secondLight, secondTint] = see(p_second);
  const float colorfulness = firstTint.Length() - secondTint.Length(), tint = Distance(firstTint, secondTint);
  const float hue = std::sqrt(std::max(tint * tint - colorfulness * colorfulness, 0.0f));
  return std::hypot(firstLight - secondLight, colorfulness, hueWeight * hue);
}

Color TellApart(std::initializer_list<Color> p_choices, std::initializer_list<Color> p_others) {
  constexpr float enough = 0.2f;  // blue and sky blue; two dark blues are much nearer
  Color best;
  float farthest = -1;
  for (const Color& choice : p_choices) {
    if (choice.a == 0) continue;
    float nearest = 1;
    for (const Color& other : p_others) nearest = std::min(nearest, SeenDifference(choice, other));
    if (nearest >= enough) return choice;
    if (nearest > farthest) std::tie(farthest, best) = std::pair(nearest, choice);
  }
  return best;
}

float Contrast(const Color& p_first, const Color& p_second) {
  constexpr float glare = 0.05f;  // of the room, on any display
  const auto see = [](const Color& p_color) {
    return 0.2126f * Light(p_color.r) + 0.7152f * Light(p_color.g) + 0.0722f * Light(p_color.b) + glare;
  };
  const auto [dark, bright] = std::minmax({see(p_first), see(p_second)});
  return bright / dark;
}

Color ReadableOn(const Color& p_ground, std::initializer_list<Color> p_choices) {
  constexpr float enough = 3;
  Color best;
  float most = 0;
  for (const Color& choice : p_choices) {
    if (choice.a == 0) continue;
    const float contrast = Contrast(choice, p_ground);
    if (contrast >= enough) return choice;
    if (contrast > most) std::tie(most, best) = std::pair(contrast, choice);
  }
  return best;
}

}  // namespace orlax
