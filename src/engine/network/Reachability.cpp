/*
 * Walks the system's list of network interfaces and answers yes at the first that is up, running,
 * not loopback and has an IPv4 or IPv6 address.
 */
#include "engine/network/Reachability.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>

namespace orlax {

bool IsNetworkReachable() {
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return true;  // nobody knows: no reason to stop anybody
  bool isReachable = false;
  for (const ifaddrs* entry = all; entry && !isReachable; entry = entry->ifa_next) {
    const bool isConnected = (entry->ifa_flags & IFF_UP) && (entry->ifa_flags & IFF_RUNNING);
    // An entry may have no address; AF_UNSPEC then matches neither family.
    const int family = entry->ifa_addr ? entry->ifa_addr->sa_family : AF_UNSPEC;
    isReachable = isConnected && !(entry->ifa_flags & IFF_LOOPBACK) && (family == AF_INET || family == AF_INET6);
  }
  freeifaddrs(all);
  return isReachable;
}

}  // namespace orlax
