#pragma once

#include <vector>

#include "engine/text/FontFile.h"

namespace orlax {

/// A small drawing on a grid of 24 by 24, from the upper left corner, with strokes 2 wide and round ends. Its path is
/// written as in SVG:
///
///   inline constexpr IconShape Plus{"M12 5V19M5 12H19"};
struct IconShape {
  const char* path = nullptr;
  /// What the path runs around is filled; close each part of it, or it floods the drawing.
  bool isFilled = false;
  /// Points to a side, and so to the other one where people write from right to left.
  bool isDirected = false;

  explicit constexpr operator bool() const { return path != nullptr; }
  constexpr bool operator==(const IconShape&) const = default;

  static constexpr float Grid = 24;
  static constexpr float Stroke = 2;
};

/// The path as straight lines, y up, in shares of the grid. Raises FormatError when it can't be read.
std::vector<FontFile::Line> LinesOf(const IconShape& p_icon);

}  // namespace orlax
