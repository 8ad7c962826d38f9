/*
 * Default loading steps that report success from within the call, so the caller's callback runs
 * before they return.
 */
#include "app_shell/main_scene/MatchLoadingSteps.h"

namespace orlax {

void LoadingMatchController::Load(Callback<LoadingResult> p_callback, Callback<>) {
  p_callback(LoadingResult::Success);
}

void PostLoadingMatchController::OnLoadingDone(Callback<LoadingResult> p_callback, Callback<>) {
  p_callback(LoadingResult::Success);
}

}  // namespace orlax
