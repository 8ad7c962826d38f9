#include "Figures.h"
#include "OpenedMatch.h"
#include "court/PitchData.h"
#include "engine/render/Drawing.h"
#include "tracked_players/TrackingPlayersController.h"

using namespace orlax;

namespace {

/// How many triangles a picture of the television view has, its shadows included, in the mean of a second. That is
/// what counts where no graphics chip helps, and it doesn't depend on the machine.
void Count(Figures& p_figures, std::optional<Sport> p_sport, const std::string& p_match, int p_players, double p_bar) {
  OpenedMatch match(MatchView::Broadcast, p_sport, p_match);
  Drawing& drawing = Drawing::Current();
  drawing.Start();
  const auto players = Builder<TrackingPlayersController>::GetInstance("3D");
  const auto play = [&](double p_seconds) {
    match.Step(p_seconds);
    std::this_thread::sleep_for(std::chrono::milliseconds(4));  // for the stream
  };
  while (players->GetPlayersOnPitchCount() < p_players) play(0.05);
  for (int frame = 0; frame < 60; ++frame) play(0.1);  // the camera begins close to the players
  constexpr int frames = 60;
  double triangles = 0;
  for (int frame = 0; frame < frames; ++frame) {
    play(1.0 / 60);
    triangles += drawing.LastFrame().triangles;
  }
  const std::string name = (p_match.empty() ? "tennis" : p_match) + ", triangles in a picture";
  p_figures.AtMost(name.c_str(), triangles / frames, "", p_bar);
}

}  // namespace

int main() {
  Figures figures;
  Count(figures, {}, "", 2, 60'000);
  Count(figures, Sport::Football, "football", 22, 100'000);
  Count(figures, Sport::USFootball, "american-football", 22, 110'000);
  Count(figures, Sport::Basketball, "basketball", 10, 135'000);
  Count(figures, Sport::Hockey, "ice-hockey", 12, 80'000);
  return figures.Result();
}
