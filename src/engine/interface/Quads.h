#pragma once

#include <array>
#include <vector>

#include "engine/maths/Color.h"
#include "engine/maths/Geometry.h"
#include "engine/maths/Gradient.h"
#include "engine/maths/Matrix4.h"
#include "engine/render/Mesh.h"
#include "engine/text/GlyphAtlas.h"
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
  Quads(const Matrix4& p_place, float p_alpha, float p_pixels, bool p_onScreen, bool p_isMirrored = false)
      : _start(p_place),
        _place(p_place),
        _alpha(p_alpha),
        _pixels(p_pixels),
        _onScreen(p_onScreen),
        _isMirrored(p_isMirrored) {}

  /// Left and right are exchanged here. What has to be read or recognised turns itself back, about a place across.
  bool IsMirrored() const { return _isMirrored; }
  void TurnBack(float p_middle);

  /// Puts what follows somewhere else: its (0, 0) at this place, and turned by degrees.
  void MoveTo(Vector2 p_place, float p_degrees);

  void Add(const Shape& p_shape);
  /// Only the part within a polygon, whose corners run around it.
  void Add(const Shape& p_shape, const std::vector<Vector2>& p_part);
  void Add(const PlacedGlyph& p_glyph, const Color& p_color, float p_outline = 0, const Color& p_outlineColor = {});
  /// An icon whose grid covers an area.
  void Add(const IconShape& p_icon, const Rect& p_area, const Color& p_color);

  std::vector<BatchVertex> vertices;  // four for each quad

 private:
  /// A part of the glyph atlas around a point. `p_size` is that of the font.
  void AddGlyph(const GlyphAtlas::Glyph& p_glyph, Vector2 p_origin, float p_size, const Color& p_color, float p_slant,
                float p_outline, const Color& p_outlineColor);
  void AddPolygon(const Shape& p_shape, const std::vector<Vector2>& p_polygon);
  BatchVertex Corner(const Shape& p_shape, Vector2 p_point) const;

  Matrix4 _start;
  Matrix4 _place;
  float _alpha;
  float _pixels;
  bool _onScreen;
  bool _isMirrored;
};

}  // namespace orlax
