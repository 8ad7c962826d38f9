#pragma once

#include "app_shell/main_scene/MatchLoadingSteps.h"

namespace orlax {

/// Builds the modes that the remote configuration activates.
class OrlaxPostLoadingMatchController final : public PostLoadingMatchController {
 public:
  void OnLoadingDone(Callback<LoadingResult> p_callback, Callback<> p_callbackNewDataReceived) override;
  void ResetBeforeRetry() override;
};

}  // namespace orlax
