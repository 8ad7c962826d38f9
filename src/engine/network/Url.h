#pragma once

#include <optional>
#include <string>

namespace orlax {

/// The parts of an address, taken apart as it is when a connection is made.
struct Url {
  /// Nothing when it isn't one.
  static std::optional<Url> Parse(const std::string& p_text);

  std::string scheme;  // in small letters
  std::string host;    // IPv6 without its brackets
  std::string port;    // empty when it isn't given
  std::string path;
  std::string query;

  /// Whether it never leads away from this machine.
  bool IsOnThisMachine() const;
};

}  // namespace orlax
