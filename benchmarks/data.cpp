#include <filesystem>

#include "Figures.h"
#include "OpenedMatch.h"
#include "OwnFolder.h"
#include "tennis_experience/ITimelineController.h"
#include "tennis_experience/ReplayPointController.h"
#include "tennis_experience/UIManager.h"
#include "tracked_players/TrackingPlayersController.h"

using namespace orlax;

namespace {

/// Somebody with a phone, who pays for data.
class Viewer {
 public:
  Viewer() {
    Builder<TrackingPlayersController>::GetInstance("Rally")->TrackingFrameReceivedEvent.Add(
        Callback<const TrackingFrame&>([this](const TrackingFrame& p_frame) { _replayed = p_frame.time; }));
  }

  /// Megabytes that come while so many seconds of the match go by.
  double Watch(double p_seconds) {
    const double before = Megabytes();
    for (double time = 0; time < p_seconds; time += 1.0 / 60) Frame();
    return Megabytes() - before;
  }
  /// Megabytes of files that are kept on the disk, for later.
  static double Kept() {
    double bytes = 0;
    for (const auto& file : Files::List(Files::PersistentFolder() / "TextsCache")) {
      bytes += static_cast<double>(std::filesystem::file_size(file));
    }
    return bytes * 1e-6;
  }
  /// Seconds of the match until two players stand on the court.
  double WaitFor(const char* p_session) {
    double seconds = 0;
    const auto players = Builder<TrackingPlayersController>::GetInstance(p_session);
    for (; seconds < 30 && players->GetPlayersOnPitchCount() < 2; seconds += 1.0 / 60) Frame();
    return seconds;
  }
  /// Taps, and counts the seconds of the match until the players stand there as that point begins.
  double GoToNextPoint() {
    constexpr std::int64_t longestStep = 2000;
    const std::int64_t before = _replayed;
    UIManager::Instance()->OnGoToNextPoint();
    double seconds = 0;
    for (; seconds < 30 && std::abs(_replayed - before) < longestStep; seconds += 1.0 / 60) Frame();
    return seconds + WaitFor("Rally");
  }
  /// Megabytes that come until the next point begins by itself.
  double WatchPoint() {
    const double before = Megabytes();
    const auto& shown = UIManager::Instance()->ReplayPointController->CurrentPointInfos();
    const PointInfos point = shown.value();
    while (shown->GameId == point.GameId && shown->GamePoint.id == point.GamePoint.id) Frame();
    return Megabytes() - before;
  }
  PointInfos FirstPoint() {
    std::optional<PointInfos> point;
    UIManager::Instance()->TimelineController->GetFirstPointOfMatch(
        [&](const std::optional<PointInfos>& p_point) { point = p_point; });
    while (!point) Frame();
    return *point;
  }

 private:
  /// All that has come.
  double Megabytes() const { return static_cast<double>(_match.SentBytes()) * 1e-6; }
  void Frame() {
    _match.Step();
    std::this_thread::sleep_for(std::chrono::milliseconds(3));  // for the network
  }

  std::int64_t _replayed = 0;  // the time of the frame that a replay has shown last
  OwnFolder _folder;
  OpenedMatch _match;
};

void MeasureLive(Figures& p_figures) {
  Viewer viewer;
  viewer.Watch(20);
  const double kept = Viewer::Kept();
  p_figures.AtMost("data of the live match, a minute", viewer.Watch(60), "MB", 7);
  p_figures.AtMost("of that written to the disk", Viewer::Kept() - kept, "MB", 1);
  UIManager::Instance()->OnShow3DStatsClicked();
  viewer.Watch(12);
  p_figures.AtMost("data while one looks at statistics, a minute", viewer.Watch(30) * 2, "MB", 0.2);
  UIManager::Instance()->OnBackToMainStateClicked();
  p_figures.AtMost("from there until the players are back", viewer.WaitFor("3D"), "s", 1);
}

void MeasurePoints(Figures& p_figures) {
  Viewer viewer;
  UIManager::Instance()->OnPointClicked(viewer.FirstPoint());
  viewer.WatchPoint();
  viewer.WatchPoint();  // meanwhile the live match ends to load
  double most = 0, longestWait = 0;
  for (int i = 0; i < 6; ++i) most = std::max(most, viewer.WatchPoint());
  for (int i = 0; i < 6; ++i) {
    viewer.Watch(3);
    longestWait = std::max(longestWait, viewer.GoToNextPoint());
  }
  p_figures.AtMost("data of a replayed point, the longest of 6", most, "MB", 4);
  p_figures.AtMost("from a tap on the next point to its players", longestWait, "s", 0.1);
}

}  // namespace

int main() {
  Figures figures;
  MeasureLive(figures);
  MeasurePoints(figures);
  return figures.Result();
}
