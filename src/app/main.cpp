/*
 * Starts the program: answers a call for help, finds the assets, reads the arguments and runs the
 * service, the window or the capture. A standard exception from these ends as one line on the
 * error stream and exit code 1. Either way the process-wide state is reset before the workers
 * finish.
 */
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <string_view>

#include "app/Arguments.h"
#include "app/Play.h"
#include "engine/core/Error.h"
#include "engine/core/ProcessWide.h"
#include "engine/files/Files.h"
#include "engine/loop/Workers.h"
#include "sample_match/ServiceProgram.h"

using namespace orlax;

namespace {

/// The program stands in build/<preset>/bin of its source folder, or beside its assets.
std::filesystem::path FindAssets() {
  // The link leads to the program itself, so the working directory doesn't matter.
  const auto here = std::filesystem::canonical("/proc/self/exe").parent_path();
  // From /orlax/build/debug/bin the first leads to /orlax/assets.
  for (const auto& assets : {here / "../../../assets", here / "assets"}) {
    if (std::filesystem::exists(assets)) return std::filesystem::canonical(assets);
  }
  throw Error("there is no folder " + (here / "assets").string() + ", without which nothing can be shown");
}

/// A screen that lacks one of them would stay empty for good.
void ExpectAssets() {
  for (const char* name : {ORLAX_NEEDED_ASSETS}) {
    const std::filesystem::path file = Files::AssetFolder() / name;
    if (!std::filesystem::exists(file)) {
      throw Error("there is no file " + file.string() + ", without which nothing can be shown");
    }
  }
}

int Run(const Arguments& p_arguments) {
  // Leaves before the needed files are checked, since it shows nothing.
  if (p_arguments.isService) return RunSampleService(p_arguments.sample);
  ExpectAssets();
  if (p_arguments.capture.empty()) {
    PlayInWindow(p_arguments);
  } else {
    TakePicture(p_arguments);
  }
  return 0;
}

}  // namespace

int main(int p_count, char** p_texts) {
  const auto asksForHelp = [](std::string_view p_text) { return p_text == "--help" || p_text == "-h"; };
  // Comes before the search for assets, so that help is there without them.
  if (std::any_of(p_texts + 1, p_texts + p_count, asksForHelp)) {
    std::fputs(Arguments::Help, stdout);
    return 0;
  }
  int result = 0;
  try {
    Files::SetAssetFolder(FindAssets());
    result = Run(Arguments::Read(p_count, p_texts));
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "orlax: %s\n", failure.what());
    result = 1;
  }
  ResetProcessWideState();
  Workers::Finish();  // what still runs uses static objects, which end after this
  return result;
}
