/*
 * Runs the application in one of two ways: in a window, stepping frames until the person closes
 * it, or for a single picture. Both open the sample service first, then the scene, then the
 * encore, and hold service and encore in local variables for as long as frames are stepped. For a
 * picture, the capture gets callbacks that open the match, tell whether it still loads, and tell
 * whether tracking frames are late.
 */
#include "app/Play.h"

#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <future>
#include <memory>
#include <system_error>
#include <utility>

#include "app/Arguments.h"
#include "app/OpenMatch.h"
#include "app_shell/LoadingView.h"
#include "app_shell/analytics/Analytics.h"
#include "engine/core/Error.h"
#include "engine/files/Files.h"
#include "engine/loop/FrameLoop.h"
#include "engine/render/Drawing.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scenes.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "screens/sports/Encore.h"
#include "tracked_players/TrackingPlayersController.h"
#include "ui_kit/controls/Accessibility.h"

namespace orlax {

namespace {

/// Notices when players stand still because the network is slower than a capture.
class MissingFrames : public Referable {
 public:
  // Counts its own calls since the latest tracking frame, not time, so it belongs into each step
  // of a capture once. Until a first frame has come, the number of players isn't asked; after that
  // an empty pitch is no reason to wait.
  bool AreMissing() {
    const auto players = Builder<TrackingPlayersController>::GetInstance(Instances::Match);
    if (players != _players && players) {
      players->TrackingFrameReceivedEvent.Add(*this, [this](const TrackingFrame& p_frame) {
        // There are fewer of them than the application has, in each recording another number.
        const std::int64_t gap = p_frame.time - std::exchange(_lastTime, p_frame.time);
        // A gap of 100 gives 100 * 60 / 1000 + 2 = 8, so the ninth call without a frame reports
        // them missing. Gaps of 500 and more, or backwards in time, are jumps and leave the
        // measure as it was.
        if (gap > 0 && gap < 500) _usual = gap * 60 / 1000 + 2;
        _steps = 0;
        _hasBegun = true;
      });
      // Another controller may have another rate, so the measure starts over.
      _usual = s_atFirst;
      _steps = 0;
      _hasBegun = false;
    }
    _players = players;
    // Hidden players get none.
    return players && ++_steps > _usual && (!_hasBegun || players->GetPlayersOnPitchCount() > 0);
  }

 private:
  static constexpr std::int64_t s_atFirst = 15;  // until two frames have told it

  Ref<TrackingPlayersController> _players;
  std::int64_t _steps = 0, _usual = s_atFirst;  // between two frames
  std::int64_t _lastTime = 0;
  bool _hasBegun = false;
};

// A view that isn't there yet counts as loading; the gallery never does.
bool IsLoading() {
  const auto view = LoadingView::Instance();
  return Scenes::Current().Active().Name() != "gallery" && (!view || view->IsLoading());
}

std::unique_ptr<Encore> RepeatSample(const Arguments& p_arguments, const SampleService* p_sample) {
  return p_sample && p_arguments.sport ? std::make_unique<Encore>() : nullptr;
}

/// In which nobody is tracked.
bool IsBreak() {
  // An exceptional status makes a break of any period.
  const auto& match = TwoTeamsMatchInfosController::Current();
  const auto period = static_cast<float>(match.PeriodId.Value());
  return period > match::MatchInfosModel::PERIOD_ID_LIVE_THRESHOLD || !match.ExceptionalStatus.Value().empty();
}

void WritePicture(const std::string& p_file, const std::vector<std::uint8_t>& p_picture) {
  std::error_code ignored;
  // Doesn't follow links, so a link is seen as one and not as the regular file behind it.
  const auto there = std::filesystem::symlink_status(p_file, ignored);
  if (!exists(there) || is_regular_file(there)) return Files::Write(p_file, p_picture);
  // `Files` would put a new file in the place of a link, a pipe or a device.
  std::ofstream file(p_file, std::ios::binary);
  file.write(reinterpret_cast<const char*>(p_picture.data()), std::ssize(p_picture));
  // A failed opening shows here too, as does a write that stayed in the buffer until now.
  if (!file.flush()) throw Error(p_file + " can't be written: " + std::generic_category().message(errno));
}

}  // namespace

void PlayInWindow(const Arguments& p_arguments) {
  // It plans its match while the graphics library wakes up.
  auto opened = std::async(std::launch::async, [&] { return OpenSample(p_arguments); });
  Screen& screen = Screen::Current();
  screen.OpenWindow("Orlax", p_arguments.width, p_arguments.height);
  Drawing::Current().patience = Drawing::WhilePeopleWatch;
  Drawing::Current().Start();
  // Waits for the planning to end, and throws here what it threw there.
  const auto sample = opened.get();
  OpenScene(p_arguments, sample.get());
  const auto encore = RepeatSample(p_arguments, sample.get());
  while (!screen.IsQuitWanted()) FrameLoop::Current().Step();
  screen.FocusChanged.Raise(false);
  // The window's loop has ended, so frames are stepped here until the last reports are out.
  for (const Task<> reports = Analytics::Finish(); reports.IsRunning();) FrameLoop::Current().Step();
}

void TakePicture(const Arguments& p_arguments) {
  Screen::Current().SetSize(p_arguments.width, p_arguments.height);
  Screen::Current().SetDensity(p_arguments.density);
  // Declared outside the callback, because the match must outlive it; the encore goes before the
  // service.
  std::unique_ptr<SampleService> sample;
  std::unique_ptr<Encore> encore;
  const auto open = [&] {
    sample = OpenSample(p_arguments);
    OpenScene(p_arguments, sample.get());
    encore = RepeatSample(p_arguments, sample.get());
  };
  MissingFrames frames;
  const bool isWaitedFor = p_arguments.sport && p_arguments.sample.kilobitsPerSecond == 0;  // or a slow one looks fast
  // The order matters: calls during loading aren't counted as steps without a frame, while those
  // during a break are.
  const auto isWaiting = [&] { return isWaitedFor && !IsLoading() && frames.AreMissing() && !IsBreak(); };
  WritePicture(p_arguments.capture, RunCapture(p_arguments.plan, open, &IsLoading, isWaiting).EncodePng());
  if (!p_arguments.isRead) return;
  for (const std::string& line : AccessibilityManager::ReadScreen()) std::puts(line.c_str());
}

}  // namespace orlax
