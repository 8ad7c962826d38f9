#pragma once

#include <vector>

#include "engine/render/Image.h"
#include "engine/text/FontFile.h"

namespace orlax {

/// What is drawn along an outline.
struct Pen {
  bool fills = true;  // what it runs around
  float width = 0;    // of a stroke with round ends, in pixels
};

/// Measures for each pixel how far the edge of a drawing is: 0 and 255 are half the range away, outside and inside.
/// `p_origin` is the lower left corner of the picture, `p_scale` its pixels per unit of the outline.
Image MakeDistanceField(std::vector<FontFile::Line> p_outline, Vector2 p_origin, float p_scale, int p_width,
                        int p_height, float p_range, Pen p_pen = {});

}  // namespace orlax
