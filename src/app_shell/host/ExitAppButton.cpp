/*
 * Shows or hides the button that leaves the application, and passes a click on to the SDK manager
 * before logging it.
 */
#include "app_shell/host/ExitAppButton.h"

#include "app_shell/analytics/Analytics.h"
#include "app_shell/host/OrlaxSDKManager.h"
#include "engine/interface/Canvas.h"

namespace orlax {

void ExitAppButton::OnWake() {
  QuillmarSingleton::OnWake();
  // Hidden until someone asks for it.
  if (!IsSurplus()) Show(false);
}

void ExitAppButton::Show(bool p_show, int p_sortingOrder) {
  Object().SetActive(p_show);
  if (p_sortingOrder >= 0) Canvas->SetSortingOrder(p_sortingOrder);
}

void ExitAppButton::OnExitClicked() {
  OrlaxSDKManager::Instance()->ExitApp();
  Analytics::LogEvent("Quillmar_Exit_Sdk");
}

}  // namespace orlax
