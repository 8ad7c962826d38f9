#pragma once

#include <string>

#include "app_shell/main_scene/MatchLoadingSteps.h"
#include "engine/loop/Task.h"
#include "match_data/receivers/LineupsController.h"

namespace orlax {

class MatchAccessibilityReceiver;

/// Gets what is known of the current match: whether it may be seen, its infos, its players, and what each mode needs.
/// Goes on watching whether it may be seen.
class OrlaxLoadingMatchController final : public LoadingMatchController {
 public:
  /// How the players of the sport are read. Set by the scene.
  LineupsCoreController::ReadPlayer ReadPlayer = &LineupsCoreController::ReadPlayerAs<match::TennisLineup>;

  void Load(Callback<LoadingResult> p_callback, Callback<> p_callbackNewDataReceived) override;
  FailReason CurrentFailReason() const override { return _failReason; }
  void ResetBeforeRetry() override;

 private:
  Task<> LoadMatch();
  Task<> FollowAccessibility();
  /// Ends the sequence of the log that says whether the match may be seen; the first time only.
  void LogAccess(void (*p_end)(const std::string&, const std::string&), const std::string& p_found);
  void OnAccessibilityChanged(MatchAccessibilityReceiver& p_receiver);
  Task<> LoadData();
  Task<> ReceiveStaticMatchInfos();
  Task<> ReceiveMatchInfos();
  Task<> ReceiveLineups();
  Task<> ReceiveDependantInfos(std::string p_modeId);

  Callback<LoadingResult> _callback;
  Callback<> _callbackNewDataReceived;
  FailReason _failReason = FailReason::None;
  std::string _matchAccessId;
  Task<> _loading;
  Completion<> _available;  // the match may be seen for the first time
};

}  // namespace orlax
