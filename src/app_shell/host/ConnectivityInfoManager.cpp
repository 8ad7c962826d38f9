/*
 * Keeps the last known kind of connection and raises an event when it changes. Answers come from
 * `Provider`, polled by a routine, or from a host report, which also replaces `Provider`. Both
 * ways end in the same comparison with the stored value.
 */
#include "app_shell/host/ConnectivityInfoManager.h"

#include <utility>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/documents/Json.h"
#include "engine/documents/Record.h"
#include "engine/loop/Waits.h"
#include "engine/network/Reachability.h"

namespace orlax {

namespace {
struct RawConnectivityInfos {
  std::string connectivityType;
  ORLAX_RECORD(RawConnectivityInfos, connectivityType)
};
}  // namespace

ConnectivityType ReadConnectivity(const std::string& p_json) {
  RawConnectivityInfos report;
  try {
    report = ReadRecord<RawConnectivityInfos>(ParseJson(p_json));
  } catch (const FormatError& failure) {
    Log::Error("ORLAX_LOGS cannot read connectivity json " + std::string(failure.what()));
  }
  // Only names that the enum has get as far as `value()`. Unreadable JSON leaves the word empty
  // and so ends as MobileData, like "Ethernet" would.
  const bool isKnown = report.connectivityType == "Wifi" || report.connectivityType == "None";
  return isKnown ? EnumFromName<ConnectivityType>(report.connectivityType).value() : ConnectivityType::MobileData;
}

void ConnectivityInfoManager::OnStart() {
  if (IsSurplus()) return;
  // A provider that was set before the start is kept.
  if (!Provider) Provider = [] { return IsNetworkReachable() ? ConnectivityType::Wifi : ConnectivityType::None; };
  StartRoutine(Poll());
}

Routine ConnectivityInfoManager::Poll() {
  for (;;) {
    co_await Seconds(10);
    try {
      OnConnectivityInfosReceived(Provider());
    } catch (...) {  // who can't tell now may know the next time
    }
  }
}

void ConnectivityInfoManager::OnConnectivityInfosReceived(ConnectivityType p_infos) {
  if (std::exchange(_current, p_infos) != p_infos) ConnectivityInfosChangedEvent.Raise(p_infos);
}

void ConnectivityInfoManager::ConnectivityInfosReceivedFromNative(const std::string& p_json) {
  const ConnectivityType type = ReadConnectivity(p_json);
  // Without this the next poll would ask the old provider and could overwrite the host's report.
  Provider = [type] { return type; };
  OnConnectivityInfosReceived(type);
}

}  // namespace orlax
