#pragma once

#include <optional>
#include <vector>

#include "engine/render/Gl.h"
#include "engine/render/Texture.h"

// What textures are inside, for the sources of this folder only.

namespace orlax {

struct Texture::Handle {
  struct Part {
    int x, y;  // from the lowest row
    Image image;
  };

  Handle() = default;
  Handle(const Handle&) = delete;
  Handle& operator=(const Handle&) = delete;
  ~Handle();
  /// Notes how much graphics memory the texture holds now.
  void Count(std::int64_t p_bytes);

  gl::Object<gl::Kind::Texture> texture;
  std::optional<Image> whole;  // not yet in the graphics memory
  std::vector<Part> parts;     // neither are these
  std::int64_t bytes = 0;
  int halved = 0;  // times, because the device has no room for larger ones
};

struct RenderTexture::Target {
  gl::Object<gl::Kind::Framebuffer> sharp;  // several samples a pixel: what cameras draw into
  gl::Object<gl::Kind::Renderbuffer> sharpColor;
  gl::Object<gl::Kind::Renderbuffer> sharpDepth;
  gl::Object<gl::Kind::Framebuffer> plain;  // one sample: what others see
  gl::Object<gl::Kind::Renderbuffer> plainDepth;
  int width = 0;
  int height = 0;
  int wanted = 0;         // samples a pixel
  int samples = 0;        // that there are
  bool isSmooth = false;  // what is drawn now
};

}  // namespace orlax
