/*
 * Paints the arena's textures in code: seats, signs, court wear, grain, lettering and clouds.
 * Brush mixes ellipses, boxes and text into an Image counted from its upper left corner, Haze
 * supplies smooth noise, and each painter moves its finished Image into a Texture. The Rect
 * functions tell where a painted part lies, in shares from the lower left corner, so they and the
 * painters must agree on the same units. Seats and Signs keep their texture for later calls, while
 * the others paint anew each time. Generators start from fixed seeds, so the order of draws shapes
 * the result.
 */
#include "venues/ArenaPictures.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <random>

#include "engine/core/ProcessWide.h"
#include "engine/text/DistanceField.h"
#include "engine/text/Font.h"
#include "engine/text/TextLayout.h"

namespace orlax {

namespace {

using Random = std::mt19937;

// Takes the upper 24 of 32 bits, as many as a float holds exactly, so the share runs from 0 to
// just below 1.
float Between(Random& p_random, float p_low, float p_high) {
  return p_low + (p_high - p_low) * static_cast<float>(p_random() >> 8) / static_cast<float>(1 << 24);
}

template <std::size_t Count>
Color OneOf(Random& p_random, const std::array<unsigned, Count>& p_colors) {
  return Color::Hex(p_colors[p_random() % Count]);
}

/// Paints on an image whose pixels begin at the upper left corner. Its units may be several pixels long.
class Brush {
 public:
  explicit Brush(Image& p_image, int p_scale = 1) : _image(p_image), _scale(p_scale) {}

  // Lays a colour over a pixel whose colour is not multiplied by its opacity. Over a clear pixel
  // the new colour counts in full, over an opaque one by p_share. Half over half gives an opacity
  // of 0.75, in which the new colour has 0.5 / 0.75, two thirds. It checks no bounds, so callers
  // must stay inside the image.
  void Blend(int p_x, int p_y, const Color& p_color, float p_share) {
    std::uint8_t* pixel = _image.At(p_x, p_y);
    const float before = static_cast<float>(pixel[3]) / 255;
    const float after = before + (1 - before) * p_share;
    const float share = after > 0 ? p_share / after : 0;
    const float color[] = {p_color.r, p_color.g, p_color.b};
    for (int i = 0; i < 3; ++i) {
      // Colours above 1 are capped, since more than 255 doesn't fit the byte. The 0.5 rounds to
      // the nearest value.
      pixel[i] = static_cast<std::uint8_t>(LerpUnclamped(pixel[i], std::min(color[i], 1.0f) * 255, share) + 0.5f);
    }
    pixel[3] = static_cast<std::uint8_t>(after * 255 + 0.5f);
  }

  /// Its edge fades over some pixels.
  void Ellipse(Vector2 p_centre, Vector2 p_radii, const Color& p_color, float p_softness) {
    const auto scale = static_cast<float>(_scale);
    p_centre *= scale;
    p_radii *= scale;
    p_softness *= scale;
    const Vector2 reach = p_radii + Vector2{p_softness, p_softness};
    const float least = std::min(p_radii.x, p_radii.y);
    // Clipped to the image, so that a shape may reach over its border.
    const int top = std::max(static_cast<int>(p_centre.y - reach.y), 0);
    const int bottom = std::min(static_cast<int>(p_centre.y + reach.y) + 1, _image.height - 1);
    const int left = std::max(static_cast<int>(p_centre.x - reach.x), 0);
    const int right = std::min(static_cast<int>(p_centre.x + reach.x) + 1, _image.width - 1);
    for (int y = top; y <= bottom; ++y) {
      const float up = (static_cast<float>(y) + 0.5f - p_centre.y) / p_radii.y;
      for (int x = left; x <= right; ++x) {
        const float along = (static_cast<float>(x) + 0.5f - p_centre.x) / p_radii.x;
        // Pixels from the outline, exact for a circle and only near for a long ellipse. The share
        // is 0.5 on the outline: with a softness of 6 pixels it is 1 from 3 pixels inside and 0
        // from 3 outside.
        const float distance = (std::sqrt(along * along + up * up) - 1) * least;
        const float share = Clamp01(0.5f - distance / p_softness);
        if (share > 0) Blend(x, y, p_color, share * p_color.a);
      }
    }
  }

