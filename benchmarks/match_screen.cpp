/*
 * Measures what the match's screen adds to a frame, by comparing frames with the screen shown and
 * hidden, and then the frames in which a new score arrives. Medians of FrameOf give the figures;
 * the draw list it leaves behind and the labels on the screen prove that the screen was really
 * drawn and up to date.
 */
#include <thread>

#include "Figures.h"
#include "OpenedMatch.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasRenderer.h"
#include "engine/interface/Label.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tennis_experience/UIManager.h"

using namespace orlax;

namespace {

// Outlives FrameOf, so that main can count the items of the last frame.
DrawList s_list;

/// A frame of the match, with all that its screen does up to the batches for the graphics library.
double FrameOf(OpenedMatch& p_match) {
  const double start = ThreadMilliseconds();
  p_match.Step();
  s_list.items.clear();
  for (Canvas* canvas : Canvas::All()) canvas->GetRenderer().Draw(s_list);
  const double time = ThreadMilliseconds() - start;
  std::this_thread::sleep_for(std::chrono::milliseconds(2));  // for the network
  return time;
}

bool Shows(const SceneObject& p_screen, const std::string& p_text) {
  return std::ranges::any_of(p_screen.GetComponentsInTree<Label>(),
                             [&](const Ref<Label>& p_label) { return p_label->Text() == p_text; });
}

// Sorts the caller's times in place and takes the upper of the middle two for an even number;
// there must be at least one.
double Median(std::vector<double>& p_times) {
  std::ranges::sort(p_times);
  return p_times[p_times.size() / 2];
}

}  // namespace

/// What score, buttons, breaks, messages and marks add to the match.
int main() {
  Figures figures;
  OpenedMatch match;
  SceneObject& screen = *UIManager::Instance()->Screen;
  std::vector<double> with, without;
  std::size_t drawnWith = 0, drawnWithout = 0;
  for (int round = 0; round < 12; ++round) {
    // Shown and hidden take turns, so that a slow spell of the machine affects both.
    const bool isShown = round % 2 == 0;
    screen.SetActive(isShown);
    // Not measured, since switching the screen on or off makes work of its own.
    for (int i = 0; i < 10; ++i) FrameOf(match);
    for (int i = 0; i < 60; ++i) (isShown ? with : without).push_back(FrameOf(match));
    (isShown ? drawnWith : drawnWithout) = s_list.items.size();
  }
  const double bare = Median(without);
  figures.AtMost("the screen of the match, in a frame without news", Median(with) - bare, "ms", 0.3);

  // The last round has left it hidden.
  screen.SetActive(true);
  std::vector<double> news;
  auto infos = *TennisMatchInfosController::TennisMatchInfos();
  for (int i = 0; i < 40; ++i) {
    // Runs from 100 to 139, so each text is new and finding it proves that this very change
    // arrived.
    infos.contestantA.score.point = std::to_string(100 + i);
    const double start = ThreadMilliseconds();
    TennisMatchInfosController::OnMatchInfosReceived({.record = infos});
    const double telling = ThreadMilliseconds() - start;
    // Telling is timed apart, since FrameOf times itself and leaves out its pause.
    news.push_back(telling + FrameOf(match));
    if (drawnWith <= drawnWithout || !Shows(screen, infos.contestantA.score.point)) {
      std::fputs("The screen doesn't show the score, so that the figures mean nothing.\n", stderr);
      return 1;
    }
    // Lets the change settle before the next one.
    for (int rest = 0; rest < 30; ++rest) FrameOf(match);
  }
  figures.AtMost("the same, when the score changes", Median(news) - bare, "ms", 2);
  return figures.Result();
}
