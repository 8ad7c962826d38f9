/*
 * Builds the modes through OrlaxModeManager and puts itself between its answer and the caller's
 * callback, so that a success first sets the clock for the starting mode.
 */
#include "app_shell/main_scene/OrlaxPostLoadingMatchController.h"

#include "app_shell/config/RemoteConfig.h"
#include "app_shell/modes/OrlaxMode.h"
#include "app_shell/modes/OrlaxModeManager.h"

namespace orlax {

void OrlaxPostLoadingMatchController::OnLoadingDone(Callback<LoadingResult> p_callback,
                                                    Callback<> p_callbackNewDataReceived) {
  const Callback<LoadingResult> built(*this, [p_callback, p_callbackNewDataReceived](LoadingResult p_result) {
    if (p_result == LoadingResult::Success) OrlaxModeManager::SetSynchroToStartMode();
    p_callbackNewDataReceived();
    p_callback(p_result);
  });
  OrlaxModeManager::BuildModes(built, RemoteConfig::Current().ModeSettings.defaultMode, p_callbackNewDataReceived);
}

// Resets the manager first, so that answers still coming from the modes are dropped, then resets
// the loading step of each mode in the scene, built or not.
void OrlaxPostLoadingMatchController::ResetBeforeRetry() {
  const auto manager = OrlaxModeManager::Instance();
  if (!manager) return;
  manager->Reset();
  for (const auto& mode : manager->Modes) {
    if (mode.OrlaxMode) mode.OrlaxMode->PostLoadingMatchController->ResetBeforeRetry();
  }
}

}  // namespace orlax
