#pragma once

#include <string>

#include "app_shell/splash/SplashLoadingSteps.h"
#include "match_data/DatabaseUtils.h"

namespace orlax {

/// Connects to the match database and reads the remote configuration from it: that of the match's sport, or tennis's
/// where a service has one for all.
class OrlaxLoadingDatabaseController final : public LoadingDatabaseController {
 public:
  std::string SportSuffix{DatabaseUtils::SportSuffix};  // set by the scene: "football"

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
