#pragma once

#include <vector>

#include "engine/maths/Color.h"

namespace orlax {

/// Colour along a way from 0 to 1. Colour and opacity have keys of their own; keys stand in order of their place.
class Gradient {
 public:
  struct ColorKey {
    Color color;  // its alpha is not used
    float place = 0;
  };
  struct AlphaKey {
    float alpha = 1;
    float place = 0;
  };

  Gradient() : Gradient(Color::White(), Color::White()) {}
  Gradient(const Color& p_from, const Color& p_to) : Gradient({{p_from, 0}, {p_to, 1}}, {{p_from.a, 0}, {p_to.a, 1}}) {}
  Gradient(std::vector<ColorKey> p_colors, std::vector<AlphaKey> p_alphas)
      : _colors(std::move(p_colors)), _alphas(std::move(p_alphas)) {}

  /// Beyond the outer keys their values go on. Without keys it is opaque white.
  Color At(float p_place) const;

  const std::vector<ColorKey>& ColorKeys() const { return _colors; }
  const std::vector<AlphaKey>& AlphaKeys() const { return _alphas; }

 private:
  std::vector<ColorKey> _colors;
  std::vector<AlphaKey> _alphas;
};

}  // namespace orlax
