#pragma once

#include <string>
#include <string_view>

#include "engine/maths/Color.h"
#include "engine/maths/Vector.h"

namespace orlax {

// Small conversions that the whole application uses.

constexpr Vector2 ChangeX(Vector2 p_vector, float p_value) {
  return {p_value, p_vector.y};
}
constexpr Vector2 ChangeY(Vector2 p_vector, float p_value) {
  return {p_vector.x, p_value};
}
constexpr Vector3 ChangeX(Vector3 p_vector, float p_value) {
  return {p_value, p_vector.y, p_vector.z};
}
constexpr Vector3 ChangeY(Vector3 p_vector, float p_value) {
  return {p_vector.x, p_value, p_vector.z};
}
constexpr Vector3 ChangeZ(Vector3 p_vector, float p_value) {
  return {p_vector.x, p_vector.y, p_value};
}
constexpr Color ChangeAlpha(const Color& p_color, float p_value) {
  return p_color.WithAlpha(p_value);
}

/// Whether the luma lies within the two limits, ends included.
bool IsGrayscaleValid(const Color& p_mainColor, float p_minGrayScale, float p_maxGrayScale);
/// Whether the luma exceeds 0.8. What can be read on a colour is told by `InkOn` (ui_kit/styles/Styles.h).
bool IsColorTooBright(const Color& p_color);

int CountChar(std::string_view p_string, char p_char);
std::string FirstLetterToUpperCase(std::string_view p_text);
/// Each part between separators gets its capital; empty parts stay.
std::string FirstLetterBetweenUnderscoreToUpperCase(std::string_view p_text, char p_separator);
/// Two digits with a leading zero; 100 and more come as they are, with a warning.
std::string ToDoubleDigitsFormat(int p_val);
/// Rounded first, halves to the even neighbour.
std::string ToDoubleDigitsFormat(float p_val);
/// The text in a size tag of rich text.
std::string ChangeSize(std::string_view p_baseText, float p_size);

constexpr float ConvertKmHToMs(float p_speed) {
  return p_speed / 3.6f;
}
constexpr float ConvertMsToKmH(float p_speed) {
  return p_speed * 3.6f;
}

}  // namespace orlax
