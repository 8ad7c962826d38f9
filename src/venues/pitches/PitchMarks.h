#pragma once

#include "venues/MeshSketch.h"

namespace orlax {

/// Paint on the ground, for the shader "PitchMarks".
class PitchMarks {
 public:
  /// So many metres from the middle of the field (0), or from its edge on that side (1 or -1). On a field of another
  /// size marks keep that distance.
  struct Spot {
    Vector2 metres;
    Vector2 edge{};
  };

  /// Runs along the middle of the line.
  void AddLine(const Spot& p_from, const Spot& p_to, float p_width, const Color& p_color);
  /// A rectangle: the line lies within it.
  void AddBox(const Spot& p_low, const Spot& p_high, float p_width, const Color& p_color);
  void AddArea(const Spot& p_low, const Spot& p_high, const Color& p_color);
  /// Degrees from x to z.
  void AddArc(const Spot& p_centre, float p_radius, float p_from, float p_to, float p_width, const Color& p_color);
  void AddCircle(const Spot& p_centre, float p_radius, float p_width, const Color& p_color) {
    AddArc(p_centre, p_radius, 0, 360, p_width, p_color);
  }
  void AddDisc(const Spot& p_centre, float p_radius, const Color& p_color) {
    AddSector(p_centre, p_radius, 0, 360, p_color);
  }
  void AddSector(const Spot& p_centre, float p_radius, float p_from, float p_to, const Color& p_color);

  /// Draws them on the surface that this renderer shows.
  MeshRenderer& Finish(MeshRenderer& p_surface);

 private:
  MeshSketch _sketch;
};

}  // namespace orlax
