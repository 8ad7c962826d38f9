#pragma once

#include "engine/maths/Color.h"
#include "engine/maths/Geometry.h"
#include "engine/scene/Component.h"

namespace orlax {

/// The sun, or the lamps of an arena. Shines along +z of its object.
class Light final : public Component {
 public:
  Light();
  ~Light() override;

  enum class Kind {
    Sun,   // parallel light, with shadows; the first active one counts
    Lamp,  // from its object's position to all sides, without shadows; up to four count, in the first one's colour
  };
  Kind kind = Kind::Sun;
  Color color;
  float intensity = 3;

  bool shadows = true;
  float shadowSoftness = 1;  // 0 hard, 1 as on a clear day, 2 as through thin clouds
  float shadowStrength = 1;
  /// What has to lie in the shadow's range, in the world: the court and all who move on it. Things outside are lit.
  Bounds shadowArea{{0, 2, 0}, {22, 4, 13}};
};

/// Light from all around, and the background of cameras that show the sky. The first active one counts; without any
/// there is an even, light grey.
class Sky final : public Component {
 public:
  Sky();
  ~Sky() override;

  Color top = Color::Hex(0x3F78B8);
  Color horizon = Color::Hex(0xC9DCEA);
  Color ground = Color::Hex(0x5C6A66);
  float intensity = 1;  // of the light, not of the background
  float exposure = 1;   // of everything that is lit
};

}  // namespace orlax
