/*
 * Runs the start as one coroutine, Load, which goes through the region, the database, the remote
 * configuration, the texts and the matches in that order. Steps that finish report progress to the
 * watchdog, which otherwise ends the attempt through OnLoadingTimeout. An attempt ends with the
 * callback, with a fail screen that offers a retry, or with the region screen. StartAttempt begins
 * the first attempt and the retries alike, and the callback and the answer about the region are
 * kept from one to the next.
 */
#include "app_shell/splash/LoadingSplashScreenManager.h"

#include <exception>
#include <utility>

#include "app_shell/ErrorCodeManager.h"
#include "app_shell/LoadingView.h"
#include "app_shell/LoggedStep.h"
#include "app_shell/analytics/Analytics.h"
#include "app_shell/config/OrlaxConfigManager.h"
#include "app_shell/splash/SplashLoadingSteps.h"
#include "engine/core/Log.h"
#include "engine/network/Http.h"

namespace orlax {

namespace {

constexpr const char* s_timedEvent = "Timed_Splash_Screen";

/// What a failure is called, to the person and in the reports.
struct Stage {
  const char* code;
  const char* state;
  const char* access;
};
// With an empty access text, Fail leaves out the Enter_Match_List_Service event, so a database
// that can't be opened gives just the error report.
constexpr Stage s_initDatabase{"DATABASE-001", "Database Init Failed", ""};
constexpr Stage s_remoteConfig{"DATABASE-002", "Remote Config Failed", "Data error"};
constexpr Stage s_translations{"TRANSLATIONS-001", "Translations Failed", "Data error"};
constexpr Stage s_matches{"DATABASE-003", "Matches Failed", "Data error"};

}  // namespace

void LoadingSplashScreenManager::StartLoading(Callback<> p_callbackLoadingDone) {
  const auto view = LoadingView::Instance();
  if (!view) {
    Log::Error("ORLAX_LOGS: LoadingView is null.");
    return;
  }
  // Kept in a member and not passed to the attempt, so that a retry can still finish the same
  // start.
  _callbackLoadingDone = std::move(p_callbackLoadingDone);
  view->Initialize();
  LoadingTranslationsController->LoadStreamingAssetsTranslations();
  StartAttempt();
}

void LoadingSplashScreenManager::StartAttempt() {
  SetTimedEvent(true);
  _watchdog.Start({*this, &LoadingSplashScreenManager::OnLoadingTimeout});
  _loading.Cancel();
  _loading = Load();
}

void LoadingSplashScreenManager::OnRetryClicked() {
  _loading.Cancel();
  // Otherwise a failure that sets no code of its own, such as a region that isn't served, would be
  // reported with the code of the attempt before.
  ErrorCodeManager::Instance()->Reset();
  LoadingDatabaseController->ResetBeforeRetry();
  LoadingMatchesController->ResetBeforeRetry();
  StartAttempt();
}

Task<> LoadingSplashScreenManager::Load() {
  // Turns the end of the animation into something to wait for. The animation runs beside the
  // region check and the database, and is waited for once the database is there.
  const Completion<> animation;
  const Task<> animationDone = LoggedStep("Splash screen : show anim", animation.Task());
  LoadingView::Instance()->ShowLoading({*this, [animation] { animation.Complete(); }});
  if (!_isRegionServed) {
    const std::string url = OrlaxConfigManager::RegionCheckUrl();
    // The code is empty, so a failure here leaves the status code as it is. A yes is remembered,
    // and a retry then skips this request.
    _isRegionServed = co_await CheckRegion(url, 10, "");
    if (!_isRegionServed) co_return;
    _watchdog.NoteProgress();
  }
  // Set before each step, so that the one catch below can tell which step threw. An exception from
  // LoadTranslations, for example, finds s_translations here and is shown as TRANSLATIONS-001.
  Stage stage = s_initDatabase;
  try {
    co_await LoggedStep("Splash screen : init database", LoadingDatabaseController->InitDatabase());
    _watchdog.NoteProgress();
    co_await animationDone;

    stage = s_remoteConfig;
    co_await LoggedStep("Splash screen : load remote config", LoadingDatabaseController->LoadRemoteConfig());
    _watchdog.NoteProgress();
    PostLoadingDatabaseController->OnRemoteConfigReady();
    // A second check, with the view's own address. Unlike the first, its answer isn't kept, so
    // each attempt that gets this far asks again.
    const std::string url = LoadingView::Instance()->GetURLGeoblocking();
    if (!co_await CheckRegion(url, 5, "NET-004")) co_return;

    stage = s_translations;
    co_await LoggedStep("Splash screen : load translations", LoadingTranslationsController->LoadTranslations());
    _watchdog.NoteProgress();

    stage = s_matches;
    co_await LoggedStep("Splash screen : get match list", LoadingMatchesController->GetMatches());
  } catch (const std::exception& failure) {
    Log::Warning("The start failed: " + std::string(failure.what()));
    Fail(stage.code, stage.state, failure.what(), stage.access);
    co_return;
  }
  _watchdog.Stop();
  Analytics::StopTimedEventState(s_timedEvent);
  // The member is emptied before the call, so the callback can't run a second time.
  std::exchange(_callbackLoadingDone, {})();
}

// The strings are taken by value because the coroutine still needs them after it has been
// suspended for the answer.
Task<bool> LoadingSplashScreenManager::CheckRegion(std::string p_url, int p_seconds, std::string p_code) {
  if (p_url.empty()) co_return true;
  const HttpResponse answer = co_await Http::Ask({p_url, p_seconds});
  if (answer.Succeeded()) co_return true;
  // No clear answer counts as a failure that can be retried. Any other refusal is final for this
  // attempt: the region screen gets no retry callback.
  if (answer.MayComeLater()) {
    Log::Warning("The start failed: " + p_url + " can't be asked for the region: " + answer.error);
    Fail(p_code, "Geoblocking Connection Error", answer.error, {});
  } else {
    _watchdog.Stop();
    SetTimedEvent(false);
    ReportError("Geoblocked", {});
    LoadingView::Instance()->ShowRegionScreen();
  }
  co_return false;
}

void LoadingSplashScreenManager::Fail(const std::string& p_code, const std::string& p_state,
                                      const std::string& p_details, const std::string& p_access) {
  _watchdog.Stop();
  // Has to come before ReportError, which reads the code back from the ErrorCodeManager for its
  // Status.
  if (!p_code.empty()) ErrorCodeManager::Instance()->SetStatusErrorCode(p_code);
  SetTimedEvent(false);
  ReportError(p_state, p_details);
  LoadingView::Instance()->ShowFailScreen(FailReason::None, {*this, &LoadingSplashScreenManager::OnRetryClicked});
  if (AnalyticsEnabled && !p_access.empty()) Analytics::LogEvent("Enter_Match_List_Service", {{"Status", p_access}});
}

void LoadingSplashScreenManager::ReportError(const std::string& p_state, const std::string& p_details) const {
  if (!AnalyticsEnabled) return;
  AnalyticsProperties properties{{"State", p_state},
                                 {"Status", ErrorCodeManager::Instance()->CurrentStatusErrorCode()}};
  if (!p_details.empty()) properties.emplace_back("Details", p_details);
  Analytics::LogEvent("Error_Loading_Service", std::move(properties));
}

void LoadingSplashScreenManager::OnLoadingTimeout() {
  // Cancelled first, so that a step that finishes late can't carry on behind the fail screen.
  _loading.Cancel();
  Fail("NET-002", "Timeout", {}, "Connection error");
}

void LoadingSplashScreenManager::SetTimedEvent(bool p_isOn) const {
  if (AnalyticsEnabled) Analytics::SetTimedEventState(s_timedEvent, p_isOn);
}

void LoadingSplashScreenManager::OnDestroy() {
  Analytics::StopTimedEventState(s_timedEvent);
}

}  // namespace orlax