  // Nothing is clipped, so the box must lie within the image. Rows go from p_upper towards
  // p_lower, which the last one doesn't quite reach: with 4 rows it is 3/4 of the way.
  void Box(int p_left, int p_top, int p_width, int p_height, const Color& p_upper, const Color& p_lower) {
    for (int* length : {&p_left, &p_top, &p_width, &p_height}) *length *= _scale;
    for (int y = 0; y < p_height; ++y) {
      const Color color = LerpUnclamped(p_upper, p_lower, static_cast<float>(y) / static_cast<float>(p_height));
      for (int x = 0; x < p_width; ++x) Blend(p_left + x, p_top + y, color, color.a);
    }
  }

  /// In the middle of a box, as large as it fits.
  void Text(const char* p_text, float p_left, float p_top, float p_width, float p_height, const Color& p_color) {
    for (float* length : {&p_left, &p_top, &p_width, &p_height}) *length *= static_cast<float>(_scale);
    TextFormat format;
    format.font = Font::Find(Fonts::ExtraBold);
    format.autoSize = true;
    format.maxSize = 400;
    format.wrap = false;
    format.characterSpacing = 6;
    format.alignment = TextAlignment::Centre();
    const ShapedText text = ShapeText(p_text, format);
    const TextLines lines = BreakLines(text, format, p_width, p_height);
    for (const PlacedGlyph& glyph : PlaceGlyphs(text, lines, format, {0, 0, p_width, p_height})) {
      // The field is a square larger than the letter: at a size of 100 it has 130 pixels, from 15
      // left of the origin to 115 right of it, and from 25 below to 105 above.
      const int size = static_cast<int>(glyph.size * 1.3f);
      const Vector2 low{-0.15f, -0.25f};  // below and left of the origin, in font sizes
      constexpr float softness = 1.5f;
      const Image field =
          MakeDistanceField(glyph.file->Outline(glyph.index, glyph.size), low, glyph.size, size, size, softness);
      const int left = static_cast<int>(p_left + glyph.position.x + low.x * glyph.size);
      // The layout measures upwards from the bottom of the box, the image downwards from its top,
      // so y changes its sign. As low.y is negative, the field ends below the baseline.
      const int bottom = static_cast<int>(p_top + p_height - glyph.position.y - low.y * glyph.size);
      for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
          const int toX = left + x, toY = bottom - size + y;
          // Margins of a field may pass the border of the image, and Blend doesn't check where it
          // writes.
          if (*field.At(x, y) == 0 || toX < 0 || toY < 0 || toX >= _image.width || toY >= _image.height) continue;
          Blend(toX, toY, p_color, static_cast<float>(*field.At(x, y)) / 255 * p_color.a);
        }
      }
    }
  }

 private:
  Image& _image;
  int _scale;
};

// --- Spectators

constexpr std::array s_clothes{0xe9e6dcu, 0xf0efeau, 0xd9d3c5u, 0xc4bba8u, 0xa9b4bdu, 0x8d9aa6u, 0x6d7f92u,
                               0x44566bu, 0x2f3a49u, 0x8b8f80u, 0xb7a78eu, 0x9c8672u, 0xc4b2a8u, 0x7e6f6du,
                               0xdfe4e6u, 0xb8c4ccu, 0x5c6b62u, 0xe4dccbu, 0x3d4148u, 0x8d766cu};
constexpr std::array s_skins{0xdcae90u, 0xc48f6cu, 0x96694bu, 0xe6c1a4u, 0x6b4a36u, 0xd2a07cu};

// --- Signs

