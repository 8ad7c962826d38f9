#include "engine/animation/Ease.h"

#include <cmath>

#include "engine/maths/Scalar.h"

namespace orlax {

namespace {

enum Family { Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Back, Flash };

/// The gentle start. The other two directions of a family mirror it.
float In(int p_family, float t) {
  switch (p_family) {
    case Sine:
      return 1.0f - std::cos(t * Pi / 2.0f);
    case Quad:
      return t * t;
    case Cubic:
      return t * t * t;
    case Quart:
      return t * t * t * t;
    case Quint:
      return t * t * t * t * t;
    case Expo:
      return (std::exp2(10.0f * t) - 1.0f) / 1023.0f;
    case Circ:
      return 1.0f - std::sqrt(1.0f - t * t);
    case Back:
      return t * t * (2.7f * t - 1.7f);  // a tenth beyond
    case Flash:
      return t * (1.0f - std::abs(1.0f - std::fmod(3.0f * t, 2.0f)));  // there, back, there
    default:
      return t;
  }
}

}  // namespace

float Eased(Ease p_ease, float p_share) {
  if (p_share <= 0.0f) return 0.0f;
  if (p_share >= 1.0f) return 1.0f;
  if (p_ease == Ease::Linear) return p_share;

  const int place = static_cast<int>(p_ease) - 1;  // In, Out and InOut of each family follow each other
  const int family = place / 3;
  switch (place % 3) {
    case 0:
      return In(family, p_share);
    case 1:
      return 1.0f - In(family, 1.0f - p_share);
    default:
      return p_share < 0.5f ? In(family, 2.0f * p_share) / 2.0f : 1.0f - In(family, 2.0f - 2.0f * p_share) / 2.0f;
  }
}

}  // namespace orlax
