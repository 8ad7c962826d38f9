/*
 * Starts the loading steps with the splash and hands them `LoadNextScene` to call, which opens the
 * next scene.
 */
#include "app_shell/splash/SplashScreenSceneManager.h"

#include "app_shell/analytics/Analytics.h"
#include "app_shell/splash/LoadingSplashScreenManager.h"
#include "app_shell/splash/PreloadSceneManager.h"
#include "engine/scene/Scenes.h"

namespace orlax {

namespace {
constexpr const char* s_view = "Splash Screen";
}

void SplashScreenSceneManager::OnWake() {
  PreloadSceneManager::CheckIsReady();
}

void SplashScreenSceneManager::OnStart() {
  LoadingManager->StartLoading({*this, &SplashScreenSceneManager::LoadNextScene});
  Analytics::StartView(s_view);
}

Task<> SplashScreenSceneManager::LoadNextScene() {
  // Read when the loading manager calls, not at the start, so the flag may still be set meanwhile.
  if (!PreventNextSceneFromLoading) co_await Scenes::Current().LoadAsync(NextScene);
}

void SplashScreenSceneManager::OnDestroy() {
  Analytics::StopView(s_view);
}

}  // namespace orlax
