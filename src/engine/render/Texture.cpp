/*
 * Keeps pictures in memory until Upload brings them to the graphics chip. Update replaces the
 * whole picture, while UpdatePart and AddPart change a rectangle, either in the waiting picture or
 * as a part queued for the texture that exists. The two never wait together, and Upload depends on
 * that. Pictures come with the top row first and are turned over on their way.
 */
#include "engine/render/Texture.h"

#include <algorithm>
#include <bit>
#include <cstring>

#include "engine/core/Error.h"
#include "engine/core/ProcessWide.h"
#include "engine/render/TextureParts.h"

namespace orlax {

namespace {

ProcessWide<std::shared_ptr<Texture>> s_white;

// Copies row by row, since the target's rows are longer than the part's. Both need the same number
// of channels, and the part has to fit, which AddPart checks.
void Paste(Image& p_target, int p_x, int p_y, const Image& p_part) {
  const auto row = static_cast<std::size_t>(p_part.width) * static_cast<std::size_t>(p_part.channels);
  for (int y = 0; y < p_part.height; ++y) std::memcpy(p_target.At(p_x, p_y + y), p_part.At(0, y), row);
}

GLenum FormatOf(int p_channels) {
  return p_channels == 1 ? GL_RED : GL_RGBA;
}

}  // namespace

Texture::Handle::~Handle() {
  Count(0);
}

// Books only the difference to what this handle had before. Going from 0 to 400 bytes adds a
// texture and 400 bytes, from 400 to 100 takes off 300 bytes, and back to 0 removes the texture as
// well.
void Texture::Handle::Count(std::int64_t p_bytes) {
  gl::Memory& memory = gl::MemoryInUse();
  memory.textures += (p_bytes > 0) - (bytes > 0);
  memory.textureBytes += p_bytes - bytes;
  bytes = p_bytes;
}

Texture::Texture(Image p_image, TextureOptions p_options) : Texture(p_image.width, p_image.height, p_options) {
  Update(std::move(p_image));
}

Texture::Texture(int p_width, int p_height, TextureOptions p_options)
    : _handle(std::make_unique<Handle>()), _width(p_width), _height(p_height), _options(p_options) {}

Texture::~Texture() = default;

std::shared_ptr<Texture> Texture::Decode(std::span<const std::uint8_t> p_encoded, TextureOptions p_options) {
  auto image = Image::Decode(p_encoded);
  return image ? std::make_shared<Texture>(std::move(*image), p_options) : nullptr;
}

std::shared_ptr<Texture> Texture::FromColor(const Color& p_color) {
  Image image(1, 1);
  const auto byte = [](float p_value) { return static_cast<std::uint8_t>(RoundToInt(Clamp01(p_value) * 255.0f)); };
  image.pixels = {byte(p_color.r), byte(p_color.g), byte(p_color.b), byte(p_color.a)};
  return std::make_shared<Texture>(std::move(image), TextureOptions{.filter = TextureFilter::Point});
}

const std::shared_ptr<Texture>& Texture::White() {
  if (!*s_white) *s_white = FromColor(Color::White());
  return *s_white;
}

int Texture::LongestSide() {
  GLint side = 2048;
  // Without a context nobody can be asked, so the cautious 2048 stands.
  if (gl::Context()) glGetIntegerv(GL_MAX_TEXTURE_SIZE, &side);
  return side;
}

void Texture::Update(Image p_image) {
  if (_released) throw InvalidOperation("a released texture can't be updated");
  // A negative side would turn into a huge unsigned number. As 0 it makes the product 0, which is
  // refused below.
  const auto expected = static_cast<std::size_t>(std::max(p_image.width, 0)) *
                        static_cast<std::size_t>(std::max(p_image.height, 0)) *
                        static_cast<std::size_t>(p_image.channels);
  if (expected == 0 || p_image.pixels.size() != expected) {
    throw ArgumentError("a texture of " + std::to_string(p_image.width) + " x " + std::to_string(p_image.height) +
                        " needs " + std::to_string(expected) + " bytes, not " + std::to_string(p_image.pixels.size()));
  }
  _width = p_image.width;
  _height = p_image.height;
  ++_version;
  _handle->whole = std::move(p_image);
  // Older parts belong to the former picture and would otherwise be drawn over the new one.
  _handle->parts.clear();
}

void Texture::UpdatePart(int p_x, int p_y, const Image& p_part) {
  AddPart(p_x, p_y, p_part);
  ++_version;
}

// Leaves the version as it is; UpdatePart is the one that raises it.
void Texture::AddPart(int p_x, int p_y, const Image& p_part) {
  if (_released) throw InvalidOperation("a released texture can't be updated");
  if (p_x < 0 || p_y < 0 || p_x + p_part.width > _width || p_y + p_part.height > _height) {
    throw ArgumentError("a part reaches beyond its texture");
  }
  if (_handle->whole) {
    Paste(*_handle->whole, p_x, p_y, p_part);
  } else {
    // Counts from the lowest row, as the graphics library does. In a texture of height 256, a part
    // of height 16 at y = 10 lands at 230.
    _handle->parts.push_back({p_x, _height - p_y - p_part.height, p_part});
    _handle->parts.back().image.TurnOver();
  }
}

void Texture::Release() {
  if (_released) return;
  _released = true;
  ++_version;
  // The old handle goes away with its texture and all waiting pictures, and its destructor takes
  // the bytes off the total.
  _handle = std::make_unique<Handle>();
  EndReferences();
}

// Needs a current context and leaves the texture bound to the active unit. Parts that come before
// any whole picture stay queued, as there is no storage to put them in.
void Texture::Upload() {
  Handle& handle = *_handle;
  if (!handle.texture.Exists() && !handle.whole) return;
  if (!handle.whole && handle.parts.empty()) return;
  if (!handle.texture.Exists()) handle.texture.Make();
  glBindTexture(GL_TEXTURE_2D, handle.texture.Name());
  // Rows follow each other without gaps. The default alignment of 4 would misread a row of 3
  // single-channel pixels.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  const bool mipmaps = _options.filter == TextureFilter::Mipmaps;
  const bool hasOldSizes = mipmaps && !handle.whole;  // but for the largest one
  if (handle.whole) {
    ApplyOptions();
    Image image = std::move(*handle.whole);
    handle.whole.reset();
    const int longest = LongestSide();
    // Remembers how often it was halved, because later parts have to shrink as much. A width of
    // 5000 with a limit of 2048 goes to 2500 and 1250, so twice.
    for (handle.halved = 0; std::max(image.width, image.height) > longest; ++handle.halved) image = image.Halved();
    image.TurnOver();  // the graphics library wants the lowest row first
    const auto bytes = static_cast<std::int64_t>(image.pixels.size());
    gl::MemoryInUse().uploadedBytes += bytes;
    // The smaller sizes add 1/4, 1/16 and so on, which comes to a third in all.
    handle.Count(mipmaps ? bytes * 4 / 3 : bytes);
    // The library could make the smaller sizes too, but some take far longer to get ready for that than for all else.
    for (int level = 0;; ++level) {
      glTexImage2D(GL_TEXTURE_2D, level, image.channels == 1 ? GL_R8 : GL_RGBA8, image.width, image.height, 0,
                   FormatOf(image.channels), GL_UNSIGNED_BYTE, image.pixels.data());
      if (!mipmaps || (image.width == 1 && image.height == 1)) break;
      image = image.Halved();
    }
  }
  for (auto& part : handle.parts) {
    for (int i = 0; i < handle.halved; ++i) part.image = part.image.Halved();
    // Rounding can push a shrunken part over the border. In a width of 4097, halved once to 2048,
    // a single pixel at 4096 would land at 2048; the limit moves it to 2047.
    part.x = std::min(part.x >> handle.halved, std::max(_width >> handle.halved, 1) - part.image.width);
    part.y = std::min(part.y >> handle.halved, std::max(_height >> handle.halved, 1) - part.image.height);
    glTexSubImage2D(GL_TEXTURE_2D, 0, part.x, part.y, part.image.width, part.image.height,
                    FormatOf(part.image.channels), GL_UNSIGNED_BYTE, part.image.pixels.data());
    gl::MemoryInUse().uploadedBytes += static_cast<std::int64_t>(part.image.pixels.size());
  }
  handle.parts.clear();
  // Parts change the largest size only, so the smaller ones have to be made from it again.
  if (hasOldSizes) glGenerateMipmap(GL_TEXTURE_2D);
}

void Texture::ApplyOptions() const {
  const GLint wrap = _options.wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
  const bool point = _options.filter == TextureFilter::Point;
  const bool mipmaps = _options.filter == TextureFilter::Mipmaps;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, point ? GL_NEAREST : GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                  mipmaps ? GL_LINEAR_MIPMAP_LINEAR : (point ? GL_NEAREST : GL_LINEAR));
  // Without this it takes room for one size at first, and moves out when the smaller ones come.
  const auto largest = static_cast<unsigned>(std::max(_width, _height));
  // The index of the last size: 256 has a bit width of 9, so levels 0 to 8 lead down to a single
  // pixel.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, mipmaps ? std::bit_width(largest) - 1 : 0);
  // Asked once, at the first upload, when a context is there to answer.
  static const bool anisotropic = epoxy_has_gl_extension("GL_EXT_texture_filter_anisotropic");
  const float sharpness = _options.sharpWhenSlanted ? 4 : 1;
  if (anisotropic) glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_MAX_ANISOTROPY_EXT, sharpness);
}

}  // namespace orlax
