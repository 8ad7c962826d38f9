/*
 * Turns PNG or JPEG bytes into RGBA pixels, pixels into PNG, and flips or shrinks pictures.
 * `Decode` picks the reader by the first bytes. Both readers check the size named in the header
 * before they take memory for pixels, and an error the library reports ends as an empty optional.
 */
#include "engine/render/Image.h"

#include <jpeglib.h>
#include <png.h>

#include <algorithm>
#include <csetjmp>
#include <cstring>

namespace orlax {

namespace {

// A few bytes may ask for all the memory. Usual photos of 6000 by 4000 still fit, and need 100 MB.
constexpr std::uint64_t MostPixels = 25'000'000;
constexpr int MostScans = 100;  // of a progressive picture; ten are usual, and each costs as much as a whole one

// Both sides come from 32-bit fields, so the product cannot overflow. 5000 by 5000 just passes,
// 5001 by 5000 does not; what passes also fits an `int`.
bool IsSane(std::uint64_t p_width, std::uint64_t p_height) {
  return p_width > 0 && p_height > 0 && p_width * p_height <= MostPixels;
}

std::optional<Image> DecodePng(std::span<const std::uint8_t> p_encoded) {
  png_image reader{};
  reader.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&reader, p_encoded.data(), p_encoded.size())) return std::nullopt;
  std::optional<Image> image;
  if (IsSane(reader.width, reader.height)) {
    reader.format = PNG_FORMAT_RGBA;
    image.emplace(static_cast<int>(reader.width), static_cast<int>(reader.height));
    if (!png_image_finish_read(&reader, nullptr, image->pixels.data(), 0, nullptr)) image.reset();
  }
  // Matters when the size was refused, since the reader still holds its state then.
  png_image_free(&reader);
  return image;
}

struct JpegFailure {
  jpeg_error_mgr manager;  // first, since the library hands back a pointer to it
  std::jmp_buf back;
};

// Apart from its caller, whose objects a long jump must not skip.
bool ReadJpeg(jpeg_decompress_struct& p_reader, JpegFailure& p_failure, std::span<const std::uint8_t> p_encoded,
              Image& p_image) {
  // Gives 0 at first; an error in a call below lands here again with 1. Reader and picture belong
  // to the caller, so both outlive the jump.
  if (setjmp(p_failure.back)) return false;
  jpeg_mem_src(&p_reader, p_encoded.data(), p_encoded.size());
  jpeg_read_header(&p_reader, TRUE);
  if (!IsSane(p_reader.image_width, p_reader.image_height)) return false;
  // Has to stand between these two calls: reading the header sets a default, and starting fixes
  // the choice. Four bytes a pixel match the picture's channels.
  p_reader.out_color_space = JCS_EXT_RGBA;
  jpeg_start_decompress(&p_reader);
  p_image.width = static_cast<int>(p_reader.output_width);
  p_image.height = static_cast<int>(p_reader.output_height);
  p_image.pixels.resize(static_cast<std::size_t>(p_reader.output_width) * p_reader.output_height * 4);
  while (p_reader.output_scanline < p_reader.output_height) {
    // The library moves `output_scanline` on by itself, which ends the loop.
    JSAMPROW row = p_image.At(0, static_cast<int>(p_reader.output_scanline));
    jpeg_read_scanlines(&p_reader, &row, 1);
  }
  jpeg_finish_decompress(&p_reader);
  return true;
}

