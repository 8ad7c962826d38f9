#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/maths/Geometry.h"
#include "engine/render/Texture.h"
#include "engine/text/DistanceField.h"

namespace orlax {

struct IconShape;

/// The texture with all glyphs and icons that were shown so far, made on demand. Each texel tells how far the glyph's
/// edge is, so that edges are sharp at any size.
class GlyphAtlas {
 public:
  static GlyphAtlas& Current();

  GlyphAtlas();

  /// Texels over which the distance runs from the least to the greatest value; 0.5 is the edge.
  static constexpr float DistanceRange = 12;

  struct Glyph {
    Rect texels;  // from the upper left corner of the texture
    Rect box;     // the same area around the glyph's origin, in shares of the font size; empty for a space
  };

  /// Glyphs come in two resolutions. Large letters need the finer one, and small ones would flicker with it.
  static bool NeedsDetail(float p_pixelSize) { return p_pixelSize > 64; }
  const Glyph& Get(const FontFile& p_file, std::uint32_t p_glyph, bool p_detailed);
  /// Its box is in shares of the icon's grid, from the lower left corner.
  const Glyph& Get(const IconShape& p_icon, bool p_detailed);

  /// Of glyphs and icons that are there.
  int Count() const { return static_cast<int>(_glyphs.size() + _icons.size()); }

  const std::shared_ptr<Texture>& GetTexture() const { return _texture; }
  /// Grows when the atlas was full and began anew; what was got before is worthless then.
  int Generation() const { return _generation; }

 private:
  struct Shelf {
    int top = 0;
    int height = 0;
    int used = 0;  // from the left
  };

  Glyph Make(std::vector<FontFile::Line> p_outline, float p_resolution, Pen p_pen);
  Vector2 FindRoom(int p_width, int p_height);
  void Grow();
  void Clear();

  std::unordered_map<std::uint64_t, Glyph> _glyphs;
  std::map<std::pair<std::string_view, bool>, Glyph> _icons;
  std::vector<Shelf> _shelves;
  Image _image;  // kept to grow the texture
  std::shared_ptr<Texture> _texture;
  int _usedHeight = 0;
  int _generation = 0;
};

}  // namespace orlax
