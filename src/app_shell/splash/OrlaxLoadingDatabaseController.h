#pragma once

#include "app_shell/splash/SplashLoadingSteps.h"

namespace orlax {

/// Connects to the match database and reads the remote configuration from it.
class OrlaxLoadingDatabaseController final : public LoadingDatabaseController {
 public:
  Task<std::string> InitDatabase() override;
  Task<> LoadRemoteConfig() override;
  void ResetBeforeRetry() override;
};

/// Sets up the caches of texts and pictures.
class OrlaxPostLoadingDatabaseController final : public PostLoadingDatabaseController {
 public:
  void OnRemoteConfigReady() override;
};

}  // namespace orlax
