/*
 * Starts the Cloud Firestore emulator as a process of its own on a free local port and keeps the
 * address for the tests.
 */
#include "FirestoreEmulator.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <filesystem>

namespace orlax {

namespace {

constexpr const char* Program =
    "/usr/lib/google-cloud-sdk/platform/cloud-firestore-emulator/cloud-firestore-emulator.jar";

// Binding to port 0 makes the system choose one; it is read back and released for the emulator to
// use.
int FindFreePort() {
  const int opened = socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  bind(opened, reinterpret_cast<const sockaddr*>(&address), sizeof address);
  socklen_t size = sizeof address;
  getsockname(opened, reinterpret_cast<sockaddr*>(&address), &size);
  close(opened);
  return ntohs(address.sin_port);
}

}  // namespace

bool FirestoreEmulator::IsInstalled() {
  return std::filesystem::exists(Program);
}

// The address has to be declared before the process, whose arguments take the port from it.
// Nothing here waits until the emulator answers.
FirestoreEmulator::FirestoreEmulator()
    : _address("127.0.0.1:" + std::to_string(FindFreePort())),
      _process({"java", "-XX:TieredStopAtLevel=1", "-XX:+UseSerialGC", "-Duser.language=en", "-cp", Program,
                "com.google.cloud.datastore.emulator.firestore.CloudFirestore", "start", "--host=127.0.0.1",
                "--port=" + _address.substr(_address.find(':') + 1)}) {}

}  // namespace orlax
