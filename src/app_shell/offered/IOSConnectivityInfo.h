#pragma once

#include <string>
#include <utility>
#include <vector>

#include "app_shell/host/ConnectivityInfoManager.h"
#include "engine/core/Callback.h"

namespace orlax {

/// Where the system reports how the device is connected, whenever it likes. Whoever asks waits for the next report.
class IOSConnectivityInfo final : public Component {
 public:
  void GetConnectivityInfos(Callback<ConnectivityType> p_callback) { _callback.push_back(std::move(p_callback)); }

  /// What the system calls.
  void ConnectivityInfosReceivedFromNative(const std::string& p_json) {
    const ConnectivityType type = ReadConnectivity(p_json);
    for (const auto& callback : std::exchange(_callback, {})) callback(type);
  }

 private:
  std::vector<Callback<ConnectivityType>> _callback;
};

}  // namespace orlax
