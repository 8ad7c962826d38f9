/*
 * Shows where serves came down, in six lanes for each player, with a panel at his fastest one. For
 * each new drawing HidePlayer forgets the fastest serve, DrawPlayer reads its id and speed, and
 * AddShot puts up the panel when the shot with that id comes by.
 */
#include "stats3d/ServicePlacementsVisu.h"

#include <algorithm>
#include <cmath>

#include "foundation/TennisCourt.h"

namespace orlax {

std::vector<CourtShotsVisu::Zone> ServicePlacementsVisu::Zones(int p_player) const {
  const float side = p_player == 0 ? -1 : 1;
  constexpr float width = TennisCourt::Sideline / 3;
  std::vector<Zone> zones;
  for (int i = 0; i < 6; ++i) {
    // Middles of the lanes lie at 5/6, 1/2 and 1/6 of the sideline's distance, then the same
    // beyond the middle. The sign of side turns the order round for the other half, so lane 1 is
    // on the same hand for both players.
    const float across = -side * (TennisCourt::Sideline - width * (static_cast<float>(i) + 0.5f));
    zones.push_back({i + 1,
                     {side * TennisCourt::ServiceLine / 2, 0, across},
                     {TennisCourt::ServiceLine, width},
                     ZoneColors[static_cast<std::size_t>(i < 3 ? i : 5 - i)],
                     {side * 1.5f, 0, across},  // beside the net, where no serve comes down
                     {side * 3, 0, 0}});
  }
  return zones;
}

void ServicePlacementsVisu::InitChild() {
  CourtShotsVisu::InitChild();
  for (const int player : {0, 1}) {
    // Not among the chips of the zones, so ShowZones doesn't switch it on.
    _fastest[static_cast<std::size_t>(player)].Panel = AddChip(player, FastestServeTemplate, {}, {.isFirst = true});
  }
}

void ServicePlacementsVisu::HidePlayer(int p_player) {
  FastestSpeed& fastest = _fastest[static_cast<std::size_t>(p_player)];
  fastest.Id.clear();
  fastest.Panel->Object().SetActive(false);
}

void ServicePlacementsVisu::DrawPlayer(int p_player, const DataDocument& p_document, const std::string& p_base) {
  FastestSpeed& fastest = _fastest[static_cast<std::size_t>(p_player)];
  fastest.Id = p_document.GetValueOrSetDefault<std::string>(p_base + Serve() + "fastest.id");
  // To a whole number: 201.5 is shown as 202.
  fastest.Speed = std::lround(p_document.GetValueOrSetDefault<double>(p_base + Serve() + "fastest.speed"));
}

void ServicePlacementsVisu::AddShot(int p_player, const match::ARVisuShot& p_shot) {
  // Where the ball bounced, or else where it was hit; with neither, the shot is left out.
  const auto& place = p_shot.coordinates.bounce ? p_shot.coordinates.bounce : p_shot.coordinates.hit;
  if (!place) return;
  const bool isAce = p_shot.result.id == match::ShotResult::Ace;
  const Vector3 ball = OnCourt(*place);
  Marks().AddBall(ball, isAce ? Pink : Yellow);

  const FastestSpeed& fastest = _fastest[static_cast<std::size_t>(p_player)];
  // An empty id must not match a shot that has none, and a speed of 0 isn't worth a panel.
  if (fastest.Id.empty() || p_shot.id != fastest.Id || fastest.Speed <= 0) return;
  const Color pink = Color::Hex(0xb923d1), yellow = Color::Hex(0xf1ec47);
  fastest.Panel->Value->SetText(std::to_string(fastest.Speed));
  for (const Ref<Picture>& dot : fastest.Panel->DottedLine) dot->SetColor(isAce ? pink : yellow);
  // At a fixed 0.1 m, whereas the ball keeps its own height.
  MoveChip(*fastest.Panel, {ball.x, 0.1f, ball.z});
  fastest.Panel->Object().SetActive(true);
}

}  // namespace orlax
