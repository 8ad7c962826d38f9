#pragma once

#include "stats3d/CourtShotsVisu.h"

namespace orlax {

/// From where each player returned serves, and how deep he stood on average: yellow for first serves, pink for second.
class VisuServeReturnPosition final : public CourtShotsVisu {
 private:
  std::string VisuId() const override { return "returnHitVisu"; }
  std::vector<Zone> Zones(int) const override { return {}; }
  std::vector<std::string> ZoneLists() const override { return {}; }
  void InitChild() override;
  void DrawPlayer(int p_player, const DataDocument& p_document, const std::string& p_base) override;
  void HidePlayer(int p_player) override;
  void AddShot(int p_player, const match::ARVisuShot& p_shot) override;

  std::array<std::array<Ref<CourtChip>, 2>, 2> _averages;  // by player and serve
};

}  // namespace orlax
