/*
 * Gives a texture the framebuffers it needs to be drawn into, with smooth edges if wanted. The
 * constructor and Resize only note the size; Prepare makes the graphics objects and has to come
 * before Begin. Begin chooses between the plain framebuffer, which draws straight into the
 * texture, and the sharp one, which holds several samples a pixel. Finish brings the samples over
 * into the texture, so Read and anything else that uses the picture must wait for it.
 */
#include <algorithm>

#include "engine/core/Error.h"
#include "engine/render/Patches.h"
#include "engine/render/ShaderParts.h"
#include "engine/render/TextureParts.h"

namespace orlax {

namespace {

// Asked once and kept, so the first call needs a current context. Prepare and Read both go by it
// and thus agree on the format.
bool CanDrawFloats() {
  static const bool can = epoxy_gl_version() >= 32 || epoxy_has_gl_extension("GL_EXT_color_buffer_float") ||
                          epoxy_has_gl_extension("GL_EXT_color_buffer_half_float");
  return can;
}

/// As many samples a pixel as the device has for pictures of that format, up to those wanted.
int SamplesFor(GLenum p_format, int p_wanted) {
  GLint most = 1;
  // Colour and depth in one framebuffer need the same number of samples, so the smaller limit
  // counts: 8 wanted, 8 for colour and 4 for depth give 4.
  for (const GLenum format : {p_format, GLenum{GL_DEPTH24_STENCIL8}}) {
    GLint counts = 0;
    glGetInternalformativ(GL_RENDERBUFFER, format, GL_NUM_SAMPLE_COUNTS, 1, &counts);
    if (counts == 0) return 1;
    glGetInternalformativ(GL_RENDERBUFFER, format, GL_SAMPLES, 1, &most);  // the greatest comes first
    p_wanted = std::min(p_wanted, most);
  }
  return p_wanted;
}

}  // namespace

RenderTexture::RenderTexture(int p_width, int p_height, PixelFormat p_format, TextureOptions p_options)
    : Texture(p_width, p_height, p_options), _format(p_format), _target(std::make_unique<Target>()) {
  Resize(p_width, p_height);
}

// Stands here because deleting through unique_ptr needs the whole type of Target.
RenderTexture::~RenderTexture() = default;

// Touches no graphics object. The next Prepare sees that the size differs and makes them anew.
void RenderTexture::Resize(int p_width, int p_height) {
  if (p_width <= 0 || p_height <= 0) throw ArgumentError("a texture to draw into needs a size above 0");
  _width = p_width;
  _height = p_height;
}

void RenderTexture::Release() {
  _target = std::make_unique<Target>();
  Texture::Release();
}

void RenderTexture::Prepare(int p_samples) {
  Target& target = *_target;
  Handle& handle = *_handle;
  // Compares the samples wanted, not those granted. If 8 were asked for and 4 given, comparing the
  // latter would build everything again at each call.
  if (handle.texture.Exists() && target.width == _width && target.height == _height && target.wanted == p_samples) {
    return;
  }
  target.width = _width;
  target.height = _height;
  target.wanted = p_samples;
  const bool floats = _format == PixelFormat::ColorFloat && CanDrawFloats();
  const GLenum format = floats ? GL_RGBA16F : GL_RGBA8;
  const int samples = target.samples = p_samples > 1 ? SamplesFor(format, p_samples) : 1;

  handle.texture.Make();
  glActiveTexture(GL_TEXTURE0 + FirstPropertyUnit);  // the units before it are in use
  glBindTexture(GL_TEXTURE_2D, handle.texture.Name());
  glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(format), _width, _height, 0, GL_RGBA,
               floats ? GL_HALF_FLOAT : GL_UNSIGNED_BYTE, nullptr);
  ApplyOptions();
  // Color, and 4 bytes of depth and stencil, once and again for each sample.
  const std::int64_t pixelBytes = (floats ? 8 : 4) + 4;
  // With 4 samples a float texture takes 12 bytes five times, 60 a pixel; at 100 x 100 that is
  // 600,000 bytes.
  handle.Count(std::int64_t{_width} * _height * pixelBytes * (samples > 1 ? 1 + samples : 1));

