#include "app_shell/host/ConnectivityInfoManager.h"

#include <utility>

#include "engine/loop/Waits.h"
#include "engine/network/Reachability.h"

namespace orlax {

void ConnectivityInfoManager::OnStart() {
  if (IsSurplus()) return;
  if (!Provider) Provider = [] { return IsNetworkReachable() ? ConnectivityType::Wifi : ConnectivityType::None; };
  StartRoutine(Poll());
}

Routine ConnectivityInfoManager::Poll() {
  for (;;) {
    co_await Seconds(10);
    const ConnectivityType now = Provider();
    if (std::exchange(_current, now) != now) ConnectivityInfosChangedEvent.Raise(now);
  }
}

}  // namespace orlax
