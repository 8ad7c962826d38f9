/*
 * Connects the launch and exit signals of a host with the scenes of this application. The
 * instance, the two events and the flag for a wanted experience are process-wide, so they outlast
 * a change of scene. Leaving without ending clears the flag, ends the match and opens the
 * background scene, whose component waits for the launch event and then loads the next scene. The
 * flag covers a launch that comes before that component listens.
 */
#include "app_shell/host/OrlaxSDKManager.h"

#include <algorithm>

#include "app_shell/MatchData.h"
#include "app_shell/config/RemoteConfig.h"
#include "app_shell/host/HostApplication.h"
#include "app_shell/main_scene/MainSceneManager.h"
#include "app_shell/splash/PreloadSceneManager.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/core/Text.h"
#include "engine/input/Input.h"
#include "engine/interface/InputField.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scenes.h"
#include "foundation/RoutineManager.h"
#include "match_data/DataApiManager.h"
#include "match_data/DatabaseManager.h"

namespace orlax {

namespace {

struct Host {
  Ref<OrlaxSDKManager> instance;
  Event<> launched, exited;
  bool wantsExperience = true;
};
ProcessWide<Host> s_host;

bool IsTyping() {
  const auto fields = Scenes::Current().FindAll<InputField>();
  return std::ranges::any_of(fields, [](const auto& p_field) { return p_field->HasFocus(); });
}

}  // namespace

Ref<OrlaxSDKManager> OrlaxSDKManager::Instance() {
  return s_host->instance;
}
Event<>& OrlaxSDKManager::AppLaunchEvent() {
  return s_host->launched;
}
Event<>& OrlaxSDKManager::AppExitEvent() {
  return s_host->exited;
}

std::string OrlaxSDKManager::ParentMatchId() {
  const std::string id = HostApplication::Current().LaunchParameter("ORLAX_SDK_MATCH_ID");
  // The host's own form is checked, before the prefix is rewritten. An empty id passes through
  // everything below and is returned empty.
  if (!id.empty() && !DatabaseManager::IsIdValid(id)) return UnusableId;
  // The length decides how a leading "11" is read: "1101" has four characters and becomes "MS101",
  // while "11001" has five and becomes "MQ001". In the same way "2101" becomes "WS101" and "12001"
  // becomes "WQ001".
  const bool isShort = id.size() <= 4;
  if (isShort && id.starts_with('1')) return "MS" + id.substr(1);
  if (isShort && id.starts_with('2')) return "WS" + id.substr(1);
  if (!isShort && id.starts_with("11")) return "MQ" + id.substr(2);
  if (!isShort && id.starts_with("12")) return "WQ" + id.substr(2);
  return id;
}

std::string OrlaxSDKManager::CountryCode() {
  return ToUpperCase(HostApplication::Current().LaunchParameter("ORLAX_SDK_COUNTRY_CODE"));
}

bool OrlaxSDKManager::IsExperienceWanted() {
  return s_host->wantsExperience;
}

void OrlaxSDKManager::OnWake() {
  if (s_host->instance) {
    Destroy();
  } else {
    s_host->instance = *this;
  }
}

void OrlaxSDKManager::OnStart() {
  const std::string id = HostApplication::Current().LaunchParameter("ORLAX_SDK_MATCH_ID");
  Log::Info("ORLAX_LOGS : Launch Orlax Android (" + id + ")");
}

void OrlaxSDKManager::OnStep() {
  const Input& input = Input::Current();
  const bool launches = input.WentDown(static_cast<Key>('Y')), exits = input.WentDown(static_cast<Key>('N'));
  // The search through the scene's input fields runs only in a step in which one of the keys went
  // down. A letter typed into a field must not launch or exit.
  if ((!launches && !exits) || IsTyping()) return;
  if (launches) LaunchFromMainApp();
  if (exits) ExitApp();
}

void OrlaxSDKManager::LaunchFromMainApp() {
  // Set before the event, because a background scene that is still loading has no listener yet and
  // reads the flag when it starts.
  s_host->wantsExperience = true;
  AppLaunchEvent().Raise();
}

void OrlaxSDKManager::ExitApp() {
  Log::Info("ORLAX_LOGS : Exit Orlax android");
  Screen::Current().Quit();
  AppExitEvent().Raise();
}

void OrlaxSDKManager::OnVideoClicked(const std::string& p_videoId) {
  Log::Info("ORLAX_LOGS : Select video highlights (" + p_videoId + ")");
  HostApplication::Current().Call("setVideo", {p_videoId});
  ExitApp();
}

void OrlaxSDKManager::ClearOnExit() {
  s_host->wantsExperience = false;
  ClearForScene(BackgroundScene);
}

void OrlaxSDKManager::ClearForScene(const std::string& p_scene) {
  MatchListData::Current().MatchToStartWith.reset();
  MainSceneManager::DestroyMatch();
  StartRoutine(OpenCleared(p_scene));
}

// Takes the name by value: the routine goes on after the caller's string may be gone.
Routine OrlaxSDKManager::OpenCleared(std::string p_scene) {
  RoutineManager::Instance()->StopAllRoutines();
  co_await Scenes::Current().LoadAsync(p_scene);
  RemoteConfig::Clear();  // a start that is under way reads it until then
  const auto database = DataApiManager::Instance();
  // The data is cleared only after the new scene has loaded, and a database that is absent or not
  // built yet is left alone.
  if (!database || !database->IsBuiltAndReady()) co_return;
  database->ClearCache(true);
  database->ResetData();
}

void BackgroundSceneForIOSSDKManager::OnWake() {
  if (!PreloadSceneManager::CheckIsReady()) return;
}

void BackgroundSceneForIOSSDKManager::OnStart() {
  if (OrlaxSDKManager::IsExperienceWanted()) return OnAppLaunch();  // again, while this scene was loading
  OrlaxSDKManager::AppLaunchEvent().Add(*this, &BackgroundSceneForIOSSDKManager::OnAppLaunch);
  // The object is kept so that `OnAppLaunch` can switch it on again. After the early return above
  // it stays empty, which is why that method checks it.
  if (const Ref<Camera> camera = Camera::Main()) {
    _camera = camera->Object();
    _camera->SetActive(false);
  }
}

void BackgroundSceneForIOSSDKManager::OnAppLaunch() {
  if (_camera) _camera->SetActive(true);
  Scenes::Current().LoadAsync(NextScene);
}

}  // namespace orlax
