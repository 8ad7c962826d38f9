/*
 * Measures how long a person waits from the program's start until the logo and then the match are
 * there, and the longest frame on the way. It does so twice: first in a forked child with a folder
 * of its own for what is kept between starts, then in the parent. The parent waits for the child,
 * so that the two don't slow each other down. The program fails if either run misses a bar.
 */
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <future>
#include <memory>
#include <thread>

#include "Figures.h"
#include "OwnFolder.h"
#include "app_shell/LoadingView.h"
#include "engine/core/ProcessWide.h"
#include "engine/documents/Record.h"
#include "engine/files/Files.h"
#include "engine/loop/Clock.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Workers.h"
#include "engine/render/Drawing.h"
#include "engine/scene/Scenes.h"
#include "match_data/ClientAsset.h"
#include "sample_match/ClientConfiguration.h"
#include "sample_match/SampleService.h"
#include "screens/StartScenes.h"
#include "tracked_players/TrackingPlayersController.h"

using namespace orlax;
using Clock = std::chrono::steady_clock;

namespace {

/// From the program's start to the match, as a person waits for it: with the splash, with drawing, at 60 frames a
/// second.
struct Start {
  // 0 means not reached yet, and MeasureStart relies on that to record each moment once.
  double splash = 0, opened = 0;  // seconds
  double longestFrame = 0;        // milliseconds
};

Start MeasureStart() {
  const auto begin = Clock::now();
  const auto seconds = [&] { return std::chrono::duration<double>(Clock::now() - begin).count(); };
  Files::SetAssetFolder(ORLAX_ASSETS);
  SampleService::Options options;
  options.face = SampleService::Face::Live;
  // The service takes its time from the engine's clock, so that both agree on what is live.
  options.now = [] { return Time::UtcNow(); };
  // The service is made on another thread while drawing starts on this one. The options are moved
  // away there, so they mustn't be used after this line.
  auto service = std::async(std::launch::async, [&] { return std::make_unique<SampleService>(std::move(options)); });
  Drawing::Current().patience = Drawing::WhilePeopleWatch;
  Drawing::Current().Start();
  auto sample = service.get();
  // Waits until here because the configuration needs the address of the finished service.
  const auto client = ReadRecord<ClientAsset>(SampleClientConfiguration(sample->Url()));
  Scenes::Current().SetBuildList(StartScenes(std::make_shared<ClientAsset>(client)));
  Scenes::Current().Load(0);

  Start start;
  // The loading view must be gone and both tennis players be there; an open but empty court
  // doesn't count.
  const auto isPlaying = [] {
    const auto view = LoadingView::Instance();
    const auto players = Builder<TrackingPlayersController>::GetInstance("3D");
    return view && !view->IsLoading() && players && players->GetPlayersOnPitchCount() == 2;
  };
  // Up to 30 s for the match to open, then one second more: opened at 1.8 s, the loop ends at 2.8
  // s. Frames of that last second still count for the longest.
  while (seconds() < (start.opened > 0 ? start.opened + 1 : 30)) {  // the match goes on for a while
    const auto frame = Clock::now();
    FrameLoop::Current().Step();
    // Taken before the sleep, so that only the work of the step counts.
    const double took = std::chrono::duration<double, std::milli>(Clock::now() - frame).count();
    start.longestFrame = std::max(start.longestFrame, took);
    if (start.opened == 0 && isPlaying()) start.opened = seconds();
    if (start.splash == 0 && LoadingView::Instance()) start.splash = seconds();
    std::this_thread::sleep_until(frame + std::chrono::microseconds(16'667));
  }
  // A match that never opened gets the full 30 s or so, which misses the bar, where 0 would pass
  // it.
  if (start.opened == 0) start.opened = seconds();
  sample.reset();
  ResetProcessWideState();
  Workers::Finish();
  return start;
}

/// As nobody has started it on this machine before: neither the application nor the graphics driver has kept anything.
int MeasureFirstStart() {
  const OwnFolder folder;
  std::filesystem::create_directories(Files::PersistentFolder());
  // Has to be set before drawing starts, since Mesa's driver then looks up its shader cache. The
  // folder object must live until the measurement is over.
  setenv("MESA_SHADER_CACHE_DIR", Files::PersistentFolder().c_str(), 1);
  const Start start = MeasureStart();
  Figures figures;
  figures.AtMost("until the match is there, the first time on a machine", start.opened, "s", 2.5);
  figures.AtMost("the longest frame on the way, the first time", start.longestFrame, "ms", 250);
  return figures.Result();
}

}  // namespace

int main() {
  const pid_t first = fork();  // drivers look for their folder once in a process
  if (first == 0) return MeasureFirstStart();
  // Starts as a miss, so that a failed fork or wait counts as one. Otherwise it holds the raw wait
  // status: 0 only for a normal exit with 0, so a crash is a miss too.
  int firstMissed = 1;
  waitpid(first, &firstMissed, 0);

  const Start start = MeasureStart();
  Figures figures;
  figures.AtMost("until the logo is on the screen", start.splash, "s", 0.5);
  figures.AtMost("until the match is", start.opened, "s", 2.5);
  figures.AtMost("the longest frame on the way", start.longestFrame, "ms", 250);
  return firstMissed ? 1 : figures.Result();
}
