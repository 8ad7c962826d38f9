#include <cctype>
#include <charconv>
#include <chrono>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <string>
#include <thread>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/files/Files.h"
#include "engine/loop/Clock.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Workers.h"
#include "engine/render/Drawing.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scenes.h"
#include "sample_match/SampleService.h"
#include "scenes/Gallery.h"
#include "scenes/MatchScene.h"

using namespace orlax;

namespace {

constexpr const char* s_help = R"(Orlax shows a tennis match in 3D.

  orlax [OPTION...]

  --scene NAME     which scene to open: match (a live sample match) or gallery
  --view NAME      from where to see the match: broadcast, side or player
  --from SECONDS   how far the match is at the start
  --page N         which page of the gallery
  --size WxH       size of the picture in pixels
  --capture FILE   opens no window; writes the picture as a PNG file and ends
  --at SECONDS     how much time passes before the capture

  orlax --serve [--port N] [--seed N] [--live | --not-started]

offers the sample match to other programs on this machine.
)";

constexpr int LargestSide = 8192;  // what every device can draw

struct Arguments {
  std::string scene = "match";
  MatchScene::Setup match;
  int page = 0;
  int width = 1280;
  int height = 720;
  std::string capture;
  double at = 1;
};

/// Raises ArgumentError that names what it can't use.
Arguments Read(int p_count, char** p_texts) {
  Arguments arguments;
  const auto number = [](const std::string& p_text, auto& p_value) {
    const auto [end, error] = std::from_chars(p_text.data(), p_text.data() + p_text.size(), p_value);
    if (error != std::errc() || end != p_text.data() + p_text.size()) {
      throw ArgumentError("expected a number, found " + p_text);
    }
  };
  for (int i = 1; i < p_count; ++i) {
    const std::string option = p_texts[i];
    if (i + 1 == p_count) throw ArgumentError(option + " needs a value, or isn't known; see --help");
    const std::string value = p_texts[++i];
    if (option == "--scene") {
      arguments.scene = value;
    } else if (option == "--view") {
      std::string name = value;
      if (!name.empty()) name.front() = static_cast<char>(std::toupper(name.front()));
      const auto view = EnumFromName<MatchView>(name);
      if (!view) throw ArgumentError("there is no view named " + value);
      arguments.match.view = *view;
    } else if (option == "--from") {
      number(value, arguments.match.startSeconds);
    } else if (option == "--page") {
      number(value, arguments.page);
    } else if (option == "--capture") {
      arguments.capture = value;
    } else if (option == "--at") {
      number(value, arguments.at);
    } else if (option == "--size") {
      const auto cross = value.find('x');
      if (cross == std::string::npos) throw ArgumentError("expected a size like 1280x720, found " + value);
      for (const auto& [text, side] : {std::pair(value.substr(0, cross), &arguments.width),
                                       std::pair(value.substr(cross + 1), &arguments.height)}) {
        number(text, *side);
        if (*side < 1 || *side > LargestSide) {
          throw ArgumentError("a picture has 1 to " + std::to_string(LargestSide) + " pixels a side, not " + text);
        }
      }
    } else {
      throw ArgumentError("unknown option " + option + "; see --help");
    }
  }
  return arguments;
}

void Open(const Arguments& p_arguments) {
  Scenes& scenes = Scenes::Current();
  scenes.SetBuildList(
      {{"match", [setup = p_arguments.match] { MatchScene::Build(setup); }}, {"gallery", &Gallery::Build}});
  Gallery::Choose(p_arguments.page);
  const int index = scenes.IndexOf(p_arguments.scene);
  if (index < 0) throw ArgumentError("there is no scene named " + p_arguments.scene);
  scenes.Load(index);
}

/// Goes frame by frame on a clock of its own, so that the picture is the same on any machine.
void Capture(const Arguments& p_arguments) {
  static ManualClock clock;  // for whatever still asks for the time at the end
  Time::UseClock(clock);
  Screen::Current().SetSize(p_arguments.width, p_arguments.height);
  Open(p_arguments);
  constexpr double frame = 1.0 / 60;
  const auto matches = Scenes::Current().FindAll<MatchScene>();
  for (double time = 0; time < p_arguments.at;) {
    clock.Advance(frame);
    Workers::Finish();
    FrameLoop::Current().Step();
    if (matches.empty()) {
      time += frame;
    } else {  // the network needs its time
      const bool isLoading = matches.front()->IsLoading();
      if (!isLoading) time += frame;
      std::this_thread::sleep_for(std::chrono::duration<double>(isLoading ? frame : frame / 8));
    }
  }
  Drawing::Current().Start();
  for (int i = 0; i < 2; ++i) FrameLoop::Current().Step();
  Files::Write(p_arguments.capture, Drawing::Current().Capture().EncodePng());
}

void Play(const Arguments& p_arguments) {
  Screen& screen = Screen::Current();
  screen.OpenWindow("Orlax", p_arguments.width, p_arguments.height);
  Drawing::Current().Start();
  Open(p_arguments);
  while (!screen.IsQuitWanted()) FrameLoop::Current().Step();
}

}  // namespace

int main(int p_count, char** p_texts) {
  if (p_count == 2 && std::strcmp(p_texts[1], "--help") == 0) {
    std::fputs(s_help, stdout);
    return 0;
  }
  // The program stands in build/<preset>/bin of its source folder, or beside its assets.
  const auto here = std::filesystem::canonical("/proc/self/exe").parent_path();
  const auto source = here / "../../../assets";
  Files::SetAssetFolder(std::filesystem::exists(source) ? std::filesystem::canonical(source) : here / "assets");
  if (p_count >= 2 && std::strcmp(p_texts[1], "--serve") == 0) return RunSampleService(p_count - 1, p_texts + 1);
  int result = 0;
  try {
    const Arguments arguments = Read(p_count, p_texts);
    if (arguments.capture.empty()) {
      Play(arguments);
    } else {
      Capture(arguments);
    }
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "orlax: %s\n", failure.what());
    result = 1;
  }
  ResetProcessWideState();
  return result;
}
