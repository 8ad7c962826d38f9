#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "engine/render/Image.h"
#include "engine/scene/EngineObject.h"

namespace orlax {

class Patches;

enum class TextureWrap : std::uint8_t { Clamp, Repeat };
enum class TextureFilter : std::uint8_t { Point, Linear, Mipmaps };

struct TextureOptions {
  TextureWrap wrap = TextureWrap::Clamp;
  TextureFilter filter = TextureFilter::Mipmaps;
  bool sharpWhenSlanted = false;  // for writing on walls and ground; costs several times as much
};

/// A picture for drawing. Whoever uses it shares it, and the last one frees it. `Release` frees it at once for all:
/// every `Ref` reads none then, and whoever still draws with it draws nothing.
///
/// The pixels go to the graphics memory with the first drawing; no copy stays behind.
class Texture : public EngineObject {
 public:
  explicit Texture(Image p_image, TextureOptions p_options = {});
  ~Texture() override;

  /// From the bytes of a PNG or JPEG file; null when they can't be read.
  static std::shared_ptr<Texture> Decode(std::span<const std::uint8_t> p_encoded, TextureOptions p_options = {});
  /// One pixel of that colour.
  static std::shared_ptr<Texture> FromColor(const Color& p_color);
  static const std::shared_ptr<Texture>& White();

  /// The longest side that this device keeps; pictures that are larger lose detail. 2048 as long as nothing is drawn.
  static int LongestSide();

  int Width() const { return _width; }
  int Height() const { return _height; }
  TextureWrap Wrap() const { return _options.wrap; }
  TextureFilter Filter() const { return _options.filter; }

  /// New content, of any size with the same channels.
  void Update(Image p_image);
  /// Changes a part, whose upper left corner is given.
  void UpdatePart(int p_x, int p_y, const Image& p_part);
  /// The same for a part that nobody has drawn with so far: pictures with the rest of the texture stay as they are.
  void AddPart(int p_x, int p_y, const Image& p_part);

  virtual void Release();
  bool IsReleased() const { return _released; }
  /// Grows with each change of what it shows.
  std::uint32_t Version() const { return _version; }

 protected:
  Texture(int p_width, int p_height, TextureOptions p_options);

  /// Brings what is new to the graphics memory. Only while drawing.
  virtual void Upload();
  void ApplyOptions() const;

  struct Handle;  // the graphics library's names
  std::unique_ptr<Handle> _handle;
  int _width = 0;
  int _height = 0;
  TextureOptions _options;
  bool _released = false;
  std::uint32_t _version = 1;

 private:
  friend class Painter;
};

enum class PixelFormat : std::uint8_t {
  Color8,      // display colours
  ColorFloat,  // four 16-bit floats; falls back to Color8 where the device can't draw into them
};

/// A texture that cameras draw into, with depth and stencil.
class RenderTexture final : public Texture {
 public:
  RenderTexture(int p_width, int p_height, PixelFormat p_format = PixelFormat::Color8,
                TextureOptions p_options = {TextureWrap::Clamp, TextureFilter::Linear});
  ~RenderTexture() override;

  /// What stands in it, read back. Slow: the graphics chip has to finish first.
  Image Read();
  void Resize(int p_width, int p_height);
  void Release() override;

 private:
  friend class Drawing;
  friend class Painter;
  struct Target;

  /// Makes what cameras draw into, unless it is there.
  void Prepare(int p_samples);
  enum class Edges { Smooth, Rough };
  /// Rough ones take one sample a pixel.
  void Begin(Edges p_edges = Edges::Smooth);
  enum class Samples { Keep, Forget };
  /// Brings what was drawn with several samples into these parts of the texture. What is drawn after this goes right
  /// there, one sample a pixel. Cameras that add to the picture later need the samples; forgetting them saves phones
  /// much traffic.
  void Finish(const Patches& p_parts, Samples p_samples = Samples::Keep);

  PixelFormat _format;
  std::unique_ptr<Target> _target;
};

}  // namespace orlax
