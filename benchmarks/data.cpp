#include "Figures.h"
#include "OpenedMatch.h"
#include "tennis_experience/ITimelineController.h"
#include "tennis_experience/UIManager.h"
#include "tracked_players/TrackingPlayersController.h"

using namespace orlax;

namespace {

/// Somebody with a phone, who pays for data.
class Viewer {
 public:
  /// Megabytes that come while so many seconds of the match go by.
  double Watch(double p_seconds) {
    const std::int64_t before = _match.SentBytes();
    for (double time = 0; time < p_seconds; time += 1.0 / 60) Frame();
    return static_cast<double>(_match.SentBytes() - before) * 1e-6;
  }
  /// Seconds of the match until two players stand on the court.
  double WaitFor(const char* p_session) {
    double seconds = 0;
    const auto players = Builder<TrackingPlayersController>::GetInstance(p_session);
    for (; seconds < 30 && players->GetPlayersOnPitchCount() < 2; seconds += 1.0 / 60) Frame();
    return seconds;
  }
  std::vector<PointInfos> Points(std::size_t p_count) {
    std::vector<PointInfos> points;
    ITimelineController& timeline = *UIManager::Instance()->TimelineController;
    const auto add = [&](const std::optional<PointInfos>& p_point) {
      if (p_point) points.push_back(*p_point);
    };
    timeline.GetFirstPointOfMatch(add);
    while (points.empty()) Frame();
    while (points.size() < p_count) points.push_back(timeline.GetNextPoint(points.back()).value());
    return points;
  }

 private:
  void Frame() {
    _match.Step();
    std::this_thread::sleep_for(std::chrono::milliseconds(3));  // for the network
  }

  OpenedMatch _match;
};

void MeasureLive(Figures& p_figures) {
  Viewer viewer;
  viewer.Watch(20);
  p_figures.AtMost("data of the live match, a minute", viewer.Watch(60), "MB", 7);
  UIManager::Instance()->OnShow3DStatsClicked();
  viewer.Watch(12);
  p_figures.AtMost("data while one looks at statistics, a minute", viewer.Watch(30) * 2, "MB", 0.2);
  UIManager::Instance()->OnBackToMainStateClicked();
  p_figures.AtMost("from there until the players are back", viewer.WaitFor("3D"), "s", 1);
}

void MeasurePoints(Figures& p_figures) {
  Viewer viewer;
  const std::vector<PointInfos> points = viewer.Points(7);
  double most = 0, longestWait = 0;
  UIManager::Instance()->OnPointClicked(points.front());
  viewer.WaitFor("Rally");
  viewer.Watch(20);  // the live match ends meanwhile to load
  for (std::size_t i = 1; i < points.size(); ++i) {
    UIManager::Instance()->OnGoToNextPoint();
    const double wait = viewer.WaitFor("Rally");
    if (i > 1) longestWait = std::max(longestWait, wait);
    most =
        std::max(most, viewer.Watch(static_cast<double>(points[i].GamePoint.DurationWithOffsets()) * 0.001 + 1 - wait));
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
