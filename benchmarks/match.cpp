/*
 * Steps an opened match 1,200 times and reports the median and the slow end of the frame times,
 * along with the median of allocations. The figures are reported only if two players are still on
 * the court at the end.
 */
#include <thread>

#include "Allocations.h"
#include "Figures.h"
#include "OpenedMatch.h"
#include "tracked_players/TrackingPlayersController.h"

using namespace orlax;

/// The application with the live sample match, all but its drawing.
int main() {
  Figures figures;
  OpenedMatch match;
  std::vector<double> times;
  std::vector<double> allocations;
  for (int i = 0; i < 1200; ++i) {
    const long before = s_allocations;
    const auto start = std::chrono::steady_clock::now();
    match.Step();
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
  // Index 1188 of 1200 sorted times, so 11 frames may be slower than this one.
  figures.AtMost("the same, one frame in a hundred is slower", times[times.size() * 99 / 100], "ms", 8);
  // A median of 0 means that more than half of the frames allocate nothing; single frames with
  // news may still do so.
  figures.AtMost("allocations in a steady frame", allocations[allocations.size() / 2], "", 0);
  return figures.Result();
}
