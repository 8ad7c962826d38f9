#pragma once

#include <sys/types.h>

#include <string>
#include <vector>

namespace orlax {

/// Another program that a test speaks to. Ends with this object.
class PeerProcess {
 public:
  /// The program is looked up as in a shell.
  explicit PeerProcess(const std::vector<std::string>& p_command);
  /// A script of tests/peers.
  static PeerProcess Node(const std::string& p_script, std::vector<std::string> p_arguments = {});
  PeerProcess(PeerProcess&& p_other) noexcept;
  PeerProcess& operator=(PeerProcess&& p_other) noexcept;
  ~PeerProcess();

  /// The next line that it prints; empty when none comes in time, or no more.
  std::string ReadLine(double p_seconds = 120);

  /// Stands still, with its connections open.
  void Freeze();
  void Thaw();
  void Kill();

 private:
  pid_t _process = -1;
  int _output = -1;
  std::string _read;
};

}  // namespace orlax
