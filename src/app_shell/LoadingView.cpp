/*
 * Switches between the loading screen and those that say why a loading failed, and fades the whole
 * view by one alpha. Initialize has to run before the first ShowLoading if a splash is to play.
 * HideLoading starts a task that waits until the scene is drawn, fades the view out and then turns
 * its screens off; showing another screen meanwhile cancels it. Failures, and tennis matches that
 * have loaded, are reported to analytics on the way.
 */
#include "app_shell/LoadingView.h"

#include <algorithm>
#include <string>
#include <utility>

#include "app_shell/ErrorCodeManager.h"
#include "app_shell/LoadingScreenTemplatesAsset.h"
#include "app_shell/analytics/Analytics.h"
#include "app_shell/config/OrlaxConfigManager.h"
#include "app_shell/config/RemoteConfig.h"
#include "app_shell/debug/DebugControls.h"
#include "app_shell/debug/DebugOptionsController.h"
#include "app_shell/host/ExitAppButton.h"
#include "app_shell/host/OrlaxSDKManager.h"
#include "app_shell/splash/SplashScreenTemplate.h"
#include "engine/animation/Animated.h"
#include "engine/core/Number.h"
#include "engine/interface/Button.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/loop/Waits.h"
#include "engine/render/Drawing.h"
#include "match_data/receivers/MatchInfosController.h"

