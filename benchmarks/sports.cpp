#include "Figures.h"
#include "OpenedMatch.h"
#include "court/PitchData.h"
#include "engine/render/Drawing.h"
#include "engine/render/Screen.h"
#include "multisport/PersistentVisualization.h"
#include "tracked_players/TrackingPlayersController.h"

using namespace orlax;

namespace {

/// What a sport's live overlay adds when all players are marked: frames with it and without it in turns.
void MeasureOverlay(Figures& p_figures, Sport p_sport, const std::string& p_match, std::size_t p_players) {
  OpenedMatch match(MatchView::Broadcast, p_sport, p_match);
  const auto play = [&](int p_frames) {
    for (int i = 0; i < p_frames; ++i) {
      match.Step();
      std::this_thread::sleep_for(std::chrono::milliseconds(4));  // for the stream
    }
  };
  const auto players = Builder<TrackingPlayersController>::GetInstance("3D");
  const auto playersOnPitch = [&] { return static_cast<std::size_t>(players->GetPlayersOnPitchCount()); };
  while (playersOnPitch() < p_players) play(1);
  const auto overlay = Builder<VisualizationsController>::GetInstance("3D")->PersistentController();
  MarkedPlayers marked{PlayerViewState::Selected};
  marked.Init("3D", overlay->Object().GetComponent<PlayerPersistentViewPoolController>());
  marked.Mark({players->PlayersOnPitch.begin(), players->PlayersOnPitch.end()});

  Screen::Current().SetSize(160, 90);  // what is drawn counts, hardly the pixels
  Drawing& drawing = Drawing::Current();
  drawing.Start();
  std::vector<double> with, without;
  for (int turn = 0; turn < 24; ++turn) {
    const bool isShown = turn % 2 == 0;
    isShown ? overlay->Show() : overlay->Hide();
    play(1);
    for (int frame = 0; frame < 4; ++frame) {
      const double start = ThreadMilliseconds();
      match.Step();
      (isShown ? with : without).push_back(ThreadMilliseconds() - start);
    }
  }
  // The quickest ones: a busy machine only ever adds to them, and more than the overlay does.
  const double bare = *std::ranges::min_element(without), covered = *std::ranges::min_element(with);
  std::printf("  a frame without it takes %.2f ms\n", bare);
  const std::string name = p_match + ", live overlay with " + std::to_string(p_players) + " markers, ";
  p_figures.AtMost((name + "a frame").c_str(), covered - bare, "ms", 0.5);

  const auto draws = [&] {
    play(1);
    drawing.DrawAllAnew();
    match.Step(0);
    return drawing.LastFrame().draws;
  };
  const int drawsWithout = draws();
  overlay->Show();
  p_figures.AtMost((name + "draw calls").c_str(), draws() - drawsWithout, "", 20);
  if (playersOnPitch() != p_players) throw InvalidOperation("players have left the pitch meanwhile");
}

}  // namespace

int main() {
  Figures figures;
  MeasureOverlay(figures, Sport::Football, "football", 22);
  MeasureOverlay(figures, Sport::Hockey, "ice-hockey", 12);
  MeasureOverlay(figures, Sport::Basketball, "basketball", 10);
  return figures.Result();
}
