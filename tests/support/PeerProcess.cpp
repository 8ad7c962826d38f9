/*
 * Starts another program with its standard output on a pipe and reads that line by line. The
 * object owns both the process and the reading end; moving hands them on, and the destructor kills
 * the process and closes the pipe.
 */
#include "support/PeerProcess.h"

#include <fcntl.h>
#include <poll.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <utility>

#include "engine/core/Error.h"

namespace orlax {

PeerProcess::PeerProcess(const std::vector<std::string>& p_command) {
  int pipe[2];
  // With O_CLOEXEC the peer inherits neither end; only the copy made as its standard output stays
  // open.
  if (pipe2(pipe, O_CLOEXEC) != 0) throw Error("no pipe for a peer");
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_adddup2(&actions, pipe[1], STDOUT_FILENO);
  std::vector<char*> arguments;
  for (const std::string& argument : p_command) arguments.push_back(const_cast<char*>(argument.c_str()));
  arguments.push_back(nullptr);
  const int failure = posix_spawnp(&_process, arguments[0], &actions, nullptr, arguments.data(), environ);
  posix_spawn_file_actions_destroy(&actions);
  // While this side held the writing end open, `ReadLine()` would never see the output end.
  close(pipe[1]);
  _output = pipe[0];
  if (failure != 0) throw Error("the peer " + p_command[0] + " could not be started");
}

PeerProcess PeerProcess::Node(const std::string& p_script, std::vector<std::string> p_arguments) {
  p_arguments.insert(p_arguments.begin(), {"node", ORLAX_PEERS "/" + p_script});
  return PeerProcess(p_arguments);
}

// The -1 left behind keeps the other's destructor from killing the process or closing the pipe.
PeerProcess::PeerProcess(PeerProcess&& p_other) noexcept
    : _process(std::exchange(p_other._process, -1)),
      _output(std::exchange(p_other._output, -1)),
      _read(std::move(p_other._read)) {}

// The former process passes to the other object, and ends with that one.
PeerProcess& PeerProcess::operator=(PeerProcess&& p_other) noexcept {
  std::swap(_process, p_other._process);
  std::swap(_output, p_other._output);
  std::swap(_read, p_other._read);
  return *this;
}

PeerProcess::~PeerProcess() {
  Kill();
  if (_output >= 0) close(_output);
}

// The time is for the whole line, however many pieces it comes in. A piece without a line break
// stays in `_read` for the next call.
std::string PeerProcess::ReadLine(double p_seconds) {
  using std::chrono::steady_clock;
  const auto end = steady_clock::now() + std::chrono::duration<double>(p_seconds);
  for (;;) {
    const auto lineEnd = _read.find('\n');
    if (lineEnd != std::string::npos) {
      const std::string line = _read.substr(0, lineEnd);
      _read.erase(0, lineEnd + 1);
      return line;
    }
    const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - steady_clock::now()).count();
    pollfd waiting{_output, POLLIN, 0};
    // Once the time is up, this still takes what is already waiting, but doesn't block.
    if (poll(&waiting, 1, std::max(0, static_cast<int>(left))) <= 0) return {};
    char buffer[4096];
    const ssize_t count = read(_output, buffer, sizeof buffer);
    if (count <= 0) return {};
    _read.append(buffer, static_cast<std::size_t>(count));
  }
}

void PeerProcess::Freeze() {
  kill(_process, SIGSTOP);
}
void PeerProcess::Thaw() {
  kill(_process, SIGCONT);
}

void PeerProcess::Kill() {
  // Passing -1 to `kill` would signal every process that this one may reach.
  if (_process <= 0) return;
  kill(_process, SIGKILL);
  // Waiting clears the ended process from the system's table; the -1 makes a second call do
  // nothing.
  waitpid(std::exchange(_process, -1), nullptr, 0);
}

}  // namespace orlax
