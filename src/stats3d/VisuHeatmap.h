#pragma once

#include <algorithm>
#include <array>

#include "match_data/Listening.h"
#include "match_data/models/ShotModels.h"
#include "stats3d/HeatmapController.h"
#include "stats3d/KrondoVisu.h"

namespace orlax {

/// Where each player spent the match, or one of its sets: hills on his half of the court.
class VisuHeatmap final : public KrondoVisu {
 public:
  // Set by the scene
  std::array<std::shared_ptr<Material>, 2> ReliefMaterials;  // player A's, player B's

 private:
  void InitChild() override;
  void Draw(FilterSetId p_filter, PlayerSelected p_player) override;
  void Clear() override;
  void OnHeatmapRootReceived(const Received<match::HeatmapRootModel>& p_root);
  /// As soon as the players are known, while the statistic is shown.
  void ListenToPlayers();
  void ShowRelief(std::size_t p_player);
  /// No player has that much ground on one side of the net.
  bool IsWholeCourt() const { return static_cast<float>(std::max(_form.width, _form.height)) >= PitchSize().x; }
  /// The net, or one end of the whole court, is at the top. Either way the longer side lies along the court.
  bool IsUpright() const { return _form.height > _form.width; }

  std::array<Ref<HeatmapController>, 2> _reliefs;
  match::HeatmapRootModel _form;  // of the grids; 0 columns until it is known
  Listening _heatmapRoot;
  std::array<Listening, 2> _listening;
  bool _isListening = false;
  std::array<DataDocument, 2> _lastDocuments;
};

}  // namespace orlax
