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
    const Vector3 fromNet{player == 0 ? -1.0f : 1.0f, 0, 0};
    _fastest[static_cast<std::size_t>(player)].Panel = AddChip(player, FastestServeTemplate, {}, {.flies = fromNet});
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
  fastest.Speed = std::lround(p_document.GetValueOrSetDefault<double>(p_base + Serve() + "fastest.speed"));
}

void ServicePlacementsVisu::AddShot(int p_player, const match::ARVisuShot& p_shot) {
  const auto& place = p_shot.coordinates.bounce ? p_shot.coordinates.bounce : p_shot.coordinates.hit;
  if (!place) return;
  const Color& color = p_shot.result.id == match::ShotResult::Ace ? Pink : Yellow;
  const Vector3 ball = OnCourt(*place);
  Marks().AddBall(ball, color);

  const FastestSpeed& fastest = _fastest[static_cast<std::size_t>(p_player)];
  if (fastest.Id.empty() || p_shot.id != fastest.Id || fastest.Speed <= 0) return;
  // Behind the service line, where it hides no other serve. A line below the balls leads there.
  constexpr float gap = 0.6f, width = 0.08f;
  const Vector3 flag{std::copysign(std::max(TennisCourt::ServiceLine, std::abs(ball.x)) + gap, ball.x), 0, ball.z};
  Marks().AddGround({(ball.x + flag.x) / 2, 0, ball.z}, {std::abs(flag.x - ball.x), width}, color);
  fastest.Panel->Value->SetText(std::to_string(fastest.Speed));
  fastest.Panel->Description->SetColor(color);
  fastest.Panel->Ground->SetBorder(1.5f, color);
  MoveChip(*fastest.Panel, flag);
  fastest.Panel->Object().SetActive(true);
}

}  // namespace orlax
