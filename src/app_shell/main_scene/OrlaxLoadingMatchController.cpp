/*
 * Loads a match through a chain of coroutines and reports through the two callbacks that Load
 * stores, one for results and one for data received. LoadMatch first settles whether the match
 * exists and may be seen, then LoadData waits for its infos, lineups and the data of each
 * activated mode. The result callback can run several times: Blocked, TooEarly or UnBlocked come
 * from the accessibility receiver, which stays subscribed, while Success or Fail ends LoadMatch.
 */
#include "app_shell/main_scene/OrlaxLoadingMatchController.h"

#include <exception>
#include <memory>
#include <utility>
#include <vector>

#include "app_shell/LoggedStep.h"
#include "app_shell/MatchData.h"
#include "app_shell/config/InternalDataManager.h"
#include "app_shell/config/RemoteConfig.h"
#include "app_shell/modes/OrlaxModeManager.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/loop/Waits.h"
#include "foundation/Builder.h"
#include "match_data/receivers/DependantInfoManager.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/MatchAccessibilityReceiverController.h"
#include "match_data/receivers/MatchEventsManager.h"
#include "match_data/receivers/MatchInfosController.h"
#include "match_data/receivers/MatchStatusHandler.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TrackingStreams.h"

namespace orlax {

namespace {

// Its type is what counts: LoadMatch recognises it by dynamic_cast and sets MatchIdNotFound, while
// another exception leaves the fail reason at None.
class UnknownMatch : public Error {
 public:
  explicit UnknownMatch(const std::string& p_what)
      : Error(p_what + ". The match you are trying to connect (" + MatchData::Current().MatchId() +
              ") does not seem to exist") {}
};

}  // namespace

void OrlaxLoadingMatchController::Load(Callback<LoadingResult> p_callback, Callback<> p_callbackNewDataReceived) {
  _callback = std::move(p_callback);
  _callbackNewDataReceived = std::move(p_callbackNewDataReceived);
  // Both fields have to be renewed before LoadMatch uses them: a Completion left from an earlier,
  // available match would let it pass its wait at once.
  _failReason = FailReason::None;
  _available = {};
  _loading = LoadMatch();
}

Task<> OrlaxLoadingMatchController::LoadMatch() {
  _matchAccessId = SequenceLogger::StartSequence("Match loading : match accessibility ");
  try {
    if (MatchData::Current().MatchId().empty()) {
      constexpr const char* nothing = "match id sent by parent app is null";
      LogAccess(&SequenceLogger::FailSequence, nothing);
      throw UnknownMatch(nothing);
    }
    const Task<> accessibility = FollowAccessibility();
    co_await LoggedStep("Match loading : match infos static", ReceiveStaticMatchInfos());
    co_await accessibility;
    // Blocked or too early isn't a failure: the coroutine stays here until OnAccessibilityChanged
    // finds the match available. A match that opens later thus gives TooEarly, then UnBlocked, and
    // loads its data without another call of Load.
    co_await _available.Task();
    co_await LoadData();
  } catch (const std::exception& failure) {
    Log::Warning("The match could not be loaded: " + std::string(failure.what()));
    if (dynamic_cast<const UnknownMatch*>(&failure)) _failReason = FailReason::MatchIdNotFound;
    _callback(LoadingResult::Fail);
    co_return;
  }
  _callback(LoadingResult::Success);
}

// Swapping the id for an empty one makes later calls do nothing. If the match is too early at
// first, the sequence ends as failed, and its opening later adds no completion.
void OrlaxLoadingMatchController::LogAccess(void (*p_end)(const std::string&, const std::string&),
                                            const std::string& p_found) {
  if (const std::string id = std::exchange(_matchAccessId, {}); !id.empty()) p_end(id, p_found);
}

Task<> OrlaxLoadingMatchController::FollowAccessibility() {
  const RemoteConfig& config = RemoteConfig::Current();
  MatchAccessibilityReceiverController::AdditionalInfos infos;
  infos.AppType = config.ModeSettings.globalSynchroType == "Video" ? AppType::Video : AppType::Other;
  infos.StatusHandler = std::make_shared<DefaultMatchStatusHandler>();
  const Completion<> ready;
  MatchAccessibilityReceiverController::Build(MatchData::Current().MatchConfig, config.LifeSaverOptions.appAccess,
                                              infos, [ready] { ready.Complete(); });
  co_await ready.Task();
  _callbackNewDataReceived();
  const auto receiver = MatchAccessibilityReceiverController::GetAccessibility();
  receiver->AccessibilityChangedEvent.Add(*this, &OrlaxLoadingMatchController::OnAccessibilityChanged);
  // Handles the state that is already there; the event covers the changes after it.
  OnAccessibilityChanged(*receiver);
}

// Blocked or forbidden is tested first and so wins over too early. Missing tracking counts as too
// early even when the match isn't waiting for live.
void OrlaxLoadingMatchController::OnAccessibilityChanged(MatchAccessibilityReceiver& p_receiver) {
  if (p_receiver.IsMatchBlocked() || p_receiver.IsMatchForbidden()) {
    LogAccess(&SequenceLogger::FailSequence, "MATCH BLOCKED OR FORBIDDEN");
    _callback(LoadingResult::Blocked);
  } else if (p_receiver.IsMatchTooEarly() || p_receiver.IsWaitingForLive() || !p_receiver.IsTrackingAvailable()) {
    LogAccess(&SequenceLogger::FailSequence, "MATCH TOO EARLY");
    _callback(LoadingResult::TooEarly);
  } else {
    LogAccess(&SequenceLogger::CompleteSequence, p_receiver.ToLog());
    _callback(LoadingResult::UnBlocked);
    _available.Complete();
  }
}

// Waits for its steps together. With 3D activated and AR configured but not activated, there are
// three: match infos, lineups and the dependant infos of 3D. An unknown mode id is logged and left
// out, without failing the load.
Task<> OrlaxLoadingMatchController::LoadData() {
  InternalDataManager::Instance()->Init();
  std::vector<Task<>> steps;
  steps.push_back(LoggedStep("Match loading : match infos", ReceiveMatchInfos()));
  steps.push_back(ReceiveLineups());
  for (const auto& [id, mode] : RemoteConfig::Current().ModeSettings.modes) {
    if (!ConstantsMode::IsModeExists(id)) {
      Log::Error("Mode " + id + " does not exists");
    } else if (mode.isActivated) {
      steps.push_back(LoggedStep("Match loading : dependant infos " + id, ReceiveDependantInfos(id)));
    }
  }
  co_await WhenAll(std::move(steps));
}

// A negative answer or an empty id throws before new data is reported, which makes LoadMatch fail
// with MatchIdNotFound.
Task<> OrlaxLoadingMatchController::ReceiveStaticMatchInfos() {
  const Completion<bool> received;
  StaticMatchInfosController::StartReception([received](bool p_exists) { received.Complete(p_exists); });
  const bool exists = co_await received.Task();
  if (!exists || StaticMatchInfosController::MatchId().empty()) throw UnknownMatch("match id is empty");
  _callbackNewDataReceived();
}

Task<> OrlaxLoadingMatchController::ReceiveMatchInfos() {
  const Completion<bool> received;
  MatchInfosController::StartReception([received](bool p_exists) { received.Complete(p_exists); });
  const bool exists = co_await received.Task();
  if (!exists || TennisMatchInfosController::TennisMatchInfos()->id.empty()) throw UnknownMatch("match id is empty");
  _callbackNewDataReceived();
}

// Missing lineups don't stop the load: an empty list only fails this log sequence, and the method
// returns normally.
Task<> OrlaxLoadingMatchController::ReceiveLineups() {
  const std::string logId =
      SequenceLogger::StartSequence("Match loading : lineups", {}, SequenceLogger::LogType::Facultative);
  const Completion<> received;
  LineupsCoreController::Init([received] { received.Complete(); }, ReadPlayer);
  co_await received.Task();
  _callbackNewDataReceived();
  if (LineupsCoreController::Lineups().empty()) {
    SequenceLogger::FailSequence(logId, "lineups not received");
  } else {
    SequenceLogger::CompleteSequence(logId);
  }
}

// Takes the id by value because the coroutine keeps its own copy across suspensions, whereas a
// reference could outlive its string. The id must be a key of the configured modes, or at()
// throws.
Task<> OrlaxLoadingMatchController::ReceiveDependantInfos(std::string p_modeId) {
  const RemoteConfig& config = RemoteConfig::Current();
  const ModeDetails& mode = config.ModeSettings.modes.at(p_modeId);
  const Completion<> ready;
  auto options = std::make_shared<DependantInfoManagerOptions>();
  options->InstanceId = p_modeId;
  options->CallbackReadyEvent = [ready](const std::string&) { ready.Complete(); };
  options->ConfigMatchDependantInfos = config.MatchDependantInfos;
  options->ConfigStadiumDependantInfos = config.StadiumDependantInfos;
  options->AdditionalInfos.NeedsKickoffs = true;
  options->AdditionalInfos.NeedsVideo = mode.HasVideo();
  options->AdditionalInfos.NeedsTrackingChunk = mode.IsTrackingTypeChunk();
  options->AdditionalInfos.NeedsTrackingSocket = mode.IsTrackingTypeSocket();
  options->AdditionalInfos.SocketName = mode.socketManifestName;
  options->AdditionalInfos.ChunkManifestName = mode.chunkManifestName;
  Builder<DependantInfoManager>::Build(p_modeId, options)->StartReception();
  co_await ready.Task();
  _callbackNewDataReceived();
}

// Cancels the coroutine first, so that it doesn't go on while its receivers are taken down. The
// loop covers all configured modes, not just the activated ones.
void OrlaxLoadingMatchController::ResetBeforeRetry() {
  _loading.Cancel();
  MatchAccessibilityReceiverController::Destroy();
  MatchInfosController::StopReception();
  MatchEventsManager::StopMatchEventReception();
  LineupsCoreController::Destroy();
  PlayerIdsManager::Destroy();
  for (const auto& [id, mode] : RemoteConfig::Current().ModeSettings.modes) Builder<DependantInfoManager>::Destroy(id);
  TrackingStreams::Destroy();
}

}  // namespace orlax
