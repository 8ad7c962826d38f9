#include "sample_match/InkCanvas.h"

#include <png.h>

#include "engine/core/Error.h"

namespace orlax::sample {

std::string Canvas::ToPng() const {
  std::vector<png_byte> bytes;
  bytes.reserve(_pixels.size() * 4);
  for (std::size_t i = 0; i < _pixels.size(); ++i) {
    for (const float part : {_pixels[i].r, _pixels[i].g, _pixels[i].b, _alphas[i]}) {
      bytes.push_back(static_cast<png_byte>(std::lround(Clamp01(part) * 255)));
    }
  }
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = static_cast<png_uint_32>(_width);
  image.height = static_cast<png_uint_32>(_height);
  image.format = PNG_FORMAT_RGBA;
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  std::string png(size, '\0');
  if (!png_image_write_to_memory(&image, png.data(), &size, 0, bytes.data(), 0, nullptr))
    throw Error(std::string("A picture can't be written: ") + image.message);
  png.resize(size);
  return png;
}

}  // namespace orlax::sample
