#pragma once

namespace orlax {

/// Whether this machine is connected to any network at all. Says nothing about who can be reached there.
bool IsNetworkReachable();

}  // namespace orlax