constexpr int s_signs = 1024, s_signsHigh = 648;  // units
constexpr int s_fine = 2;                         // pixels for each
constexpr int s_nameHeight = 64, s_nameWidth = 512;
// 14 rows of 18 units fill 252 of the 256, which leaves 4 for the white strip.
constexpr int s_seatRow = 18, s_seatsEnd = 14 * s_seatRow, s_seatsHigh = 256;  // white below
constexpr std::array<const char*, ArenaPictures::NameCount> s_names{"ORLAX", "VELLOWAY", "MARLUNE", "TARNQUIST"};

// Turns units from the upper left into shares from the lower left. The screen starts at 384 and is
// 256 high, so it ends at 640 of 648, and its Rect begins 8/648 above the bottom.
constexpr Rect OnSigns(float p_left, float p_top, float p_width, float p_height) {
  return {p_left / s_signs, 1 - (p_top + p_height) / s_signsHigh, p_width / s_signs, p_height / s_signsHigh};
}

/// Without the edges, where small copies of the picture mix with what is beside it.
Rect NameAt(float p_left, int p_name) {
  // Numbers past the last name begin again: 5 gives name 1, whose top is at 64. A negative number
  // would fall outside the picture.
  const float top = static_cast<float>(p_name % ArenaPictures::NameCount * s_nameHeight);
  // 416 by 52 units, which is eight to one. Change both margins together to keep that shape, and
  // keep them smaller than those of the letters in Signs().
  return OnSigns(p_left + 48, top + 6, s_nameWidth - 96, s_nameHeight - 12);
}

// --- Wear

/// Smooth random values over the whole picture.
class Haze {
 public:
  // There is one value more than cells each way, so that the last cell has neighbours too: 13 by 7
  // cells need 14 * 8 = 112 values. They come from the caller's generator, so another grid size
  // changes all that is drawn after it.
  Haze(Random& p_random, int p_columns, int p_rows) : _columns(p_columns), _rows(p_rows) {
    for (int i = 0; i < (p_columns + 1) * (p_rows + 1); ++i) _values.push_back(Between(p_random, 0, 1));
  }
  // Mixes the four values around the point, first along the upper and the lower row, then between
  // the two. The result stays between 0 and 1. A p_y of 1 would read past the last row.
  float At(float p_x, float p_y) const {  // shares of the picture, below 1
    const float x = p_x * static_cast<float>(_columns), y = p_y * static_cast<float>(_rows);
    const int column = static_cast<int>(x), row = static_cast<int>(y);
    // Level at 0 and 1, so that the borders of cells don't show as creases.
    const auto smooth = [](float t) { return t * t * (3 - 2 * t); };
    const float right = smooth(x - static_cast<float>(column)), down = smooth(y - static_cast<float>(row));
    const auto* first = &_values[static_cast<std::size_t>(row * (_columns + 1) + column)];
    const auto* second = first + _columns + 1;
    return LerpUnclamped(LerpUnclamped(first[0], first[1], right), LerpUnclamped(second[0], second[1], right), down);
  }

 private:
  int _columns, _rows;
  std::vector<float> _values;
};

}  // namespace

Rect ArenaPictures::NameOnWall(int p_name) {
  return NameAt(0, p_name);
}
Rect ArenaPictures::NameOnRibbon(int p_name) {
  return NameAt(s_nameWidth, p_name);
}
Rect ArenaPictures::Windows() {
  return OnSigns(0, 256, 1024, 128);
}
Rect ArenaPictures::Screen() {
  return OnSigns(0, 384, 512, 256);
}

// Counts from the lowest row upwards, above the white strip: 3 rows begin at 4/256 and are 54/256
// high. More than 14 would pass the top of the picture. Sideways it takes units 8 to 72 of 80, and
// as seats go from 12 to 68, 4 dark units stay at each end.
Rect ArenaPictures::SeatRows(int p_rows) {
  return {0.1f, static_cast<float>(s_seatsHigh - s_seatsEnd) / s_seatsHigh, 0.8f,
          static_cast<float>(s_seatRow * p_rows) / s_seatsHigh};
}