  // Attaches to the framebuffer bound at that moment, so the right one must be bound before the
  // call.
  const auto makeDepth = [&](auto& p_buffer, int p_count) {
    p_buffer.Make();
    glBindRenderbuffer(GL_RENDERBUFFER, p_buffer.Name());
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, p_count, GL_DEPTH24_STENCIL8, _width, _height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, p_buffer.Name());
  };
  const auto blank = [&] {  // used memory would show where no camera draws
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
      throw Error("the device can't draw into a texture of " + std::to_string(_width) + " x " +
                  std::to_string(_height));
    }
    // Clearing obeys the colour mask, which an earlier draw may have left closed.
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
  };
  target.plain.Make();
  glBindFramebuffer(GL_FRAMEBUFFER, target.plain.Name());
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle.texture.Name(), 0);
  // A count of 0 means ordinary storage, which matches the texture beside it.
  makeDepth(target.plainDepth, 0);
  blank();
  // Freed even when none follow, so that going from 4 samples to 1 doesn't keep the old memory.
  target.sharp.Free();
  target.sharpColor.Free();
  target.sharpDepth.Free();
  if (samples > 1) {
    target.sharp.Make();
    glBindFramebuffer(GL_FRAMEBUFFER, target.sharp.Name());
    target.sharpColor.Make();
    glBindRenderbuffer(GL_RENDERBUFFER, target.sharpColor.Name());
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, _width, _height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, target.sharpColor.Name());
    makeDepth(target.sharpDepth, samples);
    blank();
  }
  // The content is blank now, which is a change as much as a new drawing.
  ++_version;
}

void RenderTexture::Begin(Edges p_edges) {
  Target& target = *_target;
  target.isSmooth = target.samples > 1 && p_edges == Edges::Smooth;
  glBindFramebuffer(GL_FRAMEBUFFER, target.isSmooth ? target.sharp.Name() : target.plain.Name());
  glViewport(0, 0, _width, _height);
}

void RenderTexture::Finish(const Patches& p_parts, Samples p_samples) {
  const Target& target = *_target;
  ++_version;
  if (target.isSmooth) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, target.sharp.Name());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target.plain.Name());
    // Only the given parts are brought over; elsewhere the texture keeps its earlier picture.
    // Depth isn't copied, so the plain framebuffer doesn't know the depths of a smooth drawing.
    for (const Patch& part : p_parts) {
      glBlitFramebuffer(part.left, part.bottom, part.right, part.top, part.left, part.bottom, part.right, part.top,
                        GL_COLOR_BUFFER_BIT, GL_NEAREST);
    }
    constexpr GLenum all[] = {GL_COLOR_ATTACHMENT0, GL_DEPTH_STENCIL_ATTACHMENT};
    // Afterwards the samples are undefined, so a later drawing can't build on them. This must
    // follow the copying.
    if (p_samples == Samples::Forget) glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 2, all);
  }
  // The smaller levels are made from the largest, so this has to wait until the samples are in the
  // texture. It makes them all again, even for one small part.
  if (_options.filter == TextureFilter::Mipmaps) {
    glActiveTexture(GL_TEXTURE0 + FirstPropertyUnit);
    glBindTexture(GL_TEXTURE_2D, _handle->texture.Name());
    glGenerateMipmap(GL_TEXTURE_2D);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, target.plain.Name());
  glViewport(0, 0, _width, _height);
}

Image RenderTexture::Read() {
  Image image(_width, _height);
  // Never prepared, so there is nothing to read.
  if (!_handle->texture.Exists()) return image;
  glBindFramebuffer(GL_FRAMEBUFFER, _target->plain.Name());
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  if (_format == PixelFormat::ColorFloat && CanDrawFloats()) {
    std::vector<float> values(image.pixels.size());
    glReadPixels(0, 0, _width, _height, GL_RGBA, GL_FLOAT, values.data());
    for (std::size_t i = 0; i < values.size(); ++i) {
      // Bright values are cut off, not scaled: 1.7 becomes 255, as 1.0 does.
      image.pixels[i] = static_cast<std::uint8_t>(RoundToInt(Clamp01(values[i]) * 255.0f));
    }
  } else {
    glReadPixels(0, 0, _width, _height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
  }
  image.TurnOver();  // the lowest row came first
  return image;
}

}  // namespace orlax
