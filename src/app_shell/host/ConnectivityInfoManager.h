#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/core/EnumNames.h"
#include "engine/core/Event.h"
#include "engine/loop/Task.h"
#include "foundation/QuillmarSingleton.h"

namespace orlax {

enum class ConnectivityType { None, Wifi, MobileData };
ORLAX_ENUM_NAMES(ConnectivityType, None, Wifi, MobileData)

/// What a host reports, such as {"connectivityType": "Wifi"}. Any word but "Wifi" and "None" means mobile data.
ConnectivityType ReadConnectivity(const std::string& p_json);

/// How the device is connected, asked for every ten seconds, or told by the host application.
class ConnectivityInfoManager final : public QuillmarSingleton<ConnectivityInfoManager> {
 public:
  /// The first answer counts as a change.
  Event<ConnectivityType> ConnectivityInfosChangedEvent;

  /// What knows. At first this machine, which can't tell mobile data.
  std::function<ConnectivityType()> Provider;

  ConnectivityType GetConnectivityInfos() const { return Provider(); }
  /// None in the first ten seconds.
  const std::optional<ConnectivityType>& CurrentConnectivityInfos() const { return _current; }

  /// A report of the host's. It counts until the next one, in place of what this machine knows.
  void ConnectivityInfosReceivedFromNative(const std::string& p_json);

  void OnStart() override;

 private:
  Routine Poll();
  void OnConnectivityInfosReceived(ConnectivityType p_infos);

  std::optional<ConnectivityType> _current;
};

}  // namespace orlax
