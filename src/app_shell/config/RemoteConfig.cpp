#include "app_shell/config/RemoteConfig.h"

#include <algorithm>

#include "engine/core/ProcessWide.h"

namespace orlax {

int ModeSettings::ModeToBuild() const {
  return static_cast<int>(std::ranges::count_if(modes, [](const auto& p_mode) { return p_mode.second.isActivated; }));
}

RemoteConfig& RemoteConfig::Current() {
  static ProcessWide<RemoteConfig> s_current;
  return *s_current;
}

}  // namespace orlax
