#include "Figures.h"
#include "OpenedMatch.h"
#include "court/PitchData.h"
#include "engine/render/Drawing.h"
#include "engine/render/Screen.h"
#include "multisport/PersistentVisualization.h"
#include "multisport/football/PlayerPersistentFootball.h"
#include "tracked_players/TrackingPlayersController.h"

using namespace orlax;

/// What the live overlay adds to a football match when all players are marked: frames with it and without it in turns.
int main() {
  Figures figures;
  OpenedMatch match(MatchView::Broadcast, Sport::Football, "football");
  const auto play = [&](int p_frames) {
    for (int i = 0; i < p_frames; ++i) {
      match.Step();
      std::this_thread::sleep_for(std::chrono::milliseconds(4));  // for the stream
    }
  };
  const auto players = Builder<TrackingPlayersController>::GetInstance("3D");
  while (players->GetPlayersOnPitchCount() < 22) play(1);
  const auto overlay = Builder<VisualizationsController>::GetInstance("3D")->PersistentController();
  overlay->Object().GetComponent<PlayerPersistentFootball>()->SetPressuringPlayers(
      {players->PlayersOnPitch.begin(), players->PlayersOnPitch.end()});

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
  std::ranges::sort(with);
  std::ranges::sort(without);
  const double bare = without[without.size() / 2];
  std::printf("  a frame without it takes %.2f ms\n", bare);
  figures.AtMost("football, live overlay with 22 markers, a frame", with[with.size() / 2] - bare, "ms", 0.5);

  const auto draws = [&] {
    play(1);
    drawing.DrawAllAnew();
    match.Step(0);
    return drawing.LastFrame().draws;
  };
  const int drawsWithout = draws();
  overlay->Show();
  figures.AtMost("the same, draw calls", draws() - drawsWithout, "", 20);
  if (players->GetPlayersOnPitchCount() != 22) {
    std::fputs("Players have left the pitch, so that the figures mean nothing.\n", stderr);
    return 1;
  }
  return figures.Result();
}
