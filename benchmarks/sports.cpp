#include "Figures.h"
#include "OpenedMatch.h"
#include "court/PitchData.h"
#include "engine/render/Renderer.h"
#include "multisport/PersistentVisualization.h"
#include "multisport/football/PlayerPersistentFootball.h"
#include "tracked_players/TrackingPlayersController.h"

using namespace orlax;

/// What the live overlay adds to a football match when all players are marked, up to what it hands over for drawing:
/// frames with it and without it in turns.
int main() {
  Figures figures;
  OpenedMatch match(MatchView::Broadcast, Sport::Football, "football");
  const auto players = Builder<TrackingPlayersController>::GetInstance("3D");
  const auto play = [&] {
    match.Step();
    std::this_thread::sleep_for(std::chrono::milliseconds(4));  // for the stream
  };
  while (players->GetPlayersOnPitchCount() < 22) play();
  const auto overlay = Builder<VisualizationsController>::GetInstance("3D")->PersistentController();
  overlay->Object().GetComponent<PlayerPersistentFootball>()->SetPressuringPlayers(
      {players->PlayersOnPitch.begin(), players->PlayersOnPitch.end()});

  std::vector<double> with, without;
  DrawList drawn;
  std::size_t draws = 0;
  for (int turn = 0; turn < 100; ++turn) {
    const bool isShown = turn % 2 == 0;
    isShown ? overlay->Show() : overlay->Hide();
    for (int frame = 0; frame < 8; ++frame) {
      play();
      const auto renderers = overlay->Object().GetComponentsInTree<Renderer>();
      const double start = ThreadMilliseconds();
      match.Step();
      drawn.items.clear();
      for (const auto& renderer : renderers) renderer->Draw(drawn);
      draws = std::max(draws, drawn.items.size());
      if (frame > 0) (isShown ? with : without).push_back(ThreadMilliseconds() - start);
    }
  }
  overlay->Show();
  const std::size_t markers = overlay->Object().GetComponentsInTree<PlayerPersistentView>().size();
  if (markers < 22) {
    std::fprintf(stderr, "Only %zu players are marked, so that the figures mean nothing.\n", markers);
    return 1;
  }
  std::ranges::sort(with);
  std::ranges::sort(without);
  const double work = with[with.size() / 2] - without[without.size() / 2];
  figures.AtMost("football, live overlay with 22 markers, a frame", work, "ms", 0.5);
  figures.AtMost("the same, most draw calls", static_cast<double>(draws), "", 20);
  return figures.Result();
}
