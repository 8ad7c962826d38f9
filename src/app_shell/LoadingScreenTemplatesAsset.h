#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Template.h"

namespace orlax {

/// The loading screens that a client can choose in place of the usual one, by mode. The logo stands before them.
struct LoadingScreenTemplatesAsset {
  struct LoadingScreenInfos {
    std::string Mode;  // "bouncing-ball"
    orlax::Template<SceneObject> Template;
  };
  std::vector<LoadingScreenInfos> LoadingScreensInfoList;

  /// Null when there is none of that mode.
  const LoadingScreenInfos* Find(std::string_view p_mode) const {
    const auto found = std::ranges::find(LoadingScreensInfoList, p_mode, &LoadingScreenInfos::Mode);
    return found == LoadingScreensInfoList.end() ? nullptr : &*found;
  }
};

}  // namespace orlax
