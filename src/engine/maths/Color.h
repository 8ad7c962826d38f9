/*
 * Keeps a colour as four floats and calculates with them without limiting the results. The
 * operators treat alpha like the other components, and both blends are built from them.
 */
#pragma once

#include <optional>
#include <string_view>

#include "engine/maths/Scalar.h"

namespace orlax {

/// Display colour. Components may exceed 1 where something glows.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  static constexpr Color White() { return {1, 1, 1, 1}; }
  static constexpr Color Black() { return {0, 0, 0, 1}; }
  static constexpr Color Clear() { return {0, 0, 0, 0}; }
  /// 0xRRGGBB
  static constexpr Color Hex(unsigned p_rgb, float p_alpha = 1.0f) {
    // Shifts bind tighter than the mask: 0xFF8000 gives 255, 128 and 0, so 1, about 0.502 and 0.
    // Bits above the lowest 24 are dropped.
    return {static_cast<float>(p_rgb >> 16 & 255) / 255.0f, static_cast<float>(p_rgb >> 8 & 255) / 255.0f,
            static_cast<float>(p_rgb & 255) / 255.0f, p_alpha};
  }
  /// "#RGB", "#RGBA", "#RRGGBB", "#RRGGBBAA" or a basic colour's name.
  static std::optional<Color> FromHtml(std::string_view p_text);

  constexpr Color WithAlpha(float p_alpha) const { return {r, g, b, p_alpha}; }
  // Fades alpha as well; follow with WithAlpha to keep a colour opaque.
  constexpr Color operator*(float s) const { return {r * s, g * s, b * s, a * s}; }
  constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  constexpr Color operator+(const Color& o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
  constexpr bool operator==(const Color&) const = default;
};

// Shares outside 0 to 1 extrapolate: from 0 to 1 at 1.5 gives 1.5.
constexpr Color LerpUnclamped(const Color& p_from, const Color& p_to, float p_share) {
  return p_from * (1.0f - p_share) + p_to * p_share;
}
constexpr Color Lerp(const Color& p_from, const Color& p_to, float p_share) {
  return LerpUnclamped(p_from, p_to, Clamp01(p_share));
}

}  // namespace orlax
