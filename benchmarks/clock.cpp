/*
 * Measures two things in the running match: the thread time that the clock and its followers take
 * in a frame, and the wait from a tap on a point until its replay shows both players. For the
 * first, frames are timed with the SynchroController and again after it is destroyed. For the
 * second, Viewer steps the match in real time and notes the time of each frame that "Rally"
 * receives, with answers at once and then with a delay.
 */
#include <numeric>

#include "Figures.h"
#include "OpenedMatch.h"
#include "tennis_experience/ITimelineController.h"
#include "tennis_experience/UIManager.h"
#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracking_api/TrackingApiManager.h"

using namespace orlax;

namespace {

using SteadyClock = std::chrono::steady_clock;

/// The match at 60 frames a second.
class Viewer {
 public:
  explicit Viewer(double p_delaySeconds) {
    _match.SetDelay(p_delaySeconds);
    const auto add = [this](const std::optional<PointInfos>& p_point) {
      if (p_point) _points.push_back(*p_point);
    };
    // The answer may come during a later frame, so frames go on until it is there. After that,
    // each point leads to the next until none is left.
    Timeline().GetFirstPointOfMatch(add);
    while (_points.empty()) Frame();
    while (const auto next = Timeline().GetNextPoint(_points.back())) _points.push_back(*next);
    const auto see = [this](const TrackingFramePtr& p_frame) { _seen = p_frame->time; };
    TrackingApiManager::Instance()->Register("Rally", TrackingEventType::PacketReceived,
                                             Callback<const TrackingFramePtr&>(see));
    // A second for things to settle before the first tap.
    for (int i = 0; i < 60; ++i) Frame();
  }

  /// From the tap on a point until its players stand on the court, in milliseconds.
  double Replay(std::size_t p_index) {
    const match::GamePoint& point = _points.at(p_index).GamePoint;
    const auto start = SteadyClock::now();
    UIManager::Instance()->OnPointClicked(_points[p_index]);
    // Frames of the point shown before may still arrive, so the time has to lie within the tapped
    // one; its end is excluded. This is checked once a frame, so results come in steps of about 17
    // ms.
    const auto isSeen = [&] {
      return _seen >= point.StartTimestampWithOffset() && _seen < point.EndTimestampWithOffset() &&
             Builder<TrackingPlayersController>::GetInstance("Rally")->GetPlayersOnPitchCount() == 2;
    };
    while (!isSeen()) Frame();
    return std::chrono::duration<double, std::milli>(SteadyClock::now() - start).count();
  }

  void Frame() {
    std::this_thread::sleep_until(_next);
    // Counts from now if the frame is late, so that no burst follows to catch up: due at 100 ms
    // but begun at 130, the next is due at 146.667.
    _next = std::max(SteadyClock::now(), _next) + std::chrono::microseconds(16'667);
    _match.Step();
  }

 private:
  static ITimelineController& Timeline() { return *UIManager::Instance()->TimelineController; }

  OpenedMatch _match;
  std::vector<PointInfos> _points;
  std::int64_t _seen = 0;
  // Initialized after _match, so that the time spent on loading doesn't count as delay.
  SteadyClock::time_point _next = SteadyClock::now();
};

// Sorts its own copy. The list must not be empty; of 15 values it takes the eighth.
double Median(std::vector<double> p_values) {
  std::ranges::sort(p_values);
  return p_values[p_values.size() / 2];
}

/// What ends with the clock: the match's stream and all data that follow it. Nobody watches them.
void MeasureClock(Figures& p_figures) {
  OpenedMatch match;
  UIManager::Instance()->Screen->SetActive(false);
  Builder<TrackingPlayersController>::GetInstance("3D")->Enable(false, false);
  TrackingApiManager::Instance()->SetWatched("3D", true);  // or it would soon load no more
  std::int64_t seen = 0;
  const auto see = [&seen](const TrackingFramePtr&) { ++seen; };
  TrackingApiManager::Instance()->Register("3D", TrackingEventType::PacketReceived,
                                           Callback<const TrackingFramePtr&>(see));
  const auto measure = [&] {
    std::vector<double> times;
    for (int i = 0; i < 900; ++i) {
      const double start = ThreadMilliseconds();
      match.Step();
      times.push_back(ThreadMilliseconds() - start);
      std::this_thread::sleep_for(std::chrono::milliseconds(2));  // for the network
    }
    // Not each frame has the same to do; the machine's own hiccups don't count.
    std::ranges::sort(times);
    // Keeps the fastest 855 of 900, which works only because they are sorted.
    times.resize(times.size() * 19 / 20);
    return std::accumulate(times.begin(), times.end(), 0.0) / static_cast<double>(times.size());
  };
  measure();  // until all is warm
  const double with = measure();
  // By now 1,800 frames, or 30 seconds of the match, have gone by, so this asks for 20 tracked
  // frames a second on average.
  if (seen < 600) throw InvalidOperation("The match stands still, so that the figures mean nothing.");
  // The next call to measure gives the cost of a frame without the clock, so `with` has to be
  // taken before.
  Builder<SynchroController>::Destroy("3D");
  p_figures.AtMost("the clock and all that follows it, a frame", with - measure(), "ms", 0.1);
}

void MeasureTaps(Figures& p_figures, double p_delaySeconds, const std::string& p_where) {
  std::vector<double> first, others;
  for (int round = 0; round < 3; ++round) {
    // A new viewer in each round, so that its first tap finds no point replayed before.
    Viewer viewer(p_delaySeconds);
    first.push_back(viewer.Replay(1));
    for (const std::size_t point : {30, 12, 40, 21, 3}) others.push_back(viewer.Replay(point));
  }
  // The bars allow two answers for a first tap and one for later taps: with 0.1 seconds, 300 and
  // 200 ms.
  const double answer = p_delaySeconds * 1000;
  p_figures.AtMost(("from the first tap on a point to its replay" + p_where).c_str(), Median(first), "ms",
                   100 + 2 * answer);
  p_figures.AtMost(("from a tap on another point" + p_where).c_str(), Median(others), "ms", 100 + answer);
}

}  // namespace

int main() {
  Figures figures;
  MeasureClock(figures);
  MeasureTaps(figures, 0, "");
  MeasureTaps(figures, 0.1, ", answers 100 ms later");
  return figures.Result();
}
