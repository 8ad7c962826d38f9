#include <chrono>
#include <future>
#include <memory>
#include <thread>

#include "Figures.h"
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

/// From the program's start to the match, as a person waits for it: with the splash, with drawing, at 60 frames a
/// second.
int main() {
  const auto begin = Clock::now();
  const auto seconds = [&] { return std::chrono::duration<double>(Clock::now() - begin).count(); };
  Files::SetAssetFolder(ORLAX_ASSETS);
  Figures figures;
  SampleService::Options options;
  options.face = SampleService::Face::Live;
  options.now = [] { return Time::UtcNow(); };
  auto service = std::async(std::launch::async, [&] { return std::make_unique<SampleService>(std::move(options)); });
  Drawing::Current().patience = Drawing::WhilePeopleWatch;
  Drawing::Current().Start();
  auto sample = service.get();
  const auto client = ReadRecord<ClientAsset>(SampleClientConfiguration(sample->Url()));
  Scenes::Current().SetBuildList(StartScenes(std::make_shared<ClientAsset>(client)));
  Scenes::Current().Load(0);

  double longest = 0;
  double splash = 0;
  const auto isPlaying = [] {
    const auto view = LoadingView::Instance();
    const auto players = Builder<TrackingPlayersController>::GetInstance("3D");
    return view && !view->IsLoading() && players && players->GetPlayersOnPitchCount() == 2;
  };
  double opened = 0;
  while (seconds() < (opened > 0 ? opened + 1 : 30)) {  // the match goes on for a while
    const auto frame = Clock::now();
    FrameLoop::Current().Step();
    longest = std::max(longest, std::chrono::duration<double, std::milli>(Clock::now() - frame).count());
    if (opened == 0 && isPlaying()) opened = seconds();
    if (splash == 0 && LoadingView::Instance()) splash = seconds();
    std::this_thread::sleep_until(frame + std::chrono::microseconds(16'667));
  }
  figures.AtMost("until the logo is on the screen", splash, "s", 0.5);
  figures.AtMost("until the match is", opened > 0 ? opened : seconds(), "s", 2.5);
  figures.AtMost("the longest frame on the way", longest, "ms", 250);
  sample.reset();
  ResetProcessWideState();
  Workers::Finish();
  return figures.Result();
}
