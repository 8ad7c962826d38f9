#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace orlax {

/// Named assets in one file, in their order: models, textures, whatever their reader understands.
struct AssetBundle {
  struct Asset {
    std::string name;
    std::string data;
  };

  /// Raises FormatError for anything but a whole bundle.
  static AssetBundle Read(std::string_view p_file);
  std::string Write() const;

  /// Null for an unknown name.
  const Asset* Find(std::string_view p_name) const;

  std::vector<Asset> assets;
};

}  // namespace orlax
