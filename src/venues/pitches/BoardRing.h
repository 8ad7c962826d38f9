#pragma once

#include <vector>

#include "venues/MeshSketch.h"

namespace orlax {

class PitchData;

/// A wall around a field, with round corners. It runs to the right of who stands within and looks at it.
class BoardRing {
 public:
  BoardRing(Vector2 p_half, float p_radius);

  struct Place {
    float out = 0;  // metres behind the ring
    float up = 0;
  };
  /// A strip from the lower to the upper place, seen from within; or from above when they are equally high. The picture
  /// repeats after about that many metres.
  void AddBand(MeshSketch& p_sketch, Place p_low, Place p_high, const Color& p_color, float p_repeat = 0) const;
  /// The sponsors of the arena side by side, as high as from the lower to the upper place, on its boards' colour.
  void AddNames(MeshSketch& p_sketch, float p_low, float p_high, float p_space) const;
  /// Upright strips, this far from each other.
  void AddPosts(MeshSketch& p_sketch, Place p_low, Place p_high, float p_space, float p_width,
                const Color& p_color) const;
  float Length() const { return _stations.back().along; }

 private:
  struct Station {
    Vector3 place;
    Vector3 in;
    float along;
  };
  Station At(float p_along) const;

  std::vector<Station> _stations;
};

/// Metres that the pale rim of boards slopes down to their face. A level one gets thinner than a pixel from afar, and
/// falls apart into dashes.
inline constexpr float BoardRim = 0.05f;

/// Straight ones, with the names of the arena's sponsors.
BoardRing AddBoards(PitchData& p_data, Vector2 p_half, float p_height, float p_space);

}  // namespace orlax
