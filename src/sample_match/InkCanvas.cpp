/*
 * Writes the canvas as a PNG, with four bytes per pixel in the order in which Fill stores them:
 * row by row from the top, colours not multiplied by alpha.
 */
#include "sample_match/InkCanvas.h"

#include "engine/render/Image.h"

namespace orlax::sample {

std::string InkCanvas::ToPng() const {
  Image image(_width, _height);
  auto byte = image.pixels.begin();
  for (std::size_t i = 0; i < _pixels.size(); ++i) {
    for (const float part : {_pixels[i].r, _pixels[i].g, _pixels[i].b, _alphas[i]}) {
      *byte++ = static_cast<std::uint8_t>(std::lround(Clamp01(part) * 255));
    }
  }
  const std::vector<std::uint8_t> png = image.EncodePng();
  return {png.begin(), png.end()};
}

}  // namespace orlax::sample
