#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/maths/Geometry.h"

struct hb_font_t;

namespace orlax {

/// One cut of a typeface as it lies on the disk. All measures are shares of the font size.
class FontFile {
 public:
  /// Raises Error when there is no such font. `p_extraWeight` thickens the strokes.
  FontFile(const std::string& p_path, int p_index, float p_extraWeight);
  ~FontFile();

  bool Has(char32_t p_character) const;
  float Ascent() const { return _ascent; }
  float Descent() const { return _descent; }
  float CapHeight() const { return _capHeight; }
  /// Unlike any other file's.
  int Id() const { return _id; }

  /// For the shaper.
  hb_font_t* Shaper() const;
  float UnitsPerSize() const { return _unitsPerSize; }

  /// The outline as straight lines that run around the ink, fine enough for a picture with that many pixels per font
  /// size.
  struct Line {
    Vector2 from;
    Vector2 to;
  };
  std::vector<Line> Outline(std::uint32_t p_glyph, float p_resolution) const;

 private:
  struct Handles;
  std::unique_ptr<Handles> _handles;
  int _id;
  float _unitsPerSize = 1000;
  float _extraWeight;
  float _ascent = 1;
  float _descent = 0.25f;
  float _capHeight = 0.7f;
};

}  // namespace orlax
