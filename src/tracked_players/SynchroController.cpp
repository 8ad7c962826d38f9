/*
 * Puts the sources of a mode on one clock in match time. Init asks for the match's kickoff; once
 * that is there, each source prepares itself and reports a condition, and the last report builds
 * the clock and calls the owner's callback. Later changes of a kickoff move the clock so that the
 * same tracking moment stays on show. Reads and changes of the time go through the main timestamp
 * controller.
 */
#include "tracked_players/SynchroController.h"

#include "engine/core/Log.h"
#include "foundation/ConditionsUtils.h"
#include "foundation/SequenceLogger.h"
#include "tracked_players/DatabaseSynchroManager.h"
#include "tracked_players/TrackingSynchroManager.h"

namespace orlax {

bool SynchroControllerOptions::Equals(const Options* p_other) const {
  const auto* other = dynamic_cast<const SynchroControllerOptions*>(p_other);
  return other && other->InstanceId == InstanceId && other->StartTimestampSource == StartTimestampSource;
}

// Constructor and destructor are defined here because the header only declares the two managers,
// and a unique_ptr needs the complete type to delete what it holds.
SynchroController::SynchroController() = default;
SynchroController::~SynchroController() = default;

// --- The way to a clock

void SynchroController::Init(const Options* p_options) {
  _options = OptionsAs<SynchroControllerOptions>(p_options);
  const std::string logId = SequenceLogger::StartSequence("[" + _options.InstanceId + "] Kickoff reception");
  _defaultKickoff.ListenToKickoff({*this, &SynchroController::OnDefaultKickoffReceived},
                                  {*this, &SynchroController::OnDefaultKickoffUpdated}, logId);
}

void SynchroController::OnDefaultKickoffReceived(std::int64_t p_kickoff) {
  _matchKickoff = p_kickoff;
  // The conditions must exist before the sources are prepared, because a source may report at
  // once, as the base class's do. OnInitDone can therefore run before this method returns.
  ConditionsUtils::Create(CONDITION_ID, {*this, &SynchroController::OnInitDone},
                          {CONDITION_TRACKING, CONDITION_DATABASE, CONDITION_VIDEO, CONDITION_SHAZAM});
  InitSynchroTracking();
  InitSynchroDatabase();
  InitSynchroVideo();
  InitSynchroShazam();
}

void SynchroController::SetReady(const char* p_condition) {
  ConditionsUtils::SetConditionAsOK(CONDITION_ID, p_condition);
}

void SynchroController::OnInitDone() {
  // The tracking kickoff is followed only when the start was given in tracking time.
  if (_tracking && _options.StartTimestampSource == TimestampSource::Tracking) {
    _tracking->RegisterToKickoffUpdated({*this, &SynchroController::OnTrackingKickoffUpdated});
  }
  InitTimestampController();
  // Set once the clock exists and before the callback, so that the owner can already move the time
  // from within it.
  _isInit = true;
  _options.Callback();
}

void SynchroController::InitTimestampController() {
  const auto options = std::make_shared<TimestampControllerOptions>();
  options->instanceId = _options.InstanceId;
  options->startTimestamp = ConvertStartTimestamp();
  options->logCallback = {*this, &SynchroController::SynchroLog};
  _mainTimestampController = Builder<TimestampController>::Build(_options.InstanceId, options);
  _mainTimestampController->Status.OnValueChanged.AddListener(*this, &SynchroController::OnMainTimestampStatusChanged,
                                                              true);
}

std::int64_t SynchroController::ConvertStartTimestamp() const {
  // Only a start in tracking time is converted, and only if there is a tracking source. Otherwise
  // the number is taken as match time as it is.
  if (_options.StartTimestampSource == TimestampSource::Tracking && _tracking) {
    return _tracking->FromTrackingTimestampToMatchTimestamp(_options.StartTimestamp);
  }
  if (_options.StartTimestampSource == TimestampSource::Video) {
    SynchroLog("Video Synchro Manager is not available in this build.");
  }
  return _options.StartTimestamp;
}

void SynchroController::OnDestroy() {
  Builder<TimestampController>::Destroy(_options.InstanceId);
  _database.reset();
  _tracking.reset();
}

// --- Kickoffs that change

void SynchroController::OnDefaultKickoffUpdated(std::int64_t p_kickoff) {
  _matchKickoff = p_kickoff;
  if (_database) _database->OnMatchKickoffUpdated(p_kickoff);
  if (!_tracking) return;
  // Match time may be counted anew: what is shown stays.
  const std::int64_t shown = _tracking->FromMatchTimestampToTrackingTimestamp(GetMainTimestamp());
  // Has to stand between the two conversions: the first needs the old kickoff, the second the new
  // one. With the match's kickoff at 1000 and tracking's at 5000, a clock at 1300 shows tracking
  // time 5300. If the match's moves to 1600 and tracking's stays, 5300 becomes 1900 and the
  // picture doesn't jump.
  _tracking->OnMatchKickoffUpdated(p_kickoff);
  SetMainTimestamp(_tracking->FromTrackingTimestampToMatchTimestamp(shown), -1);
}

void SynchroController::OnTrackingKickoffUpdated(std::int64_t p_previous, std::int64_t p_current) {
  // A later tracking kickoff makes the same tracking moment earlier in match time. From 5000 to
  // 5200, a clock at 1300 goes back to 1100.
  SetMainTimestamp(GetMainTimestamp() + p_previous - p_current, -1);
}

// --- The clock

void SynchroController::OnMainTimestampStatusChanged(const TimestampStatus&, const TimestampStatus& p_current) {
  // The cast carries the number over, so both enums must give the same numbers to the same states.
  MainTimestampStatus.SetValue(static_cast<SynchroStatus>(p_current));
}

std::int64_t SynchroController::GetMainTimestamp() const {
  return _mainTimestampController ? _mainTimestampController->CurrentTimestamp() : 0;
}

void SynchroController::PauseSynchro() {
  if (_mainTimestampController) _mainTimestampController->SetSpeed(0);
}

void SynchroController::ResumeSynchro(std::int64_t p_newTimestamp) {
  SetMainTimestamp(p_newTimestamp > 0 ? p_newTimestamp : GetMainTimestamp(), 1);
}

void SynchroController::SetMainTimestamp(std::int64_t p_timestamp, float p_speed) {
  // Until the sources are ready a new time is dropped, so a kickoff that changes during
  // preparation doesn't move the clock.
  if (_isInit && _mainTimestampController) _mainTimestampController->SetTimestamp(p_timestamp, p_speed);
}

void SynchroController::SynchroLog(const std::string& p_message) const {
  if (_options.EnableLogs) Log::Info("SYNCHRO_LOGS : " + p_message);
}

}  // namespace orlax
