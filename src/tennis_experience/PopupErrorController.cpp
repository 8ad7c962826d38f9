/*
 * Polls the connection once a second in a routine that Init starts, and turns the answers into an
 * event that is raised only when the need for a message changes.
 */
#include "tennis_experience/PopupErrorController.h"

#include <optional>
#include <utility>

#include "app_shell/config/OrlaxConfigManager.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "engine/network/Reachability.h"
#include "engine/network/Url.h"
#include "foundation/RoutineManager.h"

namespace orlax {

void PopupErrorController::Init() {
  // A check that was set before Init is kept. An address that can't be parsed counts as one that
  // needs the network.
  if (!IsReachable) {
    const auto service = Url::Parse(OrlaxConfigManager::RegionCheckUrl());
    const bool needsNetwork = !service || !service->IsOnThisMachine();
    IsReachable = [needsNetwork] { return !needsNetwork || IsNetworkReachable(); };
  }
  RoutineManager::Instance()->StartRoutine(CheckInternetConnection());  // also while the screen is hidden
}

Routine PopupErrorController::CheckInternetConnection() {
  constexpr double patience = 6;  // seconds
  std::optional<double> disconnectedSince;
  bool isPopupShown = false;
  for (;;) {
    co_await Seconds(1);
    const double now = Time::RealSinceStart();
    if (IsReachable()) {
      disconnectedSince.reset();
    } else if (!disconnectedSince) {
      disconnectedSince = now;
    }
    // With the first failed check at 10 s, the event comes with the first check at 16 s or later.
    // One good check in between clears the start time, and the count begins anew.
    const bool isNeeded = disconnectedSince && now - *disconnectedSince >= patience;
    if (std::exchange(isPopupShown, isNeeded) != isNeeded) TogglePopupEvent.Raise(isNeeded);
  }
}

}  // namespace orlax
