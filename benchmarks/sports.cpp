/*
 * Finds what the live overlay adds to a frame in three team sports by running the same match with
 * it shown and hidden in turns. The difference of the two medians is the overlay's own share. Each
 * sport gets an opened match of its own, in which all expected players must first be on the pitch
 * and then be marked.
 */
#include "Figures.h"
#include "OpenedMatch.h"
#include "court/PitchData.h"
#include "engine/render/Renderer.h"
#include "multisport/PersistentVisualization.h"
#include "tracked_players/TrackingPlayersController.h"

using namespace orlax;

namespace {

/// What a sport's live overlay adds to a match when all players are marked, up to what it hands over for drawing:
/// frames with it and without it in turns.
void MeasureOverlay(Figures& p_figures, Sport p_sport, const std::string& p_match, std::size_t p_players,
                    PlayerViewState p_state) {
  OpenedMatch match(MatchView::Broadcast, p_sport, p_match);
  const auto players = Builder<TrackingPlayersController>::GetInstance("3D");
  // An unmeasured frame, with a pause that gives the stream time to deliver.
  const auto play = [&] {
    match.Step();
    std::this_thread::sleep_for(std::chrono::milliseconds(4));  // for the stream
  };
  while (static_cast<std::size_t>(players->GetPlayersOnPitchCount()) < p_players) play();
  const auto overlay = Builder<VisualizationsController>::GetInstance("3D")->PersistentController();
  MarkedPlayers marked{p_state};
  marked.Init("3D", overlay->Object().GetComponent<PlayerPersistentViewPoolController>());
  marked.Mark({players->PlayersOnPitch.begin(), players->PlayersOnPitch.end()});

  std::vector<double> with, without;
  DrawList drawn;
  std::size_t draws = 0;
  // Short turns spread slow changes of the machine or the match over both sides. 100 turns of 8
  // frames, less the first of each, give 350 values a side.
  for (int turn = 0; turn < 100; ++turn) {
    const bool isShown = turn % 2 == 0;
    isShown ? overlay->Show() : overlay->Hide();
    for (int frame = 0; frame < 8; ++frame) {
      play();
      // Looked up again for each frame, as the overlay's renderers may change, but before the
      // clock starts, so that the search isn't counted.
      const auto renderers = overlay->Object().GetComponentsInTree<Renderer>();
      const double start = ThreadMilliseconds();
      match.Step();
      drawn.items.clear();
      for (const auto& renderer : renderers) renderer->Draw(drawn);
      draws = std::max(draws, drawn.items.size());
      // The first frame after a switch also pays for showing or hiding, so it is left out.
      if (frame > 0) (isShown ? with : without).push_back(ThreadMilliseconds() - start);
    }
  }
  // The last turn, 99, is odd and hid the overlay, so it is shown again before its markers are
  // counted.
  overlay->Show();
  const std::size_t markers = overlay->Object().GetComponentsInTree<PlayerPersistentView>().size();
  if (markers < p_players) {
    throw InvalidOperation("Only " + std::to_string(markers) + " of " + std::to_string(p_players) +
                           " players are marked in " + p_match + ", so that the figures mean nothing.");
  }
  std::ranges::sort(with);
  std::ranges::sort(without);
  // Medians keep single slow frames out: with 1.4 ms and 1.1 ms the overlay costs 0.3 ms, within
  // the 0.5 ms allowed.
  const double work = with[with.size() / 2] - without[without.size() / 2];
  const std::string name = p_match + ", live overlay with " + std::to_string(p_players) + " markers, ";
  p_figures.AtMost((name + "a frame").c_str(), work, "ms", 0.5);
  p_figures.AtMost((name + "most draw calls").c_str(), static_cast<double>(draws), "", 20);
}

}  // namespace

int main() {
  Figures figures;
  // The counts are two full sides: 11 each in football, 6 in ice hockey and 5 in basketball.
  MeasureOverlay(figures, Sport::Football, "football", 22, PlayerViewState::Tip);
  MeasureOverlay(figures, Sport::Hockey, "ice-hockey", 12, PlayerViewState::Tip);
  MeasureOverlay(figures, Sport::Basketball, "basketball", 10, PlayerViewState::Tip);
  return figures.Result();
}
