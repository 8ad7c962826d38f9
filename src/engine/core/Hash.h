#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace orlax {

/// Lower-case hexadecimal digits.
std::string Md5(std::string_view p_data);
/// The 16 bytes themselves.
std::string Md5Digest(std::string_view p_data);
/// The checksum of ZIP and PNG files.
std::uint32_t Crc32(std::string_view p_data);
std::string ToBase64(std::string_view p_data);
/// Empty for a text that isn't Base64.
std::string FromBase64(std::string_view p_text);
/// A new random id: "6f0c1f0e-....", lower case with hyphens.
std::string NewGuid();

}  // namespace orlax
