/*
 * Stateless helpers that judge the brightness of colours and turn text and numbers into display
 * text. The capitalising of separated words builds on that of a single word, and the float form of
 * the two-digit format on the integer one.
 */
#include "foundation/Extensions.h"

#include <algorithm>
#include <array>
#include <charconv>

#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace orlax {

bool IsGrayscaleValid(const Color& p_mainColor, float p_minGrayScale, float p_maxGrayScale) {
  // The weights add up to 1, so channels from 0 to 1 give a luma in the same range. Full red and
  // green without blue give 0.886, which is above the limit of 0.8 below.
  const float luma = 0.299f * p_mainColor.r + 0.587f * p_mainColor.g + 0.114f * p_mainColor.b;
  return luma >= p_minGrayScale && luma <= p_maxGrayScale;
}

bool IsColorTooBright(const Color& p_color) {
  return !IsGrayscaleValid(p_color, 0.0f, 0.8f);
}

int CountChar(std::string_view p_string, char p_char) {
  return static_cast<int>(std::ranges::count(p_string, p_char));
}

std::string FirstLetterToUpperCase(std::string_view p_text) {
  // Stays 0 for an empty text. For "élan" it starts at 1 and moves to 2, as the first letter takes
  // two bytes in UTF-8; cutting it there would break the character.
  std::size_t end = std::min<std::size_t>(1, p_text.size());
  while (end < p_text.size() && (p_text[end] & 0xC0) == 0x80) ++end;  // the first letter's other bytes
  return ToUpperCase(p_text.substr(0, end)) + std::string(p_text.substr(end));
}

std::string FirstLetterBetweenUnderscoreToUpperCase(std::string_view p_text, char p_separator) {
  std::string text;
  while (true) {
    const std::size_t end = p_text.find(p_separator);
    text += FirstLetterToUpperCase(p_text.substr(0, end));
    // The last part has no separator behind it. With '_' as separator, "a__b" becomes "A__B".
    if (end == std::string_view::npos) return text;
    text += p_separator;
    p_text.remove_prefix(end + 1);
  }
}

std::string ToDoubleDigitsFormat(int p_val) {
  if (p_val >= 100) Log::Warning("Cannot convert to double digits format : val > 100");
  return (p_val <= 9 ? "0" : "") + std::to_string(p_val);
}

std::string ToDoubleDigitsFormat(float p_val) {
  return ToDoubleDigitsFormat(RoundToInt(p_val));
}

std::string ChangeSize(std::string_view p_baseText, float p_size) {
  std::array<char, 32> digits{};
  // Writes the shortest form that reads back as the same float, whatever the locale: 12.5 gives
  // "12.5", with a point. No terminating zero is written, so the string is built up to the
  // returned end.
  const auto end = std::to_chars(digits.data(), digits.data() + digits.size(), p_size).ptr;
  return "<size=" + std::string(digits.data(), end) + ">" + std::string(p_baseText) + "</size>";
}

}  // namespace orlax
