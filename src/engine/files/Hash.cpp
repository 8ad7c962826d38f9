/*
 * Computes checksums, converts between bytes and Base64 text, and makes random identifiers. The
 * functions keep no state between calls; MD5 and the random bytes come from OpenSSL, the rest is
 * computed here. Binary data travels in ordinary strings, so bytes are made unsigned before they
 * serve as an index or are shifted.
 */
#include "engine/files/Hash.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>

#include "engine/core/Error.h"

namespace orlax {

namespace {

constexpr std::string_view s_hexDigits = "0123456789abcdef";
constexpr std::string_view s_base64Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

}  // namespace

// Gives the 16 raw bytes, not readable text; Md5 spells them out as 32 hexadecimal digits. The
// buffer fits the longest digest of the library, so the reported length decides how much of it
// counts.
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
    const auto byte = static_cast<unsigned char>(character);
    text += s_hexDigits[byte >> 4];
    text += s_hexDigits[byte & 15];
  }
  return text;
}

// The table holds the remainder for each possible byte, so the loop handles eight bits in one
// step. Starting with all ones makes leading zero bytes count; the inversion at the end turns the
// sum for empty data into 0.
std::uint32_t Crc32(std::string_view p_data) {
  static constexpr auto table = [] {
    std::array<std::uint32_t, 256> remainders{};
    for (std::uint32_t i = 0; i < 256; ++i) {
      remainders[i] = i;
      for (int bit = 0; bit < 8; ++bit) remainders[i] = remainders[i] >> 1 ^ (remainders[i] & 1 ? 0xEDB88320u : 0u);
    }
    return remainders;
  }();
  std::uint32_t sum = ~0u;
  for (const char character : p_data) sum = sum >> 8 ^ table[(sum ^ static_cast<unsigned char>(character)) & 255];
  return ~sum;
}

// Three bytes become four digits, and missing bytes are filled up with zeros. One byte leaves two
// digits and two signs of padding: "M" is 0x4D, its bits give the digits 19 and 16, and the text
// is "TQ==".
std::string ToBase64(std::string_view p_data) {
  std::string text;
  text.reserve((p_data.size() + 2) / 3 * 4);
  for (std::size_t i = 0; i < p_data.size(); i += 3) {
    const std::size_t count = std::min<std::size_t>(3, p_data.size() - i);
    std::uint32_t bits = 0;
    for (std::size_t j = 0; j < 3; ++j) {
      bits = bits << 8 | (j < count ? static_cast<unsigned char>(p_data[i + j]) : 0u);
    }
    for (std::size_t j = 0; j < 4; ++j) {
      text += j <= count ? s_base64Digits[bits >> (18 - 6 * j) & 63] : '=';
    }
  }
  return text;
}

// Returns empty data for a malformed text, which a caller can't tell from the result for an empty
// one. Line breaks are skipped, and padding may be left out, but where it stands it must come last
// and complete the group of four.
std::string FromBase64(std::string_view p_text) {
  std::string data;
  data.reserve(p_text.size() / 4 * 3);
  std::uint32_t bits = 0;
  std::size_t digits = 0;
  std::size_t padding = 0;
  for (const char character : p_text) {
    if (character == '\r' || character == '\n') continue;
    if (character == '=') {
      ++padding;
      continue;
    }
    const std::size_t digit = s_base64Digits.find(character);
    if (digit == std::string_view::npos || padding > 0) return {};
    // Older digits are pushed out at the top; only the lowest 24 bits, four digits, are ever read.
    bits = bits << 6 | static_cast<std::uint32_t>(digit);
    if (++digits % 4 == 0) {
      for (const int shift : {16, 8, 0}) data += static_cast<char>(bits >> shift & 255);
    }
  }
  const std::size_t rest = digits % 4;
  // A single leftover digit has six bits, too few for a byte.
  if (rest == 1 || padding > 2 || (padding > 0 && (digits + padding) % 4 != 0)) return {};
  // Two leftover digits hold 12 bits, of which the lowest 4 are filling; three hold 18 with 2 of
  // filling. "TQ" gives 19 * 64 + 16 = 1232, and 1232 >> 4 is 77, the letter "M".
  if (rest >= 2) data += static_cast<char>(bits >> (rest == 2 ? 4 : 10) & 255);
  if (rest == 3) data += static_cast<char>(bits >> 2 & 255);
  return data;
}

std::string NewGuid() {
  std::array<unsigned char, 16> bytes;
  if (RAND_bytes(bytes.data(), static_cast<int>(bytes.size())) != 1) throw Error("no random numbers on this device");
  bytes[6] = (bytes[6] & 0x0F) | 0x40;  // version 4, random
  // The top two bits become 10, so the first digit of the fourth group is 8, 9, a or b.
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
