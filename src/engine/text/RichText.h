#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/maths/Color.h"

namespace orlax {

/// Texts with tags, which only our own texts carry:
///   <size=13.3>…</size>          a size in the label's units
///   <color=#RRGGBBAA>…</color>   also #RGB, #RRGGBB, and names like yellow or lightblue
///   <b>…</b>  <i>…</i>  <br>
/// Tags may be nested. Anything else between angle brackets is text.
namespace RichText {

struct Span {
  std::size_t start = 0;  // in bytes of the text; a span reaches to the next one's start
  std::optional<float> size;
  std::optional<Color> color;
  bool bold = false;
  bool italic = false;
};

struct Parsed {
  std::string text;  // without tags
  std::vector<Span> spans;
};

Parsed Parse(std::string_view p_tagged);

/// Makes a foreign text, such as a player's name, safe to stand within a text with tags.
std::string Escape(std::string_view p_plain);

}  // namespace RichText

/// Whether a text holds letters that are written from right to left.
bool HasRightToLeftLetters(std::string_view p_text);

}  // namespace orlax
