#pragma once

#include <memory>

namespace orlax {

class Texture;

/// What is shown while a picture loads, or when there is none. The scenes bring them; any may be missing.
struct PlaceholdersAsset {
  static PlaceholdersAsset& Current();

  std::shared_ptr<Texture> ClubPlaceholderBig, ClubPlaceholderSmall;
  std::shared_ptr<Texture> PlayerPlaceholder;
  std::shared_ptr<Texture> FlagPlaceholder;
};

}  // namespace orlax
