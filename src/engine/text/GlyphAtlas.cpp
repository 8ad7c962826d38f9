/*
 * Draws each glyph or icon as a distance field when it is first asked for, and keeps its place in
 * one texture. Get looks it up by key; if it is new, Make measures the outline, has the field
 * made, finds room on a shelf and copies it into both the image and the texture. When there is no
 * height left, everything is dropped and the generation rises, so places and references from
 * earlier calls must be fetched again.
 */
#include "engine/text/GlyphAtlas.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/core/ProcessWide.h"
#include "engine/text/IconShape.h"

namespace orlax {

namespace {

constexpr int Width = 2048;
constexpr int FirstHeight = 512;
constexpr int GreatestHeight = 4096;
// Texels per font size.
constexpr float PlainResolution = 48;
constexpr float DetailedResolution = 128;

ProcessWide<GlyphAtlas> s_atlas;

}  // namespace

GlyphAtlas& GlyphAtlas::Current() {
  return *s_atlas;
}

GlyphAtlas::GlyphAtlas() {
  Clear();
}

// Makes a new texture instead of emptying the old one, so whoever still holds that one keeps its
// picture. The constructor comes through here too, so the first generation is 1.
void GlyphAtlas::Clear() {
  _glyphs.clear();
  _icons.clear();
  _shelves.clear();
  _usedHeight = 0;
  _image = Image(Width, FirstHeight, 1);
  const TextureOptions options{TextureWrap::Clamp, TextureFilter::Linear};
  _texture = std::make_shared<Texture>(_image, options);
  ++_generation;
}

void GlyphAtlas::Grow() {
  Image larger(Width, _image.height * 2, 1);
  // The width stays the same, so every row keeps its offset and the pixels can be copied in one
  // go. Places are kept in texels and stay right.
  std::ranges::copy(_image.pixels, larger.pixels.begin());
  _image = std::move(larger);
  _texture->Update(_image);
}

Vector2 GlyphAtlas::FindRoom(int p_width, int p_height) {
  Shelf* best = nullptr;
  for (Shelf& shelf : _shelves) {
    // Much taller shelves are refused, so that small glyphs don't waste them: a height of 40 takes
    // shelves from 40 to 54. The lowest that fits wins.
    const bool fits = shelf.height >= p_height && shelf.used + p_width <= Width && shelf.height <= p_height * 5 / 4 + 4;
    if (fits && (!best || shelf.height < best->height)) best = &shelf;
  }
  if (!best) {
    // Rounded up to a multiple of 4, so that similar heights share a shelf: 41 becomes 44.
    const int height = (p_height + 3) / 4 * 4;
    if (_usedHeight + height > std::min(GreatestHeight, Texture::LongestSide())) Clear();
    while (_usedHeight + height > _image.height) Grow();
    _shelves.push_back({_usedHeight, height, 0});
    _usedHeight += height;
    best = &_shelves.back();
  }
  const Vector2 place{static_cast<float>(best->used), static_cast<float>(best->top)};
  best->used += p_width;
  return place;
}

const GlyphAtlas::Glyph& GlyphAtlas::Get(const FontFile& p_file, std::uint32_t p_glyph, bool p_detailed) {
  // The lowest bit is the detail, the next 32 are the glyph, and the file's id is above them. File
  // 1, glyph 5, detailed gives 2^33 + 11.
  const std::uint64_t key = static_cast<std::uint64_t>(p_file.Id()) << 33 | std::uint64_t{p_glyph} << 1 | p_detailed;
  const auto known = _glyphs.find(key);
  if (known != _glyphs.end()) return known->second;
  const float resolution = p_detailed ? DetailedResolution : PlainResolution;
  // Make may clear the maps, so the entry goes in only afterwards.
  const Glyph made = Make(p_file.Outline(p_glyph, resolution), resolution, {});
  return _glyphs.emplace(key, made).first->second;
}

const GlyphAtlas::Glyph& GlyphAtlas::Get(const IconShape& p_icon, bool p_detailed) {
  // The key only views the path, so its characters must outlive the entry, as those of a literal
  // do.
  const std::pair<std::string_view, bool> key{p_icon.path, p_detailed};
  const auto known = _icons.find(key);
  if (known != _icons.end()) return known->second;
  const float resolution = p_detailed ? DetailedResolution : PlainResolution;
  // In texels: 48 * 2 / 24 = 4 for the plain resolution.
  const Pen pen{p_icon.isFilled, resolution * IconShape::Stroke / IconShape::Grid};
  const Glyph made = Make(LinesOf(p_icon), resolution, pen);
  return _icons.emplace(key, made).first->second;
}

GlyphAtlas::Glyph GlyphAtlas::Make(std::vector<FontFile::Line> p_outline, float p_resolution, Pen p_pen) {
  if (p_outline.empty()) return {};
  Vector2 low = p_outline.front().from;
  Vector2 high = low;
  for (const auto& line : p_outline) {
    for (const Vector2 point : {line.from, line.to}) {
      low = {std::min(low.x, point.x), std::min(low.y, point.y)};
      high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
  }
  // Room for half the range and half the stroke beyond the outline: 6 texels for a glyph, 8 for a
  // plain icon.
  const float margin = (DistanceRange + p_pen.width) / 2;
  low = low - Vector2{margin, margin} / p_resolution;
  // `low` already includes its margin, so only the other side's is added below. A glyph 0.5 wide
  // takes 24 + 6 + 6 = 36 texels at 48.
  const Vector2 size = (high - low) * p_resolution;
  const int width = std::min(static_cast<int>(std::ceil(size.x + margin)), Width);
  const int height = std::min(static_cast<int>(std::ceil(size.y + margin)), GreatestHeight / 2);
  const Image field = MakeDistanceField(std::move(p_outline), low, p_resolution, width, height, DistanceRange, p_pen);

  // The extra texel keeps linear filtering from mixing in the neighbour to the right or below.
  const Vector2 place = FindRoom(width + 1, height + 1);
  const int left = static_cast<int>(place.x), top = static_cast<int>(place.y);
  for (int y = 0; y < height; ++y) {
    std::memcpy(_image.At(left, top + y), field.At(0, y), static_cast<std::size_t>(width));
  }
  _texture->AddPart(left, top, field);
  const Vector2 texels{static_cast<float>(width), static_cast<float>(height)};
  return {{place.x, place.y, texels.x, texels.y}, {low.x, low.y, texels.x / p_resolution, texels.y / p_resolution}};
}

}  // namespace orlax
