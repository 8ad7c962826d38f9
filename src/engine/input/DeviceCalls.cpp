/*
 * Passes requests to the device on as events, so that listeners can react to them, and opens web
 * pages in the user's browser through a child process. It also derives the screen's orientation
 * from its size and safe area.
 */
#include "engine/input/DeviceCalls.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <thread>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/render/Screen.h"

namespace orlax {

namespace {

ProcessWide<DeviceCalls> s_calls;

// Refuses blanks and control characters anywhere in the address. The letters are compared as
// unsigned, so the bytes of UTF-8 beyond ASCII pass.
bool IsWebAddress(const std::string& p_address) {
  const bool isWeb = p_address.starts_with("https://") || p_address.starts_with("http://");
  return isWeb &&
         std::ranges::none_of(p_address, [](unsigned char p_letter) { return p_letter <= ' ' || p_letter == 127; });
}

}  // namespace

DeviceCalls& DeviceCalls::Current() {
  return *s_calls;
}

void DeviceCalls::OpenAddress(const std::string& p_address) {
  if (!IsWebAddress(p_address)) throw ArgumentError("this is no address of a web page: " + p_address);
  // Listeners hear of the address even without a window, where no browser is started.
  AddressOpened.Raise(p_address);
  if (!Screen::Current().HasWindow()) return;
  // An argument of its own, which no shell reads.
  std::string program = "xdg-open", address = p_address;
  char* arguments[] = {program.data(), address.data(), nullptr};
  pid_t process = 0;
  if (posix_spawnp(&process, program.c_str(), nullptr, nullptr, arguments, environ) != 0) {
    return Log::Warning("no browser could be opened for " + p_address);
  }
  // A child that has ended stays in the process table until somebody waits for it. Waiting blocks
  // as long as the program runs, hence a thread of its own, with a copy of the process number.
  std::thread([process] { waitpid(process, nullptr, 0); }).detach();
}

void DeviceCalls::Vibrate(float p_strength, float p_seconds) {
  Vibrated.Raise(std::clamp(p_strength, 0.0f, 1.0f), p_seconds);
}

// A square screen counts as landscape. The wider unsafe margin decides the side: on a width of
// 2400 with a safe area from 0 to 2300, the right margin of 100 exceeds 0 and gives
// LandscapeRight. Equal margins give LandscapeLeft.
ScreenOrientation GetScreenOrientation() {
  const Screen& screen = Screen::Current();
  if (screen.Width() < screen.Height()) return ScreenOrientation::Portrait;
  const Rect safe = screen.SafeArea();
  const float right = static_cast<float>(screen.Width()) - safe.Max().x;
  return right > safe.x ? ScreenOrientation::LandscapeRight : ScreenOrientation::LandscapeLeft;
}

}  // namespace orlax
