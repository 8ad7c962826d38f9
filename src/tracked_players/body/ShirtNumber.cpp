/*
 * Draws the ten digits into one texture and sets up a shirt's material to show up to two of them.
 * Digits are strokes, turned into a soft distance image in which one half marks the edge.
 * ShowNumber draws that image on its first call and shares it among the materials after that; the
 * number itself goes into a vector, so a new number needs no new texture.
 */
#include <algorithm>
#include <array>
#include <span>
#include <vector>

#include "engine/core/ProcessWide.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "tracked_players/body/Athlete.h"
#include "tracked_players/body/DistanceFields.h"

namespace orlax {

namespace {

/// Each digit in one stroke, 4 wide and 8 high.
const std::array<std::vector<Vector2>, 10> s_digits{
    {{{1, 0}, {3, 0}, {4, 1}, {4, 7}, {3, 8}, {1, 8}, {0, 7}, {0, 1}, {1, 0}},
     {{0.8f, 6.6f}, {2.3f, 8}, {2.3f, 0}},
     {{0, 6.8f}, {0, 7}, {1, 8}, {3, 8}, {4, 7}, {4, 5.2f}, {0, 0.8f}, {0, 0}, {4, 0}},
     {{0, 7},
      {1, 8},
      {3, 8},
      {4, 7},
      {4, 5.2f},
      {3, 4.2f},
      {1.6f, 4.2f},
      {3, 4.2f},
      {4, 3.2f},
      {4, 1},
      {3, 0},
      {1, 0},
      {0, 1}},
     {{3, 0}, {3, 8}, {0, 3}, {0, 2.2f}, {4, 2.2f}},
     {{4, 8}, {0, 8}, {0, 4.6f}, {3, 4.6f}, {4, 3.6f}, {4, 1}, {3, 0}, {1, 0}, {0, 1}},
     {{4, 7}, {3, 8}, {1, 8}, {0, 7}, {0, 1}, {1, 0}, {3, 0}, {4, 1}, {4, 3.4f}, {3, 4.4f}, {0, 4.4f}},
     {{0, 8}, {4, 8}, {4, 7}, {1.6f, 0}},
     {{1, 4.2f},
      {0, 5.2f},
      {0, 7},
      {1, 8},
      {3, 8},
      {4, 7},
      {4, 5.2f},
      {3, 4.2f},
      {1, 4.2f},
      {0, 3.2f},
      {0, 1},
      {1, 0},
      {3, 0},
      {4, 1},
      {4, 3.2f},
      {3, 4.2f}},
     {{0, 1}, {1, 0}, {3, 0}, {4, 1}, {4, 7}, {3, 8}, {1, 8}, {0, 7}, {0, 4.6f}, {1, 3.6f}, {4, 3.6f}}}};

/// All digits in a row; one half is their edge.
Image DrawDigits() {
  constexpr int width = 42, height = 64;
  // In pixels a digit is 22.8 wide, and its stroke adds 5.4 on each side. That leaves about 4
  // pixels to the sides of its cell, as much as the soft edge needs to fade out before the next
  // digit.
  constexpr float unit = 5.7f, stroke = 0.95f, softness = 8;
  Image image(width * 10, height, 1);
  for (int x = 0; x < image.width; ++x) {
    const std::span path(s_digits[static_cast<std::size_t>(x / width)]);
    for (int y = 0; y < height; ++y) {
      // From the pixel's centre to the units of the strokes: the middle of the cell is (2, 4), and
      // y is turned round because the image's rows run downward.
      const Vector3 p{(static_cast<float>(x % width) + 0.5f - width / 2) / unit + 2,
                      (height / 2 - static_cast<float>(y) - 0.5f) / unit + 4, 0};
      float distance = 100;
      for (std::size_t i = 1; i < path.size(); ++i) {
        const Vector3 from{path[i - 1].x, path[i - 1].y, 0}, to{path[i].x, path[i].y, 0};
        // The nearest segment counts, which unites them into one shape.
        distance = std::min(distance, athlete::Rod(p, from, to, stroke));
      }
      *image.At(x, y) = static_cast<std::uint8_t>(Clamp01(0.5f - distance * unit / softness) * 255 + 0.5f);
    }
  }
  return image;
}

}  // namespace

void ShowNumber(Material& p_top, std::string_view p_number, bool p_isInFrontToo) {
  static ProcessWide<std::shared_ptr<Texture>> s_texture;
  if (!*s_texture) *s_texture = std::make_shared<Texture>(DrawDigits());
  // Counted from the end, so "7" gives -1 and 7, "23" gives 2 and 3, and of "123" only the last
  // two digits show. Anything that is no digit gives -1 too.
  const auto digit = [&](std::size_t p_fromEnd) {  // below 0 for none
    const char letter = p_number.size() < p_fromEnd ? ' ' : p_number[p_number.size() - p_fromEnd];
    return letter >= '0' && letter <= '9' ? static_cast<float>(letter - '0') : -1.0f;
  };
  constexpr float height = 0.27f;  // metres
  p_top.SetTexture("_Digits", *s_texture);
  // The vector can only be set as a whole; its z is read back so that it keeps its value.
  p_top.SetVector("_Number", {digit(2), digit(1), p_top.GetVector("_Number").z, height});
  p_top.SetFloat("_NumberInFront", p_isInFrontToo ? 1.0f : 0.0f);
}

}  // namespace orlax
