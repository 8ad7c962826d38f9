#pragma once

#include <cstdint>
#include <limits>
#include <string_view>
#include <vector>

#include "engine/maths/Geometry.h"
#include "engine/text/RichText.h"
#include "engine/text/TextFormat.h"

namespace orlax {

class FontFile;

/// A text whose letters have become glyphs, before it has a size and lines. Made once for each text and font.
struct ShapedText {
  struct Glyph {
    const FontFile* file;
    std::uint32_t index;
    Vector2 offset;  // from its cluster's start, in shares of the font size
  };
  /// What belongs together: a letter with its marks, or a ligature.
  struct Cluster {
    std::uint32_t byte = 0;  // where it begins in the text
    std::uint32_t firstGlyph = 0;
    std::uint16_t glyphCount = 0;
    std::uint16_t span = 0;
    float advance = 0;       // share of the font size
    std::uint8_t level = 0;  // odd ones run from right to left
    bool isSpace = false;
    bool isLineEnd = false;  // a line feed
    bool mayBreakAfter = false;
    bool isJoining = false;
  };

  std::vector<Glyph> glyphs;
  std::vector<Cluster> clusters;  // in reading order; one more at the end holds the "…"
  std::vector<RichText::Span> spans;
  std::uint8_t level = 0;  // of the whole text

  int Count() const { return static_cast<int>(clusters.size()) - 1; }
};

ShapedText ShapeText(std::string_view p_text, const TextFormat& p_format, std::vector<RichText::Span> p_spans = {{}});

/// Where the lines of a text begin and end at a size and in a room.
struct TextLines {
  struct Line {
    int first = 0;  // clusters
    int end = 0;
    float width = 0;  // without the spaces at its end
    float ascent = 0;
    float descent = 0;
    float spaceBefore = 0;
    bool hasEllipsis = false;
    bool endsParagraph = false;
  };
  std::vector<Line> lines;
  float fontSize = 0;
  float width = 0;  // of the longest line
  float height = 0;
  bool brokeWord = false;
};

inline constexpr float NoLimit = std::numeric_limits<float>::infinity();

/// Breaks a text into lines. The format's automatic size looks for the largest size that fits.
TextLines BreakLines(const ShapedText& p_text, const TextFormat& p_format, float p_width = NoLimit,
                     float p_height = NoLimit);

struct PlacedGlyph {
  const FontFile* file;
  std::uint32_t index;
  std::uint16_t span;
  bool slanted;
  float size;
  Vector2 position;  // of its origin on the baseline
};

/// Puts the glyphs into a rectangle, margins taken off.
std::vector<PlacedGlyph> PlaceGlyphs(const ShapedText& p_text, const TextLines& p_lines, const TextFormat& p_format,
                                     const Rect& p_room);
/// What the lines cover then.
Rect BoundsOf(const TextLines& p_lines, const TextFormat& p_format, const Rect& p_room);
/// The distance from the left end of a line to the place before a byte of the text; for the mark of an input field.
float CaretPosition(const ShapedText& p_text, const TextLines& p_lines, const TextFormat& p_format, std::size_t p_byte);

}  // namespace orlax
