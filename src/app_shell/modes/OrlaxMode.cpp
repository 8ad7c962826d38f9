/*
 * Hands building over to the mode's own loading controller and initialising to its two parts; all
 * three must be set beforehand.
 */
#include "app_shell/modes/OrlaxMode.h"

#include <utility>

namespace orlax {

void OrlaxMode::Build(Callback<LoadingResult> p_callbackDone, Callback<> p_callbackNewDataReceived) {
  PostLoadingMatchController->OnLoadingDone(std::move(p_callbackDone), std::move(p_callbackNewDataReceived));
}

void OrlaxMode::Init() {
  PitchManager->Init();
  UIManager->Init();
}

}  // namespace orlax
