#pragma once

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/maths/Color.h"

namespace orlax {

class Material;

/// What older scenes dress avatars in whose team isn't known.
struct ObsoletePlaceholdersSkeletonAsset {
  struct SkeletonMaterial {
    int Key = 0;
    std::shared_ptr<orlax::Material> Material;
  };

  Color _HomeTop, _HomeBottom, _HomeSocks, _AwayTop, _AwayBottom, _AwaySocks;
  std::shared_ptr<Material> ClubMaterialPlaceholderOne, ClubMaterialPlaceholderTwo;
  std::vector<SkeletonMaterial> SkeletonMaterials;

  /// The first one of that key; none for an unknown one.
  std::shared_ptr<Material> GetSkeletonMaterial(int p_key) const {
    const auto found = std::ranges::find(SkeletonMaterials, p_key, &SkeletonMaterial::Key);
    return found == SkeletonMaterials.end() ? nullptr : found->Material;
  }
};

}  // namespace orlax
