#include "foundation/Extensions.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <charconv>

#include "engine/core/Log.h"

namespace orlax {

bool IsGrayscaleValid(const Color& p_mainColor, float p_minGrayScale, float p_maxGrayScale) {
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
  std::string text(p_text);
  if (!text.empty()) text.front() = static_cast<char>(std::toupper(static_cast<unsigned char>(text.front())));
  return text;
}

std::string FirstLetterBetweenUnderscoreToUpperCase(std::string_view p_text, char p_separator) {
  std::string text = FirstLetterToUpperCase(p_text);
  for (std::size_t i = 1; i < text.size(); ++i) {
    if (text[i - 1] == p_separator) text[i] = static_cast<char>(std::toupper(static_cast<unsigned char>(text[i])));
  }
  return text;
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
  const auto end = std::to_chars(digits.data(), digits.data() + digits.size(), p_size).ptr;
  return "<size=" + std::string(digits.data(), end) + ">" + std::string(p_baseText) + "</size>";
}

}  // namespace orlax
