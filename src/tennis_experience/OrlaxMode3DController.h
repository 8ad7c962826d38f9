#pragma once

#include <functional>

#include "app_shell/modes/OrlaxMode.h"
#include "engine/core/Event.h"
#include "tracked_players/TrackingPlayersOptions.h"

namespace orlax {

/// The tennis match on its court, in 3D: live, as statistics, or one of its points again. Everything that it builds has
/// the id "3D", but for the players of replayed points, who have "Rally".
class OrlaxMode3DController final : public OrlaxMode {
 public:
  /// The live one, or none. A second one ends itself.
  static Ref<OrlaxMode3DController> Instance();

  /// What the athletes look like, women or men where their lineups don't tell. Set by the scene.
  std::function<SkeletonOptions(bool p_areWomen)> Athletes;

  /// For every person of both streams.
  Event<TrackingPlayer&> OnPlayerCreated;

  void Init() override;
  void Show(std::int64_t p_newTimestamp) override;
  void Hide() override;
  std::int64_t GetCurrentTimestamp() override;

  void OnWake() override;
  void OnDestroy() override;

 private:
  void BuildPlayers(const std::string& p_trackingId, const Ref<SceneObject>& p_root);
};

/// Opens the streams of the match and puts all its sources on one clock.
class Mode3DPostLoadingMatchController final : public PostLoadingMatchController {
 public:
  /// A match that is over is played again with the score that it had then. Otherwise the court alone goes back, and all
  /// else is as at the end. Set by the scene.
  bool PlaysFinishedMatch = false;

  void OnLoadingDone(Callback<LoadingResult> p_callback, Callback<> p_callbackNewDataReceived) override;
  /// Ends all that the mode has built.
  void ResetBeforeRetry() override;

 private:
  void OnTrackingApiBuilt(bool p_succeeded);
  void OnSynchroDone();

  Callback<LoadingResult> _callback;
  Callback<> _callbackNewDataReceived;
  std::string _trackingLogId;
  std::string _synchroLogId;
};

}  // namespace orlax
