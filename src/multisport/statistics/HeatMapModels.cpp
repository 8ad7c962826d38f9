/*
 * Turns the text of a heat map into a grey picture. ParseValues reads the digits into a flat list,
 * row after row, and HeatMapImage averages the values that fall under each pixel. Text that
 * doesn't fit the grid gives no picture, while a single unreadable value only counts as 0.
 */
#include "multisport/statistics/HeatMapModels.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace orlax::match {

namespace {

constexpr int s_highest = 9;
// Larger grids shrink to this size; smaller ones keep one pixel for each value.
constexpr int s_mostColumns = 900, s_mostRows = 600;

/// Empty when there aren't as many as expected. What isn't a number counts as 0.
std::vector<std::uint8_t> ParseValues(std::string_view p_text, std::int64_t p_expected) {
  // Checked before anything is reserved, so a huge grid with a short text costs no memory.
  if (std::ranges::count(p_text, ',') + 1 != p_expected) return {};
  std::vector<std::uint8_t> values;
  values.reserve(static_cast<std::size_t>(p_expected));
  const char* const end = p_text.data() + p_text.size();
  // Includes the end itself, so that an empty piece after a last comma still counts: "1,2," gives
  // three values, as the check above expects.
  for (const char* piece = p_text.data(); piece <= end;) {
    const char* const comma = std::find(piece, end, ',');
    // std::from_chars doesn't skip leading spaces.
    const char* first = std::find_if(piece, comma, [](char p_sign) { return p_sign != ' '; });
    int value = 0;
    if (std::from_chars(first, comma, value).ec != std::errc()) value = 0;
    values.push_back(static_cast<std::uint8_t>(std::clamp(value, 0, s_highest)));
    piece = comma + 1;
  }
  return values;
}

/// The part of a long side that one pixel of a shorter one stands for.
struct Span {
  // Begin is rounded down and end up, so no value is left out and neighbours may share one. For
  // 1000 columns on 900 pixels, pixel 0 takes columns 0 and 1, pixel 1 takes 1 and 2. At equal
  // sizes each pixel takes just its own.
  Span(int p_pixel, int p_pixels, int p_length)
      : begin(static_cast<int>(std::int64_t{p_pixel} * p_length / p_pixels)),
        end(static_cast<int>((std::int64_t{p_pixel + 1} * p_length + p_pixels - 1) / p_pixels)) {}
  int begin, end;
};

}  // namespace

std::optional<orlax::Image> HeatMapImage(std::string_view p_values, const HeatMapRoot& p_grid, bool p_isHomeTeam) {
  if (p_values.empty() || p_grid.column < 1 || p_grid.row < 1) return std::nullopt;
  const auto values = ParseValues(p_values, std::int64_t{p_grid.column} * p_grid.row);
  if (values.empty()) return std::nullopt;
  orlax::Image image(std::min(p_grid.column, s_mostColumns), std::min(p_grid.row, s_mostRows), 1);
  for (int y = 0; y < image.height; ++y) {
    const Span rows(y, image.height, p_grid.row);
    for (int x = 0; x < image.width; ++x) {
      const Span columns(x, image.width, p_grid.column);
      int sum = 0;
      for (int row = rows.begin; row < rows.end; ++row) {
        const std::uint8_t* line = values.data() + std::int64_t{row} * p_grid.column;
        for (int column = columns.begin; column < columns.end; ++column) sum += line[column];
      }
      const int count = (rows.end - rows.begin) * (columns.end - columns.begin);
      // The mean as a share of the highest value: a mean of 3 gives a third, which is stored as
      // 85.
      const float share = static_cast<float>(sum) / static_cast<float>(count * s_highest);
      *image.At(x, y) = static_cast<std::uint8_t>(std::lrint(share * 255));
    }
  }
  // Reversing all pixels swaps both left and right and near and far, which is half a turn.
  if (!p_isHomeTeam) std::ranges::reverse(image.pixels);  // the other way round
  return image;
}

}  // namespace orlax::match
