#pragma once

#include <cstdint>

#include "engine/core/EnumNames.h"
#include "engine/core/Ref.h"

namespace orlax {

class Font;

/// Left and right don't depend on the direction of writing.
enum class TextColumn : std::uint8_t { Left, Centre, Right, Justified, Flush };
ORLAX_ENUM_NAMES(TextColumn, Left, Centre, Right, Justified, Flush)

/// Top, middle and bottom go by the text's lines; baseline, midline and capline by the letters of the first line.
enum class TextRow : std::uint8_t { Top, Middle, Bottom, Baseline, Midline, Capline };
ORLAX_ENUM_NAMES(TextRow, Top, Middle, Bottom, Baseline, Midline, Capline)

struct TextAlignment {
  TextRow row = TextRow::Top;
  TextColumn column = TextColumn::Left;

  static constexpr TextAlignment Centre() { return {TextRow::Middle, TextColumn::Centre}; }
  /// Left and right exchanged.
  constexpr TextAlignment Mirrored() const {
    if (column == TextColumn::Left) return {row, TextColumn::Right};
    if (column == TextColumn::Right) return {row, TextColumn::Left};
    return *this;
  }
  constexpr bool operator==(const TextAlignment&) const = default;
};

enum class TextOverflow : std::uint8_t {
  Overflow,  // runs on beyond its rectangle
  Ellipsis,  // ends with "…" where the room ends
  Truncate,  // leaves out what has no room
};
ORLAX_ENUM_NAMES(TextOverflow, Overflow, Ellipsis, Truncate)

struct TextMargins {
  float left = 0, top = 0, right = 0, bottom = 0;
  constexpr bool operator==(const TextMargins&) const = default;
};

/// How a text is set.
struct TextFormat {
  Ref<Font> font;  // none means the default font
  float size = 24;
  /// Takes the largest size between two limits at which the text fits.
  bool autoSize = false;
  float minSize = 10;
  float maxSize = 72;

  TextAlignment alignment;
  TextMargins margins;
  TextOverflow overflow = TextOverflow::Overflow;
  bool wrap = true;
  /// The direction of the whole text. Arabic or Hebrew words read right within any text.
  bool rightToLeft = false;

  // Added between characters, words, lines and paragraphs, in hundredths of the font size.
  float characterSpacing = 0;
  float wordSpacing = 0;
  float lineSpacing = 0;
  float paragraphSpacing = 0;

  bool operator==(const TextFormat&) const = default;
};

}  // namespace orlax
