/*
 * Builds the scene's modes that the configuration activates and switches between them. Build fills
 * _modeBuilt and _startingMode, each mode answers to OnModeBuilt, and the last one needed reports
 * Success. _attempt ties an answer to its build: Reset raises it, also at the start of Build, and
 * an answer that carries an older number is dropped. InitModes, StartMainExperience and GoNextMode
 * then work on what Build has left.
 */
#include "app_shell/modes/OrlaxModeManager.h"

#include <algorithm>
#include <utility>

#include "app_shell/config/RemoteConfig.h"
#include "app_shell/modes/OrlaxMode.h"
#include "foundation/SequenceLogger.h"

namespace orlax {

bool ConstantsMode::IsModeExists(std::string_view p_modeId) {
  return p_modeId == "3D" || p_modeId == "AR" || p_modeId == "AugmentedFeed" || p_modeId == "Shazam";
}

void OrlaxModeManager::BuildModes(Callback<LoadingResult> p_callbackDone, const std::string& p_startingModeId,
                                  Callback<> p_callbackNewDataReceived) {
  Instance()->Build(std::move(p_callbackDone), p_startingModeId, p_callbackNewDataReceived);
}

void OrlaxModeManager::Build(Callback<LoadingResult> p_callbackDone, const std::string& p_startingModeId,
                             const Callback<>& p_callbackNewDataReceived) {
  Reset();
  _callbackDone = std::move(p_callbackDone);
  _buildAllModesLogId = SequenceLogger::StartSequence("Build All Modes : ");
  const auto& activated = RemoteConfig::Current().ModeSettings.modes;
  for (const OrlaxModeStruct& mode : Modes) {
    const auto found = activated.find(mode.id);
    if (found == activated.end() || !found->second.isActivated) continue;
    if (mode.id == p_startingModeId) _startingMode = mode.OrlaxMode;
    _modeBuilt.push_back(mode.OrlaxMode);
  }
  if (!_startingMode) {
    Log::Error(p_startingModeId + " mode not found in list of modes");
    SequenceLogger::FailSequence(_buildAllModesLogId, p_startingModeId + " mode not found");
    // The member is emptied before the call, so that a callback which starts a new build doesn't
    // have its new one wiped.
    std::exchange(_callbackDone, {})(LoadingResult::Fail);
    return;
  }
  const int attempt = _attempt;
  // Goes over a copy, as a mode may answer within its Build and the callback may reset, which
  // clears _modeBuilt.
  for (const Ref<OrlaxMode>& mode : std::vector(_modeBuilt)) {
    const std::string logId = SequenceLogger::StartSequence("Build Mode " + mode->Name() + ": ");
    const Callback<LoadingResult> built(*this, [this, attempt, logId](LoadingResult p_result) {
      if (attempt == _attempt) OnModeBuilt(logId, p_result);
    });
    mode->Build(built, p_callbackNewDataReceived);
    if (attempt != _attempt) return;  // it failed within the call, and the loading has been reset
  }
}

// TooEarly and UnBlocked are passed on and leave the callback in place for a later answer. A
// failure is reported at once, without waiting for the other modes. With ModeToBuild() at 2, the
// first Success makes _modesReady 1 and returns, and the second reports.
void OrlaxModeManager::OnModeBuilt(const std::string& p_logId, LoadingResult p_result) {
  const bool isOnItsWay = p_result == LoadingResult::TooEarly || p_result == LoadingResult::UnBlocked;
  if (isOnItsWay) return _callbackDone(p_result);
  if (p_result != LoadingResult::Success) {
    SequenceLogger::FailSequence(p_logId);
  } else {
    SequenceLogger::CompleteSequence(p_logId);
    if (++_modesReady != RemoteConfig::Current().ModeSettings.ModeToBuild()) return;
    SequenceLogger::CompleteSequence(_buildAllModesLogId);
  }
  std::exchange(_callbackDone, {})(p_result);
}

void OrlaxModeManager::Reset() {
  ++_attempt;
  _modesReady = 0;
  _startingMode = nullptr;
  _modeBuilt.clear();
  _callbackDone = {};
}

void OrlaxModeManager::InitModes() {
  for (const Ref<OrlaxMode>& mode : std::vector(Instance()->_modeBuilt)) mode->Init();
}

void OrlaxModeManager::StartMainExperience() {
  if (const Ref<OrlaxMode> mode = Instance()->_startingMode) {
    ShowMode(*mode);
  } else {
    Log::Error("No starting mode found");
  }
}

// Needs a starting mode, so call it between a successful build and the next Reset.
void OrlaxModeManager::SetSynchroToStartMode() {
  Instance()->_startingMode->SetSynchroToStartMode();
}

// The time is read after Hide, so a mode must still know it when hidden. Without a present mode, 0
// is passed.
void OrlaxModeManager::ShowMode(OrlaxMode& p_mode) {
  OrlaxModeManager& manager = *Instance();
  std::int64_t timestamp = 0;
  if (const Ref<OrlaxMode> current = manager._currentMode) {
    current->Hide();
    timestamp = current->GetCurrentTimestamp();
  }
  manager._currentMode = p_mode;
  p_mode.Show(timestamp);
}

// Wraps round: with three modes built, the third leads to the first. If the current mode isn't in
// the list of built ones, this is logged and nothing changes on the screen.
void OrlaxModeManager::GoNextMode() {
  const auto current = std::ranges::find(_modeBuilt, _currentMode);
  if (!_currentMode || current == _modeBuilt.end()) {
    Log::Error("No current mode found");
    return;
  }
  ShowMode(*(current + 1 == _modeBuilt.end() ? _modeBuilt.front() : current[1]));
}

}  // namespace orlax
