/*
 * Hands web addresses to the device's browser and tells listeners about them. An address is parsed
 * and its scheme checked first, then the event is raised, and only then does the window decide
 * whether a page really opens.
 */
#include "engine/render/Browser.h"

#include <SDL2/SDL.h>
#include <unistd.h>

#include <cstdlib>
#include <sstream>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/network/Url.h"
#include "engine/render/Screen.h"

namespace orlax {

namespace {
ProcessWide<Event<const std::string&>> s_opened;

/// SDL leaves the page to this program, and doesn't notice when there is none.
constexpr const char* s_opener = "xdg-open";

// Tries each folder of PATH in turn; without a PATH there is none to try, and the answer is false.
bool HasOpener() {
  const char* path = std::getenv("PATH");
  std::istringstream folders(path ? path : "");
  for (std::string folder; std::getline(folders, folder, ':');) {
    if (access((folder + "/" + s_opener).c_str(), X_OK) == 0) return true;
  }
  return false;
}

}  // namespace

Event<const std::string&>& Browser::Opened() {
  return *s_opened;
}

bool Browser::Open(const std::string& p_url) {
  const auto url = Url::Parse(p_url);
  if (!url || (url->scheme != "https" && url->scheme != "http")) {
    Log::Warning("The browser can't be opened with \"" + p_url + "\": an address of http or https was expected");
    return false;
  }
  // Raised before the window is looked at, so that listeners also hear of addresses when nothing
  // can open.
  s_opened->Raise(p_url);
  if (!Screen::Current().HasWindow()) return true;
  if (!HasOpener()) {
    Log::Error("The browser can't be opened: this machine has no " + std::string(s_opener));
  } else if (SDL_OpenURL(p_url.c_str()) != 0) {
    Log::Error("The browser could not be opened: " + std::string(SDL_GetError()));
  }
  // True means that the address was taken: a missing opener or an error of SDL is only logged.
  return true;
}

}  // namespace orlax
