#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "app_shell/modes/OrlaxMode.h"
#include "court/BallIsOnAttack.h"
#include "court/PitchData.h"
#include "match_data/receivers/TeamMatchReceiver.h"
#include "multisport/PersistentVisualization.h"
#include "tracked_players/TrackingPlayersOptions.h"

namespace orlax {

class Mode3DPostLoadingMatchController;
class TrackingPlayersController;
struct VisualizationsTemplatesAsset;

/// A match between two teams on its pitch, in 3D, with all that can be drawn over it. Everything that it builds has the
/// id "3D".
class SportMode final : public OrlaxMode {
 public:
  // Set by the scene
  orlax::Sport Sport = Sport::Football;
  Vector2 FieldSize;  // by the rules, for recordings that don't say it
  std::function<SkeletonOptions()> Athletes;
  const VisualizationsTemplatesAsset* Visualizations = nullptr;

  /// Once everything stands on the pitch, before anything is shown.
  Event<> Ready;

  /// The statistics take the place of the match on the pitch, or give it back.
  void ShowStatistics(bool p_areShown);

  void Init() override;
  void Show(std::int64_t p_newTimestamp) override;
  void Hide() override;
  std::int64_t GetCurrentTimestamp() override;

 private:
  void BuildPitch();
  void BuildPlayers();
  void BuildPersistentVisualizations();
  void ShowMatch(bool p_isShown, bool p_withAnim);
  void OnFrame(const TrackingFrame& p_frame);
  std::string WhoIsAtTheBall(std::int64_t p_time);

  Ref<TrackingPlayersController> _players;
  std::vector<Ref<VisualizationControllerPersistent>> _persistent;
  bool _areStatisticsShown = false;
  TeamPossession _possession{};
  std::string _holder;            // a tracking id; empty for nobody
  bool _isHolderTold = false;     // by the frames
  std::int64_t _atTheBallAt = 0;  // the time of the last frame with somebody next to it
};

/// Opens the streams of the match, and follows the infos of both teams.
class SportPostLoadingMatchController final : public PostLoadingMatchController {
 public:
  Ref<Mode3DPostLoadingMatchController> Streams;  // set by the scene

  void OnLoadingDone(Callback<LoadingResult> p_callback, Callback<> p_callbackNewDataReceived) override;
  void ResetBeforeRetry() override;

 private:
  TeamMatchReceiver _infos;
};

}  // namespace orlax
