#pragma once

#include "stats3d/CourtShotsVisu.h"

namespace orlax {

/// Where each player's ground strokes came down, counted by how deep or by how far to the side they went.
class VisuShotPlacement final : public CourtShotsVisu {
 public:
  bool IsVisuDepth = true;  // set by the scene

 private:
  std::string VisuId() const override { return IsVisuDepth ? "shotPlacementDepthVisu" : "shotPlacementWidthVisu"; }
  std::vector<Zone> Zones(int p_player) const override;
  std::vector<std::string> ZoneLists() const override {
    return {IsVisuDepth ? "groundStroke.zone.depth" : "groundStroke.zone.width"};
  }
  void AddShot(int p_player, const match::ARVisuShot& p_shot) override;
};

}  // namespace orlax
