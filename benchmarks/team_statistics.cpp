/*
 * Measures the statistics of whole teams in two sports: the time from a choice to the first
 * visible figures on the pitch, and the longest frame while they build up. Each match opens the
 * statistics once, then goes through every template for both teams. The two results are the worst
 * over all these choices, not averages.
 */
#include <string>

#include "Figures.h"
#include "OpenedMatch.h"
#include "court/PitchController.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/CanvasRenderer.h"
#include "engine/interface/Graphic.h"
#include "engine/render/Screen.h"
#include "multisport/host/SportChoices.h"
#include "multisport/host/SportStatistics.h"

using namespace orlax;

namespace {

/// Whether there are figures on the pitch.
bool IsShown() {
  const auto pitch = Builder<IPitchController>::GetInstance<PitchController>("3D");
  for (const auto& graphic : pitch->VisualizationsRoot()->GetComponentsInTree<Graphic>()) {
    // A graphic is visible only if neither its own colour nor the groups above it are fully
    // transparent: 0.8 under 0.5 gives 0.4 and counts, 1 under 0 doesn't. The first trace of a
    // fade-in is therefore enough.
    if (graphic->GetColor().a * CanvasGroup::Over(graphic->Object()).alpha > 0) return true;
  }
  return false;
}

}  // namespace

/// How soon a team's statistics are seen after each choice, and how long the frames take while they build up.
int main() {
  Figures figures;
  const std::pair<Sport, const char*> matches[] = {{Sport::Football, "football"},
                                                   {Sport::USFootball, "american-football"}};
  double longest = 0, latest = 0;
  for (const auto& [sport, name] : matches) {
    Screen::Current().SetSize(1280, 720);
    OpenedMatch match(MatchView::Broadcast, sport, name);
    const Ref<SportStatistics> statistics = Scenes::Current().FindAll<SportStatistics>(true).front();
    // Runs at least 90 frames, and more until figures are seen, so that the frames after their
    // first appearance are measured as well. With false it only lets things settle and leaves both
    // results alone.
    const auto follow = [&](bool p_counts) {
      using RealClock = std::chrono::steady_clock;
      const auto start = RealClock::now();
      // Negative until figures are seen; then it keeps the first moment.
      double shownAfter = -1;
      DrawList list;
      for (int frame = 0; frame < 90 || shownAfter < 0; ++frame) {
        const double before = ThreadMilliseconds();
        match.Step();
        list.items.clear();
        for (Canvas* canvas : Canvas::All()) canvas->GetRenderer().Draw(list);  // makes letters too
        if (p_counts) longest = std::max(longest, ThreadMilliseconds() - before);
        // Real time, unlike the frame's measure above, because it also has to contain the pauses
        // between frames, as a viewer's wait does.
        const double seconds = std::chrono::duration<double>(RealClock::now() - start).count();
        if (shownAfter < 0 && IsShown()) shownAfter = seconds;
        // Ends a wait that would otherwise go on for ever.
        if (seconds > 10) throw Error(statistics->Choices->Statistic() + " shows nothing");
        std::this_thread::sleep_for(std::chrono::milliseconds(8));
      }
      if (p_counts) latest = std::max(latest, shownAfter);
    };
    statistics->Open();
    follow(false);  // the menu itself is no matter here
    // Each choice is followed to its end before the next, so that its frames aren't mixed with
    // those of another.
    for (const auto& entry : statistics->Templates) {
      for (const PlayerSelected team : {PlayerSelected::PlayerA, PlayerSelected::PlayerB}) {
        statistics->Choices->ChoosePlayer(team);
        statistics->Choices->ChooseStatistic(entry.VisuId);
        follow(true);
      }
    }
  }
  figures.AtMost("team statistics, from a choice to its figures", latest, "s", 0.3);
  figures.AtMost("the longest frame meanwhile", longest, "ms", 16);
  return figures.Result();
}
