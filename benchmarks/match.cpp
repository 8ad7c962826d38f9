#include <cstdlib>
#include <new>
#include <thread>

#include "Figures.h"
#include "app_shell/LoadingView.h"
#include "engine/core/ProcessWide.h"
#include "engine/documents/Record.h"
#include "engine/files/Files.h"
#include "engine/loop/Clock.h"
#include "engine/loop/FrameLoop.h"
#include "engine/scene/Scenes.h"
#include "match_data/ClientAsset.h"
#include "sample_match/ClientConfiguration.h"
#include "sample_match/SampleService.h"
#include "scenes/StartScenes.h"
#include "tracked_players/TrackingPlayersController.h"

using namespace orlax;

static thread_local long s_allocations;

void* operator new(std::size_t p_size) {
  ++s_allocations;
  if (void* memory = std::malloc(p_size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* p_memory) noexcept {
  std::free(p_memory);
}
void operator delete(void* p_memory, std::size_t) noexcept {
  std::free(p_memory);
}

/// The application with the live sample match, all but its drawing.
int main() {
  Files::SetAssetFolder(ORLAX_ASSETS);
  static ManualClock clock;
  Time::UseClock(clock);
  Figures figures;
  SampleService::Options options;
  options.now = [] { return Time::UtcNow(); };
  options.liveSeconds = 1526;
  const SampleService service(std::move(options));
  const auto client = ReadRecord<ClientAsset>(SampleClientConfiguration(service.Url()));
  Scenes::Current().SetBuildList(StartScenes(std::make_shared<ClientAsset>(client)));
  Scenes::Current().Load(0);
  const auto step = [&] {
    clock.Advance(1.0 / 60);
    FrameLoop::Current().Step();
  };
  const auto isLoading = [] {
    const auto view = LoadingView::Instance();
    return !view || view->IsLoading();
  };
  while (isLoading()) {
    step();
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
  std::vector<double> times;
  std::vector<double> allocations;
  for (int i = 0; i < 1200; ++i) {
    const long before = s_allocations;
    const auto start = std::chrono::steady_clock::now();
    step();
    times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    allocations.push_back(static_cast<double>(s_allocations - before));
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
  }
  if (Builder<TrackingPlayersController>::GetInstance("3D")->GetPlayersOnPitchCount() != 2) {
    std::fputs("The players have left the court, so that the figures mean nothing.\n", stderr);
    return 1;
  }
  std::ranges::sort(times);
  std::ranges::sort(allocations);
  figures.AtMost("a frame of the match without drawing", times[times.size() / 2], "ms", 2);
  figures.AtMost("the same, one frame in a hundred is slower", times[times.size() * 99 / 100], "ms", 8);
  figures.AtMost("allocations in a steady frame", allocations[allocations.size() / 2], "", 0);
  ResetProcessWideState();
  return figures.Result();
}
