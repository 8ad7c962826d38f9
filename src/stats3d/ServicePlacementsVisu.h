#pragma once

#include "stats3d/CourtShotsVisu.h"

namespace orlax {

/// Where each player's first or second serves came down, how many in which part of the service boxes, and the fastest.
class ServicePlacementsVisu final : public CourtShotsVisu {
 public:
  // Set by the scene
  bool IsItFirstServeVisu = true;
  Template<CourtChip> FastestServeTemplate;

 private:
  struct FastestSpeed {
    std::string Id;
    long Speed = 0;
    Ref<CourtChip> Panel;
  };

  std::string VisuId() const override { return IsItFirstServeVisu ? "firstServeVisu" : "secondServeVisu"; }
  std::string Serve() const { return IsItFirstServeVisu ? "serve.first." : "serve.second."; }
  std::vector<Zone> Zones(int p_player) const override;
  std::vector<std::string> ZoneLists() const override { return {Serve() + "zone.advantage", Serve() + "zone.deuce"}; }
  void InitChild() override;
  void DrawPlayer(int p_player, const DataDocument& p_document, const std::string& p_base) override;
  void HidePlayer(int p_player) override;
  void AddShot(int p_player, const match::ARVisuShot& p_shot) override;

  std::array<FastestSpeed, 2> _fastest;
};

}  // namespace orlax
