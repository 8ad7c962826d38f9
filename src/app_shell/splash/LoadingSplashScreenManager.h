#pragma once

#include <string>

#include "app_shell/LoadingWatchdog.h"
#include "engine/scene/Component.h"

namespace orlax {

class LoadingDatabaseController;
class LoadingMatchesController;
class LoadingTranslationsController;
class PostLoadingDatabaseController;

/// The work behind the splash: whether this region is served, the match database, the remote configuration, the texts,
/// and which match to open. What fails ends on the screen that says so, and a retry begins again.
/// Each attempt is one task, so that nothing of an earlier one can come between.
class LoadingSplashScreenManager final : public Component {
 public:
  // Set by the scene
  Ref<orlax::LoadingTranslationsController> LoadingTranslationsController;
  Ref<orlax::LoadingDatabaseController> LoadingDatabaseController;
  Ref<orlax::PostLoadingDatabaseController> PostLoadingDatabaseController;
  Ref<orlax::LoadingMatchesController> LoadingMatchesController;
  bool AnalyticsEnabled = true;  // to report failures and how long the splash took

  /// Calls back once, when there is a match to open.
  void StartLoading(Callback<> p_callbackLoadingDone);

  void OnDestroy() override;

 private:
  void StartAttempt();
  void OnRetryClicked();
  Task<> Load();
  /// Whether the start may go on; else the screen says why not. Without an address it may. The code is for an address
  /// that doesn't answer.
  Task<bool> CheckRegion(std::string p_url, int p_seconds, std::string p_code);

  /// Ends the attempt. All but the state may be empty.
  void Fail(const std::string& p_code, const std::string& p_state, const std::string& p_details,
            const std::string& p_access);
  void ReportError(const std::string& p_state, const std::string& p_details) const;
  void OnLoadingTimeout();
  void SetTimedEvent(bool p_isOn) const;

  Callback<> _callbackLoadingDone;
  bool _isRegionServed = false;  // asked until somebody answers
  LoadingWatchdog _watchdog;
  Task<> _loading;
};

}  // namespace orlax
