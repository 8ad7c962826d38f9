#include "engine/text/GlyphAtlas.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/core/ProcessWide.h"
#include "engine/text/DistanceField.h"
#include "engine/text/FontFile.h"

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

void GlyphAtlas::Clear() {
  _glyphs.clear();
  _shelves.clear();
  _usedHeight = 0;
  _image = Image(Width, FirstHeight, 1);
  const TextureOptions options{TextureWrap::Clamp, TextureFilter::Linear};
  _texture = std::make_shared<Texture>(_image, options);
  ++_generation;
}

void GlyphAtlas::Grow() {
  Image larger(Width, _image.height * 2, 1);
  std::ranges::copy(_image.pixels, larger.pixels.begin());
  _image = std::move(larger);
  _texture->Update(_image);
}

Vector2 GlyphAtlas::FindRoom(int p_width, int p_height) {
  Shelf* best = nullptr;
  for (Shelf& shelf : _shelves) {
    const bool fits = shelf.height >= p_height && shelf.used + p_width <= Width && shelf.height <= p_height * 5 / 4 + 4;
    if (fits && (!best || shelf.height < best->height)) best = &shelf;
  }
  if (!best) {
    const int height = (p_height + 3) / 4 * 4;
    if (_usedHeight + height > GreatestHeight) Clear();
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
  const std::uint64_t key = static_cast<std::uint64_t>(p_file.Id()) << 33 | std::uint64_t{p_glyph} << 1 | p_detailed;
  const auto known = _glyphs.find(key);
  if (known != _glyphs.end()) return known->second;
  const Glyph made = Make(p_file, p_glyph, p_detailed ? DetailedResolution : PlainResolution);
  return _glyphs.emplace(key, made).first->second;
}

GlyphAtlas::Glyph GlyphAtlas::Make(const FontFile& p_file, std::uint32_t p_glyph, float p_resolution) {
  auto outline = p_file.Outline(p_glyph, p_resolution);
  if (outline.empty()) return {};
  Vector2 low = outline.front().from;
  Vector2 high = low;
  for (const auto& line : outline) {
    low = {std::min(low.x, line.to.x), std::min(low.y, line.to.y)};
    high = {std::max(high.x, line.to.x), std::max(high.y, line.to.y)};
  }
  constexpr float Margin = DistanceRange / 2;
  low = low - Vector2{Margin, Margin} / p_resolution;
  const Vector2 size = (high - low) * p_resolution;
  const int width = std::min(static_cast<int>(std::ceil(size.x + Margin)), Width);
  const int height = std::min(static_cast<int>(std::ceil(size.y + Margin)), GreatestHeight / 2);
  const Image field = MakeDistanceField(std::move(outline), low, p_resolution, width, height, DistanceRange);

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
