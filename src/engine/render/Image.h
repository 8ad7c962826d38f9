#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/maths/Color.h"

namespace orlax {

/// Pixels in memory, as a value: workers may make them. Rows run from the top down.
struct Image {
  int width = 0;
  int height = 0;
  int channels = 4;  // 4: red, green, blue, alpha; 1: one value
  std::vector<std::uint8_t> pixels;

  Image() = default;
  Image(int p_width, int p_height, int p_channels = 4)
      : width(p_width),
        height(p_height),
        channels(p_channels),
        pixels(static_cast<std::size_t>(p_width) * static_cast<std::size_t>(p_height) *
               static_cast<std::size_t>(p_channels)) {}

  /// From the bytes of a PNG or JPEG file. None when they are neither, are damaged, or ask for absurd sizes.
  static std::optional<Image> Decode(std::span<const std::uint8_t> p_encoded);
  std::vector<std::uint8_t> EncodePng() const;

  std::uint8_t* At(int p_x, int p_y) {
    return pixels.data() +
           (static_cast<std::size_t>(p_y) * static_cast<std::size_t>(width) + static_cast<std::size_t>(p_x)) *
               static_cast<std::size_t>(channels);
  }
  const std::uint8_t* At(int p_x, int p_y) const { return const_cast<Image*>(this)->At(p_x, p_y); }
  Color ColorAt(int p_x, int p_y) const;
  /// Puts the last row first, in place: new memory for a large picture costs more than all the rest.
  void TurnOver();
  /// Half as wide and high, but at least a pixel. Each takes the mean of four.
  Image Halved() const;
};

}  // namespace orlax
