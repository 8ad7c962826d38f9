#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/loop/Task.h"
#include "engine/scene/Template.h"
#include "foundation/QuillmarSingleton.h"
#include "match_data/models/MatchInfosModels.h"
#include "tennis_experience/Modes.h"
#include "tennis_experience/breaks/BreakBroadcasterInfos.h"

namespace orlax {

class BroadcastTimeoutController;
class PrePostMatchBreakController;
class TimeoutsController;

/// Fills the court while nobody plays: with the players' cards before and after the match, in between with a band that
/// names the break and, a little later, the broadcaster.
class BreaksController final : public QuillmarSingleton<BreaksController> {
 public:
  // Set by the scene
  Template<PrePostMatchBreakController> _PrePostMatchControllerTemplate;
  Template<TimeoutsController> _TimeoutControllerTemplate;
  Ref<BroadcastTimeoutController> _BroadcastTimeoutController;

  /// For those who draw attention to something during breaks. Also raised when the live match comes back to the screen.
  Event<BreakStatus> BreakStatusChangedEvent;
  BreakStatus CurrentBreakStatus() const { return _currentBreakStatus; }
  /// Whether the match's players leave the court to the break.
  static bool IsCourtTaken();

  /// After court, players and screen. The first status comes with the next change of the match infos.
  void Init();
  /// By the operator. Without breaks the players stay on the court.
  void SetFeatureDeactivated(bool p_isDeactivated);

  void OnDestroy() override;

 private:
  static std::optional<BreakStatus> StatusOf(const match::TennisMatchInfosModel& p_infos);
  void OnMatchInfosChanged(const match::TennisMatchInfosModel& p_infos);
  void Apply(const match::TennisMatchInfosModel& p_infos);
  /// The court belongs to the breaks only while it shows the live match.
  void FollowScreen();
  void ShowPlayers();
  Task<> ReadBroadcasters();
  Routine DisplayBroadcasterSoon();
  void StopBroadcaster();

  BreakStatus _currentBreakStatus = BreakStatus::None;
  std::string _winner;
  bool _featureDeactivated = false;
  Ref<SceneObject> _root;
  Ref<PrePostMatchBreakController> _cards;
  Ref<TimeoutsController> _band;
  std::vector<BreakBroadcasterInfos> _broadcasterInfos;
  Task<> _broadcasterWait;
};

}  // namespace orlax
