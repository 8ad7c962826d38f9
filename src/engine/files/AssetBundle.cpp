/*
 * Packs named byte strings into one flat text and unpacks them, both directions walking the same
 * layout in the same order. Reading moves one view forward through the file: each piece is cut off
 * its front after a length check, so a wrong length ends in FormatError and not in a read past the
 * end.
 */
#include "engine/files/AssetBundle.h"

#include <algorithm>
#include <cstdint>

#include "engine/core/Error.h"

namespace orlax {

namespace {

// The sign and the number of assets; then for each the lengths of name and data, the name, and the data. Numbers have
// four bytes, the lowest first.
constexpr std::string_view s_sign = "ORLAXBUNDLE1";

void WriteNumber(std::string& p_file, std::size_t p_number) {
  if (p_number > UINT32_MAX) throw ArgumentError("an asset is too large for a bundle");
  // The lowest byte goes first: 300, which is 0x012C, becomes 2C 01 00 00.
  for (int shift = 0; shift < 32; shift += 8) p_file += static_cast<char>(p_number >> shift & 255);
}

// Cuts the next piece off the front of the caller's view. The piece still points into the same
// buffer; Read copies it into strings, so a bundle doesn't depend on the file's text.
std::string_view Take(std::string_view& p_rest, std::size_t p_length) {
  if (p_length > p_rest.size()) throw FormatError("an asset bundle ends too early");
  const std::string_view part = p_rest.substr(0, p_length);
  p_rest.remove_prefix(p_length);
  return part;
}

std::size_t TakeNumber(std::string_view& p_rest) {
  std::size_t number = 0;
  int shift = 0;
  for (const char character : Take(p_rest, 4)) {
    // Without the step through unsigned char, a byte from 0x80 up could be negative and would fill
    // all higher bits with ones.
    number |= static_cast<std::size_t>(static_cast<unsigned char>(character)) << shift;
    shift += 8;
  }
  return number;
}

}  // namespace

AssetBundle AssetBundle::Read(std::string_view p_file) {
  if (!p_file.starts_with(s_sign)) throw FormatError("not an asset bundle");
  std::string_view rest = p_file.substr(s_sign.size());
  AssetBundle bundle;
  for (std::size_t left = TakeNumber(rest); left > 0; --left) {
    const std::size_t nameLength = TakeNumber(rest);
    const std::size_t dataLength = TakeNumber(rest);
    const std::string_view name = Take(rest, nameLength);
    const std::string_view data = Take(rest, dataLength);
    bundle.assets.push_back({std::string(name), std::string(data)});
  }
  if (!rest.empty()) throw FormatError("an asset bundle goes on after its end");
  return bundle;
}

std::string AssetBundle::Write() const {
  std::string file(s_sign);
  WriteNumber(file, assets.size());
  for (const Asset& asset : assets) {
    WriteNumber(file, asset.name.size());
    WriteNumber(file, asset.data.size());
    file.append(asset.name).append(asset.data);
  }
  return file;
}

// Searches from the front, so of several assets with the same name the first one wins. The pointer
// leads into the vector and holds only until assets changes.
const AssetBundle::Asset* AssetBundle::Find(std::string_view p_name) const {
  const auto found = std::ranges::find(assets, p_name, &Asset::name);
  return found == assets.end() ? nullptr : &*found;
}

}  // namespace orlax
