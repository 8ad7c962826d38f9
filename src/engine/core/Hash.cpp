/*
 * Turns bytes into digests, checksums and text, with OpenSSL and zlib doing the arithmetic.
 * Strings serve as plain byte buffers with a length, so zero bytes count like others. A failing
 * digest or random source throws, while unusable Base64 gives an empty string, just as empty input
 * does.
 */
#include "engine/core/Hash.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <zlib.h>

#include <algorithm>
#include <array>

#include "engine/core/Error.h"

namespace orlax {

namespace {

constexpr std::string_view s_hexDigits = "0123456789abcdef";

unsigned char* Bytes(std::string& p_text) {
  return reinterpret_cast<unsigned char*>(p_text.data());
}
const unsigned char* Bytes(std::string_view p_text) {
  return reinterpret_cast<const unsigned char*>(p_text.data());
}

}  // namespace

std::string Md5Digest(std::string_view p_data) {
  std::array<unsigned char, EVP_MAX_MD_SIZE> digest;
  unsigned int length = 0;
  if (EVP_Digest(p_data.data(), p_data.size(), digest.data(), &length, EVP_md5(), nullptr) != 1) {
    throw Error("MD5 is not available on this device");
  }
  return std::string(digest.begin(), digest.begin() + length);
}

std::string Md5(std::string_view p_data) {
  std::string text;
  for (const char character : Md5Digest(p_data)) {
    // Where char has a sign, a byte above 127 would give a negative index. 0xAF becomes "af".
    const auto byte = static_cast<unsigned char>(character);
    text += s_hexDigits[byte >> 4];
    text += s_hexDigits[byte & 15];
  }
  return text;
}

std::uint32_t Crc32(std::string_view p_data) {
  return static_cast<std::uint32_t>(crc32_z(0, Bytes(p_data), p_data.size()));
}

std::string ToBase64(std::string_view p_data) {
  // Each begun group of 3 bytes takes 4 characters: 4 bytes need 8. The closing zero that OpenSSL
  // adds falls on the string's own.
  std::string text((p_data.size() + 2) / 3 * 4, '\0');
  EVP_EncodeBlock(Bytes(text), Bytes(p_data), static_cast<int>(p_data.size()));
  return text;
}

std::string FromBase64(std::string_view p_text) {
  std::string text(p_text);
  std::erase_if(text, [](char p_character) { return p_character == '\r' || p_character == '\n'; });
  const std::size_t digits = std::min(text.find('='), text.size());
  // A single digit left over holds 6 bits, too few for a byte.
  if (digits % 4 == 1 || text.find_first_not_of('=', digits) != std::string::npos) return {};
  if (digits == text.size()) text.append((4 - digits % 4) % 4, '=');  // some leave the padding out
  if (text.size() - digits > 2) return {};
  std::string data(text.size() / 4 * 3, '\0');
  const int size = EVP_DecodeBlock(Bytes(data), Bytes(std::string_view(text)), static_cast<int>(text.size()));
  if (size < 0) return {};
  // The decoder counts padding as zero bytes: "QQ==" gives 3, less 2 signs, so 1 byte remains.
  data.resize(static_cast<std::size_t>(size) - static_cast<std::size_t>(std::ranges::count(text, '=')));
  return data;
}

std::string NewGuid() {
  std::array<unsigned char, 16> bytes;
  if (RAND_bytes(bytes.data(), static_cast<int>(bytes.size())) != 1) throw Error("no random numbers on this device");
  // The upper half of the byte gives way to the version: 0xAB becomes 0x4B.
  bytes[6] = (bytes[6] & 0x0F) | 0x40;  // version 4, random
  bytes[8] = (bytes[8] & 0x3F) | 0x80;
  std::string text;
  for (std::size_t i = 0; i < bytes.size(); ++i) {
    if (i == 4 || i == 6 || i == 8 || i == 10) text += '-';
    text += s_hexDigits[bytes[i] >> 4];
    text += s_hexDigits[bytes[i] & 15];
  }
  return text;
}

}  // namespace orlax
