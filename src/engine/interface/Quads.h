#pragma once

#include <array>
#include <vector>

#include "engine/maths/Color.h"
#include "engine/maths/Geometry.h"
#include "engine/maths/Gradient.h"
#include "engine/maths/Matrix4.h"
#include "engine/render/Mesh.h"
#include "engine/text/TextLayout.h"

namespace orlax {

/// A rectangle with round corners, as the interface's shader draws it.
struct Shape {
  Rect area;
  std::array<float, 4> radii{};  // upper left, upper right, lower right, lower left
  Color color;
  bool hasPicture = false;   // else the plain colour, whatever texture its neighbours are drawn with
  Rect picture{0, 0, 1, 1};  // shares of the texture, for the whole area
  const Gradient* gradient = nullptr;
  float gradientAngle = 0;
  float borderWidth = 0;
  Color borderColor;
  /// Above 0 the edge fades over that length, half of it outside.
  float softness = 0;
};

/// Where a graphic puts what it shows. It speaks in the space of its rectangle.
class Quads {
 public:
  /// `p_place` leads to the space of the canvas. `p_pixels` is how many pixels a unit takes there.
  Quads(const Matrix4& p_place, float p_alpha, float p_pixels, bool p_onScreen)
      : _place(p_place), _alpha(p_alpha), _pixels(p_pixels), _onScreen(p_onScreen) {}

  void Add(const Shape& p_shape);
  /// Only the part within a polygon, whose corners run around it.
  void Add(const Shape& p_shape, const std::vector<Vector2>& p_part);
  void Add(const PlacedGlyph& p_glyph, const Color& p_color, float p_outline = 0, const Color& p_outlineColor = {});

  std::vector<BatchVertex> vertices;  // four for each quad

 private:
  void AddPolygon(const Shape& p_shape, const std::vector<Vector2>& p_polygon);
  BatchVertex Corner(const Shape& p_shape, Vector2 p_point) const;

  Matrix4 _place;
  float _alpha;
  float _pixels;
  bool _onScreen;
};

}  // namespace orlax
