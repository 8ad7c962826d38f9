#pragma once

#include <string>

#include "engine/documents/Value.h"
#include "support/PeerProcess.h"

namespace orlax {

/// The database vendor's own emulator, where its Debian package is installed.
class FirestoreEmulator {
 public:
  static bool IsInstalled();

  FirestoreEmulator();

  /// "host:port"
  const std::string& Address() const { return _address; }

 private:
  std::string _address;
  PeerProcess _process;
};

}  // namespace orlax