std::optional<Image> DecodeJpeg(std::span<const std::uint8_t> p_encoded) {
  JpegFailure failure{};
  jpeg_decompress_struct reader{};
  reader.err = jpeg_std_error(&failure.manager);
  // The library's own handler would end the process, and this one must not return either.
  failure.manager.error_exit = [](j_common_ptr p_reader) {
    std::longjmp(reinterpret_cast<JpegFailure*>(p_reader->err)->back, 1);
  };
  failure.manager.output_message = [](j_common_ptr) {};
  jpeg_create_decompress(&reader);
  jpeg_progress_mgr progress{};
  progress.progress_monitor = [](j_common_ptr p_reader) {
    // Scan 101 leaves by the same jump as a damaged file.
    if (reinterpret_cast<j_decompress_ptr>(p_reader)->input_scan_number > MostScans)
      p_reader->err->error_exit(p_reader);
  };
  // Only after the reader is created, which clears all its fields but a few such as `err`.
  reader.progress = &progress;
  Image image;
  const bool read = ReadJpeg(reader, failure, p_encoded, image);
  jpeg_destroy_decompress(&reader);
  if (!read) return std::nullopt;
  return image;
}

}  // namespace

std::optional<Image> Image::Decode(std::span<const std::uint8_t> p_encoded) {
  constexpr std::uint8_t png[] = {0x89, 'P', 'N', 'G'};
  constexpr std::uint8_t jpeg[] = {0xFF, 0xD8, 0xFF};
  const auto begins = [&](std::span<const std::uint8_t> p_sign) {
    return p_encoded.size() > p_sign.size() && std::memcmp(p_encoded.data(), p_sign.data(), p_sign.size()) == 0;
  };
  if (begins(png)) return DecodePng(p_encoded);
  if (begins(jpeg)) return DecodeJpeg(p_encoded);
  return std::nullopt;
}

std::vector<std::uint8_t> Image::EncodePng() const {
  png_image writer{};
  writer.version = PNG_IMAGE_VERSION;
  writer.width = static_cast<png_uint_32>(width);
  writer.height = static_cast<png_uint_32>(height);
  writer.format = channels == 4 ? PNG_FORMAT_RGBA : PNG_FORMAT_GRAY;
  // An upper bound; writing puts the true length into `size`, and a failure leaves an empty
  // vector.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(writer);
  std::vector<std::uint8_t> encoded(size);
  if (!png_image_write_to_memory(&writer, encoded.data(), &size, 0, pixels.data(), 0, nullptr)) size = 0;
  encoded.resize(size);
  return encoded;
}

Color Image::ColorAt(int p_x, int p_y) const {
  const std::uint8_t* pixel = At(p_x, p_y);
  const auto share = [&](int p_channel) { return static_cast<float>(pixel[p_channel]) / 255.0f; };
  if (channels == 1) return {share(0), share(0), share(0), 1};
  return {share(0), share(1), share(2), share(3)};
}

void Image::TurnOver() {
  const auto row = static_cast<std::ptrdiff_t>(width) * channels;
  // With 5 rows, 0 swaps with 4 and 1 with 3; the middle one stays.
  for (int y = 0; y < height / 2; ++y) std::swap_ranges(At(0, y), At(0, y) + row, At(0, height - 1 - y));
}

// An odd last column or row is left out: 5 wide becomes 2, from columns 0 to 3. Where a side is
// only 1, `right` is 0 or `lower` equals `upper`, so the same pixel counts twice.
Image Image::Halved() const {
  Image half(std::max(width / 2, 1), std::max(height / 2, 1), channels);
  const auto right = static_cast<std::ptrdiff_t>(width > 1 ? channels : 0);
  const auto row = static_cast<std::ptrdiff_t>(half.width) * channels;
  for (int y = 0; y < half.height; ++y) {
    const std::uint8_t* upper = At(0, y * 2);
    const std::uint8_t* lower = At(0, std::min(y * 2 + 1, height - 1));
    std::uint8_t* to = half.At(0, y);
    for (std::ptrdiff_t i = 0; i < row; i += channels) {
      // Adding 2 rounds to the nearest: 10, 11, 11, 11 give 45 / 4 = 11, not 10. The pointers pass
      // one pixel here and skip its right neighbour afterwards.
      for (int channel = 0; channel < channels; ++channel, ++upper, ++lower) {
        *to++ = static_cast<std::uint8_t>((*upper + upper[right] + *lower + lower[right] + 2) / 4);
      }
      upper += right;
      lower += right;
    }
  }
  return half;
}

}  // namespace orlax