std::shared_ptr<Texture> ArenaPictures::Seats() {
  // Filled by the first call; later ones return the same texture.
  static ProcessWide<std::shared_ptr<Texture>> s_texture;
  if (*s_texture) return *s_texture;
  constexpr int width = 80;
  Image image(width * s_fine, s_seatsHigh * s_fine);
  Brush brush(image, s_fine);
  const Color shell = Color::Hex(0x2b5070), below = Color::Hex(0x2e343a);
  // Opacity is set after the scaling, so that the factor only darkens and the box still covers
  // what is below.
  const auto shade = [&](float p_share) { return (shell * p_share).WithAlpha(1); };
  brush.Box(0, 0, width, s_seatsEnd, below, below);
  brush.Box(0, s_seatsEnd, width, s_seatsHigh - s_seatsEnd, Color::White(), Color::White());
  for (int top = 0; top < s_seatsEnd; top += s_seatRow) {  // backs and seats
    // The back takes 12 units and the seat 4; the last 2 of the 18 stay dark and part the rows.
    brush.Box(12, top, 56, 12, shell, shade(0.7f));
    brush.Box(12, top + 12, 56, 4, shade(0.6f), shell);
  }
  *s_texture = std::make_shared<Texture>(std::move(image));
  return *s_texture;
}

// From the top, names take 256 units, on the left for walls and on the right for the ribbon. Then
// come 128 of windows, 256 of screen and 8 of white. The Rect functions repeat these numbers, so a
// part must be moved in both places.
std::shared_ptr<Texture> ArenaPictures::Signs() {
  static ProcessWide<std::shared_ptr<Texture>> s_texture;
  if (*s_texture) return *s_texture;
  Image image(s_signs * s_fine, s_signsHigh * s_fine);
  Brush brush(image, s_fine);
  const Color white = Color::White(), wall = Color::Hex(0x1a4866), ribbon = Color::Hex(0x0e2a44);
  brush.Box(0, 640, s_signs, s_signsHigh - 640, white, white);  // for all that has no picture
  for (int i = 0; i < NameCount; ++i) {
    const int top = i * s_nameHeight;
    const auto y = static_cast<float>(top);
    brush.Box(0, top, s_nameWidth, s_nameHeight, wall, wall);
    brush.Box(s_nameWidth, top, s_nameWidth, s_nameHeight, ribbon, ribbon);
    const auto* name = s_names[static_cast<std::size_t>(i)];
    brush.Text(name, 56, y + 8, s_nameWidth - 112, s_nameHeight - 16, Color::Hex(0x86a6b8));
    brush.Text(name, s_nameWidth + 56, y + 12, s_nameWidth - 112, s_nameHeight - 24, Color::Hex(0xe3d9bd));
  }
  // Rooms behind glass, where people stand in warm light.
  Random random(5);
  brush.Box(0, 256, 1024, 128, Color::Hex(0x8a7356), Color::Hex(0x3d3a3a));
  // Positions are drawn before colours, and the fixed seed places the same people each time.
  for (int i = 0; i < 70; ++i) {
    const float x = Between(random, 0, 1023), up = Between(random, 330, 345);
    const Color shade = (OneOf(random, s_clothes) * 0.4f).WithAlpha(1);
    brush.Ellipse({x, up}, {8, 5}, (OneOf(random, s_skins) * 0.5f).WithAlpha(1), 5);
    brush.Ellipse({x, up + 28}, {13, 24}, shade, 6);
  }
  // Painted after the people, so that the posts stand before them: 16 panes of 64 units, each with
  // a post at its left and a lamp in its middle.
  for (int i = 0; i < 16; ++i) {
    brush.Ellipse({static_cast<float>(i) * 64 + 32, 268}, {12, 3}, Color::Hex(0xffe2b0), 5);
    brush.Box(i * 64, 256, 4, 128, Color::Hex(0x26323d), Color::Hex(0x1c262f));
  }
  brush.Box(0, 378, 1024, 6, Color::Hex(0x26323d), Color::Hex(0x26323d));
  // Also after the people: a body whose head is at 340 reaches down to 340 + 28 + 24 = 392, and
  // the screen covers what passes 384 here.
  brush.Box(0, 384, 512, 256, Color::Hex(0x1d5f96), Color::Hex(0x0c2c50));
  brush.Text("ORLAX", 60, 440, 392, 110, Color::Hex(0xf2f5f5));
  brush.Box(176, 566, 160, 6, Color::Hex(0xd9e04a), Color::Hex(0xd9e04a));
  *s_texture = std::make_shared<Texture>(std::move(image), TextureOptions{.sharpWhenSlanted = true});
  return *s_texture;
}

