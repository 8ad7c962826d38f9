/*
 * Holds one answer in a static made on the first call; callers read and replace it through the
 * reference.
 */
#include "app_shell/offered/GeolocationManager.h"

#include "engine/core/ProcessWide.h"

namespace orlax {

std::optional<IpApiModel>& GeolocationManager::LastGeolocationReceived() {
  static ProcessWide<std::optional<IpApiModel>> s_last;
  return *s_last;
}

}  // namespace orlax
