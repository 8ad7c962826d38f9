/*
 * Checks that the start of the application asks the address its view names and acts on the answer:
 * go on, show the region screen or show the failure. A small local server gives the answers, and
 * the view's screens tell which way was taken. The last part leaves a request open while the clock
 * jumps, as on a locked phone.
 */
#include "app_shell/ErrorCodeManager.h"
#include "app_shell/LoadingView.h"
#include "app_shell/host/AppPauseController.h"
#include "app_shell/splash/LoadingSplashScreenManager.h"
#include "app_shell/splash/SplashLoadingSteps.h"
#include "engine/interface/Button.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "support/HttpTestServer.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

class View final : public LoadingView {
 public:
  std::string GetURLGeoblocking() const override { return url; }
  // Calls back at once, so no animation stands between the start and its request.
  void ShowLoading(Callback<> p_callbackAnimDone) override { p_callbackAnimDone(); }

  std::string url;
};

using RegionTest = TestWorld;

TEST_F(RegionTest, AViewMayAskAServiceOfItsOwn) {
  SceneObject& root = SceneObject::Create("Loading");
  // The root stays inactive until the view's references are set, and is switched on afterwards.
  root.SetActive(false);
  const auto add = [&](const char* p_name) -> SceneObject& { return SceneObject::Create(p_name, &root); };
  View& view = root.AddComponent<View>();
  view.RootCanvasGroup = root.AddComponent<CanvasGroup>();
  // The screens begin inactive, so an active one later shows which way the start went.
  for (Ref<SceneObject>* screen : {&view.LoadingScreen, &view.FailScreen, &view.MatchIdScreen, &view.BlockedScreen,
                                   &view.TooEarlyScreen, &view.RegionScreen}) {
    *screen = add("Screen");
    (*screen)->SetActive(false);
  }
  view.RetryButton = add("Retry").AddComponent<Button>();
  view.ErrorCode = add("Code").AddComponent<Label>();
  root.AddComponent<ErrorCodeManager>();
  root.SetActive(true);

  auto& start = SceneObject::Create("Splash").AddComponent<LoadingSplashScreenManager>();
  start.LoadingDatabaseController = start.Object().AddComponent<LoadingDatabaseController>();
  start.PostLoadingDatabaseController = start.Object().AddComponent<PostLoadingDatabaseController>();
  start.LoadingTranslationsController = start.Object().AddComponent<LoadingTranslationsController>();
  start.LoadingMatchesController = start.Object().AddComponent<LoadingMatchesController>();
  bool isLoaded = false;
  start.StartLoading([&] { isLoaded = true; });
  // This holds before a single frame has run: the callback comes from within StartLoading.
  EXPECT_TRUE(isLoaded) << "without an address";

  HttpTestServer server;
  server.Answer("/here", {.status = 200});
  server.Answer("/away", {.status = 403});
  // Status 200 loads, 403 opens the region screen, and a port where nobody answers opens the
  // failure screen. The unreachable one has to be last, since the checks after the loop read its
  // error code and rely on isLoaded being false.
  for (const auto& [url, isReached] : std::initializer_list<std::pair<std::string, std::function<bool()>>>{
           {server.Url("/here"), [&] { return isLoaded; }},
           {server.Url("/away"), [&] { return view.RegionScreen->IsActive(); }},
           {"http://127.0.0.1:1/", [&] { return view.FailScreen->IsActive(); }}}) {
    isLoaded = false;
    view.url = url;
    start.StartLoading([&] { isLoaded = true; });
    EXPECT_TRUE(AdvanceUntil(isReached)) << url;
  }
  EXPECT_FALSE(isLoaded);
  EXPECT_EQ(view.ErrorCode->Text(), "Error code : NET-004");

  // Whoever locks the phone before the answer comes back to a start that goes on.
  server.Answer("/slow", {.delaySeconds = HttpTestServer::Never});
  view.url = server.Url("/slow");
  // Still open from the last round; left so, it would end the wait for either result below at
  // once.
  view.FailScreen->SetActive(false);
  start.StartLoading([&] { isLoaded = true; });
  // The answer may change to 200 only after the request has arrived, or the start would simply
  // succeed the first time.
  ASSERT_TRUE(AdvanceUntil([&] { return server.Requests().back().path == "/slow"; }));
  server.Answer("/slow", {.status = 200});
  Frame();  // its time has begun
  // Moves the clock by ten minutes without running frames, so the request's time is over when the
  // application resumes.
  clock.Advance(600);
  AppPauseController::AppResumedEvent().Raise();
  // Waiting for either outcome lets a failure end the wait early; the next line then tells which
  // one it was.
  EXPECT_TRUE(AdvanceUntil([&] { return isLoaded || view.FailScreen->IsActive(); }));
  EXPECT_TRUE(isLoaded);
}

}  // namespace
}  // namespace orlax