std::shared_ptr<Texture> ArenaPictures::Wear() {
  constexpr int width = 1024, height = 512;  // 3.7 cm a pixel
  // Pixels in a metre: 1024 over 38 m, about 26.9.
  constexpr float metre = width / 38.0f;
  Image image(width, height);
  Random random(3);
  // Blotches, fine spots and streaks. With 6 columns against 170 rows the last are drawn out along
  // the court. All three share one generator, so their order matters.
  const Haze wide(random, 13, 7), fine(random, 90, 45), streaks(random, 6, 170);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      const float along = static_cast<float>(x) / width, across = static_cast<float>(y) / height;
      const float toWall = static_cast<float>(std::min({x, y, width - 1 - x, height - 1 - y})) / metre;
      // The noise lies between -0.05 and 0.17. What is still below 0 after the next terms becomes
      // clear paint.
      float dark = 0.09f * wide.At(along, across) + 0.04f * fine.At(along, across) + 0.04f * streaks.At(along, across) +
                   Between(random, 0, 0.05f) - 0.05f;
      // 0.26 at the edge, about 0.09 one metre in and 0.03 at two.
      dark += 0.26f * std::exp(-toWall * 1.1f);  // the boards keep light away
      const float fromMiddle = (along - 0.5f) * (along - 0.5f) + (across - 0.5f) * (across - 0.5f);
      dark += 0.18f * fromMiddle;
      dark = std::max(dark, 0.0f);
      // Where players stand, behind the baselines, the paint has become lighter.
      const float behind = std::abs(along - 0.5f) * 38 - 12.3f, aside = (across - 0.5f) * 20 / 3.2f;
      // Strongest 12.3 m from the middle of the court's length. It falls to 1/e at 0.9 m from
      // there, whose square is 0.81, or at 3.2 m aside.
      const float worn = 0.1f * fine.At(along, across) * std::exp(-behind * behind / 0.81f - aside * aside);
      // Joins two layers in one pixel: black with opacity dark, and over it a pale blue with
      // opacity worn. Black adds no colour, so the blue is scaled by worn / all. With dark 0.2 and
      // worn 0.1, all is 0.28, share about 91 and the pixel 38, 47, 56, 71. The lower limit
      // prevents a division by zero where both are 0.
      const float all = 1 - (1 - dark) * (1 - worn), share = worn / std::max(all, 0.001f) * 255;
      const float pixel[] = {0.42f * share, 0.52f * share, 0.62f * share, all * 255};
      std::ranges::transform(pixel, image.At(x, y), [](float p_value) { return static_cast<std::uint8_t>(p_value); });
    }
  }
  // Only now, since the loops above overwrite pixels instead of mixing and would wipe out the
  // marks.
  Brush brush(image);
  const auto mark = [&](float p_x, float p_z, float p_long, float p_wide, const Color& p_color) {
    brush.Ellipse(Vector2{p_x + 19, p_z + 10} * metre, Vector2{p_long, p_wide} * metre, p_color, 1.5f);
  };
  // Ends alternate and three of five marks are slides. As 2 and 5 share no factor, each end gets
  // 210 slides and 140 balls.
  for (int i = 0; i < 700; ++i) {
    const float side = i % 2 ? 1.0f : -1.0f;
    // Three draws added together gather around 0 and thin out towards -3 and 3.
    const float spread = Between(random, -1, 1) + Between(random, -1, 1) + Between(random, -1, 1);
    const bool isSlide = i % 5 < 3;
    if (isSlide) {  // where players stop, behind the baseline
      mark(side * (12.3f + Between(random, -1, 1) + Between(random, -1, 1)), spread * 2.2f,
           Between(random, 0.03f, 0.07f), Between(random, 0.1f, 0.35f), {0.02f, 0.05f, 0.1f, 0.05f});
    } else {  // where balls come down
      mark(side * (8.4f + Between(random, -3, 3)), spread * 1.9f, 0.04f, 0.03f, {0.9f, 0.95f, 0.85f, 0.05f});
    }
  }
  return std::make_shared<Texture>(std::move(image));
}