namespace orlax {

namespace {

constexpr int s_exitButtonOrder = 1001;  // in front of this view

/// How many games the current set has had, as text.
std::string CurrentGame(const match::TennisMatchInfosModel& p_infos) {
  // Adds up both contestants' games: 3 and 2 give "5". When either lacks the current set, or has
  // games that are no number, the answer is "0" and not half a sum.
  int games = 0;
  for (const match::Contestant* contestant : {&p_infos.contestantA, &p_infos.contestantB}) {
    const auto& sets = contestant->score.set;
    const auto set = std::ranges::find(sets, p_infos.GetCurrentSetNumber(), &match::SetScore::id);
    if (set == sets.end()) return "0";
    const auto own = NumberFromText<int>(set->games);
    if (!own) return "0";
    games += *own;
  }
  return std::to_string(games);
}

// Stage and gender are left out when unknown, but set and game are always sent: without match
// infos as an empty value and "0".
void ReportEntry(const char* p_status) {
  AnalyticsProperties properties{{"Status", p_status}};
  const auto* infos = TennisStaticMatchInfosController::TennisMatchInfos();
  if (infos && !infos->competitionStage.name.empty()) {
    properties.emplace_back("CompetitionStage", infos->competitionStage.name);
  }
  if (infos && !infos->category.name.empty()) properties.emplace_back("Gender", infos->category.name);
  properties.emplace_back("Current set", infos ? Value(infos->GetCurrentSetNumber()) : Value());
  properties.emplace_back("Current game", infos ? CurrentGame(*infos) : "0");
  Analytics::LogEvent("Quillmar_Enter_App", std::move(properties));
}

// The reasons without a status of their own, None among them, count as a connection error.
const char* StatusOf(FailReason p_reason) {
  switch (p_reason) {
    case FailReason::MatchBlocked:
      return "Forbidden";
    case FailReason::NoTracking:
      return "Data error";
    case FailReason::MatchIdNotFound:
      return "Match id error";
    case FailReason::TooSoon:
      return "Too early";
    case FailReason::None:
    case FailReason::OtherIssue:
      break;
  }
  return "Connection error";
}

void ShowExitButton(bool p_show) {
  if (const auto button = ExitAppButton::Instance()) button->Show(p_show, p_show ? s_exitButtonOrder : -1);
}

}  // namespace

void LoadingView::OnWake() {
  QuillmarSingleton::OnWake();
  // A surplus view must not listen to buttons or add the menu item a second time.
  if (IsSurplus()) return;
  RetryButton->Clicked.Add(*this, &LoadingView::OnRetryClicked);
  for (const Ref<Button>& button : BackButtons) {
    // Looked up at the click, so the exit button may come after this view.
    button->Clicked.Add(*this, [] {
      if (const auto exit = ExitAppButton::Instance()) exit->OnExitClicked();
    });
  }
  if (const auto tools = DebugOptionsController::Instance()) {
    tools->AddMenuItem("Reports", [](SceneObject& p_page) {
      AddDebugText(p_page, "Tells those who hear how the application is used that it was entered.");
      AddDebugButton(Kit::Row(p_page), "Send a test report").Clicked.Add([] { ReportEntry("Test analytics"); });
    });
  }
}

void LoadingView::Initialize() {
  // The flag is set before anything is made, so a second call does nothing.
  if (std::exchange(_isInit, true)) return;
  MakeSplash();
  MakeLoadingScreen();
}

void LoadingView::MakeSplash() {
  const SplashScreenSettings settings = OrlaxConfigManager::SplashScreen();
  if (!settings.showSplashScreen) return;
  const auto templates = OrlaxConfigManager::SplashScreenTemplates();
  // Stands in for missing templates, so that these and an unknown mode end in the same error
  // below.
  const SplashScreenTemplatesAsset none;
  const auto& splashes = (templates ? *templates : none).SplashScreensInfoList;
  const auto splash =
      std::ranges::find(splashes, settings.splashScreenMode, &SplashScreenTemplatesAsset::SplashScreenInfos::Mode);
  if (splash == splashes.end()) {
    Log::Error("[SplashScreenManager] Could not get SplashScreen templates");
    return;
  }
  _splash = splash->Template.Make(Logo.Get());
  // Used up by the first ShowLoading, so that later loadings go without the splash.
  _isSplashToCome = true;
}

void LoadingView::MakeLoadingScreen() {
  const LoadingScreenSettings settings = OrlaxConfigManager::LoadingScreen();
  if (!settings.overrideLoadingScreen) return;
  const auto templates = OrlaxConfigManager::LoadingScreenTemplates();
  const auto* own = templates ? templates->Find(settings.loadingScreenMode) : nullptr;
  if (!own) {
    Log::Error("[LoadingScreen] Could not get custom LoadingScreen");
    return;
  }
  // Only once the client's own is found: with an unknown mode the usual screen stays.
  UsualLoadingScreen->SetActive(false);
  own->Template(LoadingScreen).SetSiblingIndex(0);  // the logo stays in front
}

void LoadingView::Show(const Ref<SceneObject>& p_screen) {
  // Otherwise a HideLoading that still waits would fade this screen out and turn it off.
  _leaving.Cancel();
  ShowOnly(p_screen);
  FadeTo(1);
}

std::array<Ref<SceneObject>, 6> LoadingView::Screens() const {
  return {LoadingScreen, FailScreen, MatchIdScreen, BlockedScreen, TooEarlyScreen, RegionScreen};
}

void LoadingView::ShowOnly(const Ref<SceneObject>& p_screen) {
  // An empty reference equals none of them, which turns them all off.
  for (const auto& screen : Screens()) screen->SetActive(screen == p_screen);
}

// Stays true while the view fades out, since the screens are turned off only at the end of that.
bool LoadingView::IsCovering() const {
  return std::ranges::any_of(Screens(), [](const auto& p_screen) { return p_screen->IsActive(); });
}

void LoadingView::FadeTo(float p_alpha) {
  // Two fades at once would pull the same alpha in different directions.
  _fade.Kill();
  _fade = Tween::To(*RootCanvasGroup, Animated::Alpha, p_alpha, FadeSeconds);
}

void LoadingView::ShowLoading(Callback<> p_callbackAnimDone) {
  ShowExitButton(false);
  Show(LoadingScreen);
  PlayIntro();
  const bool isFirst = std::exchange(_isSplashToCome, false);
  if (_splash && isFirst) {
    _splash->Show(true, std::move(p_callbackAnimDone));
  } else {
    // With no splash to wait for, the callback comes within this call.
    p_callbackAnimDone();
  }
}

void LoadingView::HideLoading() {
  // Only begins the leaving, which waits a frame at least; the panel below is set while the view
  // still covers it.
  _leaving = Leave();
  MatchIdText->SetText("Match " + OrlaxSDKManager::ParentMatchId());
  SuccessPanel->SetActive(RemoteConfig::Current().Modules.showSuccessMainScene);
  ShowExitButton(true);
}

Task<> LoadingView::Leave() {
  co_await NextFrame();  // it may come with this one
  // Fading earlier would uncover a scene that isn't drawn yet.
  co_await Until([] { return Drawing::Current().ShowsScene(); });
  FadeTo(0);
  // Has to follow FadeTo, which puts a new tween into _fade. Turning the screens off at once would
  // cut the fade short.
  _fade.OnDone(*this, [this] { ShowOnly({}); });
  StopIntro();
}

void LoadingView::ShowFailScreen(FailReason p_reason, Callback<> p_callbackRetry) {
  StopIntro();
  switch (p_reason) {
    case FailReason::MatchBlocked:
    case FailReason::NoTracking:
      Show(BlockedScreen);
      break;
    case FailReason::MatchIdNotFound:
      Show(MatchIdScreen);
      break;
    case FailReason::TooSoon:
      Show(TooEarlyScreen);
      break;
    case FailReason::None:
    case FailReason::OtherIssue:
      // The button is there only when it has something to call.
      RetryButton->Object().SetActive(static_cast<bool>(p_callbackRetry));
      _retryClickedEvent = std::move(p_callbackRetry);
      ErrorCode->SetText("Error code : " + ErrorCodeManager::Instance()->CurrentStatusErrorCode());
      Show(FailScreen);
      break;
  }
  // Asked after Show, when the new screen is on. The blocked and the too early screen hide the
  // exit button.
  ShowExitButton(FailScreen->IsActiveSelf() || MatchIdScreen->IsActiveSelf());
  ReportEntry(StatusOf(p_reason));
}

void LoadingView::ShowRegionScreen() {
  // Unlike the fail screens, this one reports nothing and leaves the exit button as it is.
  StopIntro();
  Show(RegionScreen);
}

void LoadingView::OnRetryClicked() {
  ShowExitButton(false);  // first: the attempt may fail within the call, and show it again
  // Emptied before the call, not after: an attempt that fails at once stores its new callback
  // here, and that must stay.
  std::exchange(_retryClickedEvent, {})();
}

void LoadingView::OnLoadingDone(Callback<> p_callbackStart) {
  const auto* infos = TennisStaticMatchInfosController::TennisMatchInfos();
  // Other sports have no tennis infos and go unreported, but start just the same.
  if (infos) ReportEntry(infos->IsMatchOver() ? "Can access post match" : "Can access live match");
  p_callbackStart();
}

void LoadingView::PlayIntro() {
  if (!_dotsTweens.empty()) return;  // it goes on
  constexpr float logoSeconds = 0.5f, textsDelay = 0.3f, textsSeconds = 0.3f;
  constexpr float dotSeconds = 0.4f, dotStagger = 0.15f, dotAlpha = 0.3f;
  const auto appear = [](const Ref<CanvasGroup>& p_group, float p_seconds) {
    return Tween::To(*p_group, Animated::Alpha, 1, p_seconds).From(0).With(Ease::OutQuad);
  };
  Sequence intro;
  intro.Append(appear(LogoGroup, logoSeconds))
      .Join(appear(AuraGroup, logoSeconds))
      .Join(Tween::To(*Logo, Animated::LocalScale, Vector3::One(), logoSeconds)
                .From(Vector3::One() * 0.7f)
                .With(Ease::OutQuad))
      .Insert(textsDelay, appear(LoadingGroup, textsSeconds))
      .Insert(textsDelay, appear(SponsorGroup, textsSeconds));
  // Each dot appears 0.15 seconds after the one before: the third starts at 0.3 + 2 * 0.15 = 0.6
  // and is fully there at 0.9. Only then does its swing down to 0.3 begin, so that the two tweens
  // never share the alpha.
  float delay = textsDelay;
  for (const Ref<CanvasGroup>& dot : Dots) {
    intro.Insert(delay, appear(dot, textsSeconds));
    // Kept apart from the sequence, so StopIntro has to end them one by one.
    _dotsTweens.push_back(Tween::To(*dot, Animated::Alpha, dotAlpha, dotSeconds)
                              .With(Ease::InOutSine)
                              .After(delay + textsSeconds)
                              .BackAndForth());
    delay += dotStagger;
  }
  _introSequence = intro;
}

void LoadingView::StopIntro() {
  _introSequence.Kill();
  // Leaves the list empty, by which PlayIntro knows that it may start again.
  for (const Tween& tween : std::exchange(_dotsTweens, {})) tween.Kill();
}

}  // namespace orlax
