#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/loop/Task.h"
#include "match_data/Listening.h"
#include "multisport/Visualization.h"
#include "multisport/statistics/HeatMapModels.h"

namespace orlax {

struct ClickData;
struct FormationChange;
class HeatMapTiles;
class PlayerChipController;

/// What a person switches on the page of the formation.
struct Stats3DSelectionTypeHeatMapData {
  bool isSub = false;  // the substitutes, or else: with the ball
  bool isOn = false;
};

/// A football team's formation: a chip for each player where he stands on average, with or without the ball. One of
/// them may be open; then the pitch shows where that player was.
///
/// Takes `Stats3DSelectionTypeHeatMapData`, and sends back whether the team has a formation with its substitutes
/// (bool).
class VisualizationControllerTeamHeatMap final : public VisualizationControllerTeam {
 public:
  // Set by the template
  /// On a canvas over the picture; twice as many as there are players.
  std::vector<Ref<PlayerChipController>> _PlayerChips;
  Ref<Label> _FormationText;  // in the grass
  Ref<HeatMapTiles> _Tiles;   // over a pitch of 1 by 1

  void Init(const std::string& p_instanceId, const InitInfos& p_infos) override;
  void SetPitchInfos(const PitchInfos& p_infos) override;
  void Show() override;
  void Hide() override;
  void ChangeTeamSelected(const match::Team& p_team) override;
  void OnDataReceived(const std::any& p_data) override;

  void OnEnable() override;
  void OnDisable() override;

 private:
  // A match that has just begun has none of them yet.
  void OnFormationsReceived(const Received<DataCollection>& p_formations);
  void OnRootReceived(const Received<match::HeatMapRoot>& p_root);
  void OnHeatmapsReceived(const Received<DataCollection>& p_heatmaps);
  bool HasSubstitutes() const;
  /// None when the team has no such one.
  const match::HeatMapFormationPossession* Formation() const;
  bool IsInFormation(const PlayerChipController& p_chip) const;
  /// Brings the chips from whatever they show to the present choice. Gives back when the last one has begun to come.
  float ShowFormation(const FormationChange& p_change);
  /// The same choice, with what is known by now. Whoever is open stays so.
  void ShowAgain(bool p_opensOne);
  void OnLineupsChanged();
  Ref<PlayerChipController> ChipOf(const std::string& p_playerId) const;
  /// Of those that belong to nobody, the one that can be seen least.
  Ref<PlayerChipController> FreeChip() const;
  /// Shows what chips are for, unless somebody touches one before.
  Task<> OpenLastChip(float p_shown);

  void OnClick(const ClickData& p_click);  // beside all chips
  void OnChipClicked(PlayerChipController& p_chip);
  void Open(PlayerChipController& p_chip);
  void CloseActiveChip();
  void RefreshChipsOpacity();
  void ShowOpenedHeatmap();
  void FadeFormationText(float p_opacity);
  void PlaceChips();

  std::string _currentTeamId;
  bool _isHomeTeam = false;
  bool _inPossession = false, _withSubs = false;
  std::optional<std::map<std::string, match::HeatMapFormationData>> _formationByTeam;  // none before the first answer
  std::optional<std::map<std::string, match::HeatMapPlayerData>> _heatmapByPlayer;
  match::HeatMapRoot _grid;
  Ref<PlayerChipController> _openedChip;
  Listening _formations, _root, _heatmaps;
  Task<> _opening;
  Tween _formationFade;
};

}  // namespace orlax
