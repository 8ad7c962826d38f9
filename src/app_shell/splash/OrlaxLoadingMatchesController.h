#pragma once

#include "app_shell/splash/SplashLoadingSteps.h"

namespace orlax {

/// Finds the matches that the remote configuration names, or the one that the host application wants.
class OrlaxLoadingMatchesController final : public LoadingMatchesController {
 public:
  /// Seconds that the host has to say which match it wants.
  static constexpr double MaxHostWait = 3;

  Task<std::string> GetMatches() override;
  void ResetBeforeRetry() override;
};

}  // namespace orlax