std::shared_ptr<Texture> ArenaPictures::Grain() {
  constexpr int size = 256;
  Image image(size, size);  // four equal values a pixel: some devices read that faster than one
  Random random(5);
  for (int i = 0; i < size * size; ++i) {
    // Each pixel is drawn on its own, so the repeats join without a seam.
    std::fill_n(image.At(i % size, i / size), 4, static_cast<std::uint8_t>(Between(random, 0, 255)));
  }
  return std::make_shared<Texture>(std::move(image), TextureOptions{.wrap = TextureWrap::Repeat});
}

std::shared_ptr<Texture> ArenaPictures::Words(const std::vector<const char*>& p_words) {
  constexpr int width = 512, height = width / 4, margin = 8;
  Image image(width, height * static_cast<int>(p_words.size()));
  Brush brush(image);
  int top = 0;
  for (const char* word : p_words) {
    // The box is 496 by 112 in a row of 512 by 128, so that words keep clear of the rows above and
    // below.
    brush.Text(word, margin, static_cast<float>(top + margin), width - 2 * margin, height - 2 * margin, Color::White());
    top += height;
  }
  for (std::size_t i = 0; i < image.pixels.size(); i += 4) {  // clear ones still give their colour to the edges
    // Leaves the fourth value, the opacity, which alone carries the shape of the letters.
    std::fill_n(&image.pixels[i], 3, std::uint8_t{255});
  }
  return std::make_shared<Texture>(std::move(image), TextureOptions{.sharpWhenSlanted = true});
}

std::shared_ptr<Texture> ArenaPictures::Clouds() {
  constexpr int size = 256;
  Image image(size, size);
  Random random(21);
  // From coarse to fine, each with more rows than columns, so that shapes come out wider than
  // high.
  const Haze layers[] = {{random, 4, 7}, {random, 9, 15}, {random, 21, 33}, {random, 47, 71}, {random, 100, 128}};
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      const float along = static_cast<float>(x) / size, across = static_cast<float>(y) / size;
      float sum = 0, weight = 0.5f;
      for (const Haze& layer : layers) {
        sum += weight * layer.At(along, across);
        // The weights 0.5, 0.275, 0.151, 0.083 and 0.046 add up to about 1.06, so the sum lies
        // around one half.
        weight *= 0.55f;
      }
      const float toEdge = 2 * std::min({along, across, 1 - along, 1 - across});
      // Sums up to 0.45 stay clear and those from 0.8 on are full; 0.625 gives 0.5. The second
      // factor is 0 at the border and 1 from a sixth of the picture inwards, so that no cloud is
      // cut off.
      const float share = SmoothStep(0, 1, (sum - 0.45f) / 0.35f) * SmoothStep(0, 1, toEdge * 3);
      // Thick parts are warmer, and the opacity ends at 215: a share of 0.5 gives 255, 241, 224,
      // 107.
      const std::uint8_t color[] = {255, static_cast<std::uint8_t>(246 - 10 * share),
                                    static_cast<std::uint8_t>(236 - 24 * share),
                                    static_cast<std::uint8_t>(215 * share)};
      std::copy_n(color, 4, image.At(x, y));
    }
  }
  return std::make_shared<Texture>(std::move(image));
}

}  // namespace orlax
