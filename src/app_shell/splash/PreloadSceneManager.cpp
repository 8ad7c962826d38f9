/*
 * Prepares what the whole process needs before the splash opens, and lets a developer choose
 * another remote configuration. A process-wide flag says whether the preparation was done, and
 * scenes that depend on it send the application back to scene 0 if not. The custom suffix is kept
 * beside the flag, so it outlives the scene where it was typed and can be read when the
 * configuration's path is built. Scenes are opened by build index, so their order in the build
 * matters.
 */
#include "app_shell/splash/PreloadSceneManager.h"

#include <filesystem>
#include <memory>
#include <utility>

#include "app_shell/LoadingView.h"
#include "app_shell/analytics/KrondoAnalyticsHandler.h"
#include "app_shell/config/OrlaxConfigManager.h"
#include "app_shell/debug/DebugControls.h"
#include "app_shell/debug/DebugOptionsController.h"
#include "app_shell/host/OrlaxSDKManager.h"
#include "engine/core/Error.h"
#include "engine/documents/Json.h"
#include "engine/documents/Record.h"
#include "engine/files/Files.h"
#include "engine/interface/Button.h"
#include "engine/interface/InputField.h"
#include "engine/loop/Waits.h"
#include "engine/render/Screen.h"
#include "foundation/MetricSystem.h"
#include "foundation/SequenceLogger.h"
#include "match_data/TrackingManifests.h"
#include "match_data/Viewer.h"
#include "ui_kit/translations/TranslationsApiManager.h"

namespace orlax {

namespace {

struct Readiness {
  bool isReady = false;
  // Empty until a developer has confirmed a name, which isn't the same as a confirmed empty name.
  std::optional<std::string> customSuffix;
};
ProcessWide<Readiness> s_readiness;

/// What the developer typed last.
struct CustomInfos {
  std::string LastSuffix = "_custom1";
  ORLAX_RECORD(CustomInfos, LastSuffix)
};

std::filesystem::path CustomInfosFile() {
  return Files::PersistentFolder() / "CustomAppInfos.txt";
}

void AddConfigurationPage(SceneObject& p_page) {
  AddDebugText(p_page, "Starts over with another remote configuration.");
  AddDebugButton(Kit::Row(p_page), "Choose one").Clicked.Add([] {
    // The menu is put away first, before the scenes under it are cleared.
    DebugOptionsController::Instance()->SetState(DebugMenuState::Hidden);
    OrlaxSDKManager::Instance()->ClearForScene("Developer");
  });
}

}  // namespace

void PrePreloadSceneManager::OnWake() {
  Scenes::Current().Load(1);
}

bool PreloadSceneManager::CheckIsReady() {
  if (s_readiness->isReady) return true;
  Scenes::Current().Load(0);
  return false;
}

void PreloadSceneManager::OnStart() {
  // Can start before Init because it waits for the flag, which is set last. A subclass's Init has
  // therefore run in full before the next scene is loaded.
  StartRoutine(OpenSplashWhenReady());
  Init();
  s_readiness->isReady = true;
}

Routine PreloadSceneManager::OpenSplashWhenReady() {
  const int index = Object().GetScene().BuildIndex();
  co_await Until([] { return s_readiness->isReady; });
  // Passes over the scene right after this one: from index 1 it opens 3.
  co_await Scenes::Current().LoadAsync(index + 2);
}

void PreloadSceneManager::Init() {
  Screen::Current().SetSleepAllowed(false);
  MetricSystemManager::Initialize();
}

void OrlaxPreloadSceneManager::Init() {
  BuildInitialCamera();
  OfferTrackingManifests();
  SetViewer([] { return Viewer{TranslationsApiManager::CurrentLanguage(), OrlaxSDKManager::CountryCode()}; });
  Analytics::Init(OrlaxConfigManager::AnalyticsConfig(), std::make_unique<KrondoAnalyticsHandler>());
  if (const auto tools = DebugOptionsController::Instance()) {
    tools->AddMenuItem("Configuration", &AddConfigurationPage);
  }
  // The base comes last here, and OnStart sets the ready flag after both.
  PreloadSceneManager::Init();
}

const std::optional<std::string>& CustomAppSceneManager::CustomSuffix() {
  return s_readiness->customSuffix;
}

void CustomAppSceneManager::OnWake() {
  PreloadSceneManager::CheckIsReady();
}

void CustomAppSceneManager::OnStart() {
  Button->Clicked.Add(*this, &CustomAppSceneManager::OnNextSceneClicked);
  CustomInfos infos;
  try {
    // A missing file leaves the default name in place, and so does one that can't be parsed, after
    // a warning.
    if (const auto text = Files::ReadText(CustomInfosFile())) infos = ReadRecord<CustomInfos>(ParseJson(*text));
  } catch (const FormatError& failure) {
    Log::Warning(failure.what());
  }
  InputField->SetText(infos.LastSuffix);
  if (const auto view = LoadingView::Instance()) view->HideLoading();  // it may say that the last one failed
}

void CustomAppSceneManager::OnNextSceneClicked() {
  // The first click takes the flag, so a quick second one can't load the next scene again.
  if (!std::exchange(_canClick, false)) return;
  const std::string suffix = InputField->Text();
  // Set before the file is written, so the choice holds for this run even if the write fails. An
  // empty field counts as a choice too, and selects the default collection.
  s_readiness->customSuffix = suffix;
  try {
    Files::Write(CustomInfosFile(), WriteJson(WriteValue(CustomInfos{suffix})));
  } catch (const Error& failure) {
    Log::Warning(std::string("The next start won't remember the configuration's name: ") + failure.what());
  }
  Scenes::Current().LoadAsync(Object().GetScene().BuildIndex() + 1);
  SequenceLogger::LogInformation("Custom suffix suffix = " + suffix, suffix);
}

}  // namespace orlax
