/*
 * Lists the application's scenes as named recipes and holds the functions that fill them.
 * StartScenes gathers the templates for the chosen sport in one shared configuration, which the
 * Preload scene passes to the configuration's loader. Scenes follow each other by name, as the
 * splash screen does with "Summary", so the names in the list and those given to the managers have
 * to agree. The services made in Preload outlive their scene, and the later ones build on that.
 * Leaving the sport out means tennis with its own match view.
 */
#include "screens/StartScenes.h"

#include <utility>

#include "app_shell/ErrorCodeManager.h"
#include "app_shell/LoadingView.h"
#include "app_shell/config/InternalDataManager.h"
#include "app_shell/config/OrlaxConfigManager.h"
#include "app_shell/debug/DebugControls.h"
#include "app_shell/debug/DebugOptionsController.h"
#include "app_shell/host/AppPauseController.h"
#include "app_shell/host/ConnectivityInfoManager.h"
#include "app_shell/host/ExitAppButton.h"
#include "app_shell/host/OrlaxSDKManager.h"
#include "app_shell/main_scene/LoadingMainSceneController.h"
#include "app_shell/main_scene/MainSceneManager.h"
#include "app_shell/main_scene/OrlaxLoadingMatchController.h"
#include "app_shell/main_scene/OrlaxPostLoadingMatchController.h"
#include "app_shell/modes/OrlaxModeManager.h"
#include "app_shell/splash/LoadingSplashScreenManager.h"
#include "app_shell/splash/MatchListSceneManager.h"
#include "app_shell/splash/OrlaxLoadingDatabaseController.h"
#include "app_shell/splash/OrlaxLoadingMatchesController.h"
#include "app_shell/splash/OrlaxLoadingTranslationsController.h"
#include "app_shell/splash/PreloadSceneManager.h"
#include "app_shell/splash/SplashScreenSceneManager.h"
#include "court/CameraController.h"
#include "court/CourtDebugPage.h"
#include "engine/interface/InputField.h"
#include "engine/loop/Waits.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/scene/Scenes.h"
#include "foundation/MetricSystem.h"
#include "foundation/RoutineManager.h"
#include "foundation/cache/TextLoader.h"
#include "foundation/picture/ImageLoader.h"
#include "match_data/DataApiManager.h"
#include "screens/CourtCameras.h"
#include "screens/LoadingScreens.h"
#include "screens/MatchMode.h"
#include "screens/MatchTemplates.h"
#include "screens/Summary.h"
#include "screens/sports/SportMatch.h"
#include "screens/sports/SportTemplates.h"
#include "screens/sports/SportWords.h"
#include "tennis_experience/OrlaxMode3DController.h"
#include "tennis_experience/summary/PostGameSceneController.h"
#include "tennis_experience/summary/PostGameSceneManager.h"
#include "tracked_players/body/Athlete.h"
#include "tracking_api/TrackingApiManager.h"
#include "ui_kit/controls/ResolutionChecker.h"
#include "ui_kit/translations/TranslationsTemplate.h"
#include "venues/ArenaPictures.h"
#include "venues/CrowdPictures.h"
#include "venues/TennisCourtTemplate.h"
#include "venues/pitches/SportPitches.h"

namespace orlax {

namespace {

// Reads the camera templates from the configuration manager, so it can't run before the
// configuration is loaded. That is why BuildPreload passes on its address instead of calling it.
void BuildInitialCamera() {
  auto options = std::make_shared<CameraTypeOptions>();
  options->CameraTemplates = OrlaxConfigManager::CameraTemplates();
  Builder<CameraController>::Build("InitialCamera", options)->ActivateCamera();
}

void BuildFirst() {
  SceneObject::Create("Manager").AddComponent<PrePreloadSceneManager>();
}

// The first part runs at each start, the services only once per process. What belongs to a single
// start has to stand before the early return, and what must exist once behind it.
void BuildPreload(const std::shared_ptr<const RuntimeConfigAsset>& p_config) {
  // On workers, while the database answers
  PrepareAthlete({});
  // Without a started drawing the crowd's pictures are skipped here, and the rest of the scene is
  // built all the same.
  if (Drawing::Current().HasStarted()) CrowdPictures::Prepare();
  SceneObject& manager = SceneObject::Create("Manager");
  manager.AddComponent<ConfigManagerLoader>().RuntimeConfigData = p_config;
  manager.AddComponent<OrlaxPreloadSceneManager>().BuildInitialCamera = &BuildInitialCamera;

  // The services are kept alive across scenes, so a second start finds the old ones. Going on
  // would double them, along with the translations and the exit button.
  if (RoutineManager::Instance()) return;  // the application has started over
  SceneObject& services = SceneObject::Create("Services");
  services.AddComponent<RoutineManager>();
  services.AddComponent<TextLoader>();
  services.AddComponent<ImageLoader>();
  services.AddComponent<DataApiManager>();
  services.AddComponent<TrackingApiManager>();
  services.AddComponent<ErrorCodeManager>();
  services.AddComponent<AppPauseController>();
  services.AddComponent<ResolutionChecker>().CheckResolution();
  services.AddComponent<OrlaxSDKManager>();
  AddCourtDebugPage(services.AddComponent<DebugOptionsController>());
  services.AddComponent<ConnectivityInfoManager>();
  services.AddComponent<BatteryInfos>();
  // From here on the services survive the change to the next scene, which would otherwise destroy
  // them with this one.
  Scenes::Current().KeepAlive(services);
  Scenes::Current().KeepAlive(TranslationsTemplate.Make().Object());
  Scenes::Current().KeepAlive(ExitButton.Make().Object());
}

void BuildDeveloper() {
  using namespace Kit;
  SceneObject& object = SceneObject::Create("Developer");
  SceneObject& screen = ScreenOn(object, 0, Paint::Night);
  SceneObject& column = Column(screen, {.gap = 10, .width = 320});
  PlaceAt(column, Spot::MiddleCentre);
  Text(column, Type::Title).SetText("Remote configuration");
  AddDebugText(column, "The name of its collection ends with");
  auto& manager = object.AddComponent<CustomAppSceneManager>();
  manager.InputField = AddDebugField(column);
  manager.Button = AddDebugButton(column, "Continue");
}

/// Paints while the database answers.
class ArenaPainter final : public Component {
 public:
  // A routine can wait without holding up the frames in which the logo appears.
  void OnStart() override { StartRoutine(Paint()); }

 private:
  static Routine Paint() {
    co_await Seconds(0.3);  // the logo comes first, and room for the first pictures
    // The result isn't used: the call is made early for what it prepares, so that the work doesn't
    // fall into the match's first frames.
    ArenaPictures::Signs();
  }
};

// Creates the loading screen if there is none, then the loaders for database, translations and
// matches, and puts them into the loading manager. The scene's own manager gets that one last and
// goes on to the next scene.
void BuildSplash(std::optional<Sport> p_sport) {
  // The loading screen is kept alive too, so a second pass through the splash screen must not make
  // another.
  if (!LoadingView::IsInitialized()) {
    const LoadingScreenSettings settings = OrlaxConfigManager::LoadingScreen();
    // Both settings have to agree: with the mode "on-boarding" but the override switched off, the
    // ordinary loading screens are shown.
    const bool isOnBoarding = settings.overrideLoadingScreen && settings.loadingScreenMode == "on-boarding";
    Scenes::Current().KeepAlive(
        (isOnBoarding ? &OnBoardingScreens : &LoadingScreens)(p_sport.value_or(Sport::Tennis)).Make().Object());
  }
  SceneObject& object = SceneObject::Create("Manager");
  auto& loading = object.AddComponent<LoadingSplashScreenManager>();
  auto& database = object.AddComponent<OrlaxLoadingDatabaseController>();
  for (const auto& [id, sport] : TeamSportIds) {
    // An empty sport equals none in the list, so the suffix keeps its default for tennis. A team
    // sport sets its own id.
    if (sport == p_sport) database.SportSuffix = id;
  }
  loading.LoadingDatabaseController = database;
  loading.PostLoadingDatabaseController = object.AddComponent<OrlaxPostLoadingDatabaseController>();
  auto& translations = object.AddComponent<OrlaxLoadingTranslationsController>();
  translations.OtherAlphabetLanguages = {"Arabic"};
  // Texts are written for tennis; another sport replaces the words that don't fit it.
  if (p_sport) translations.Replacements = WordsOf(*p_sport);
  loading.LoadingTranslationsController = translations;
  loading.LoadingMatchesController = object.AddComponent<OrlaxLoadingMatchesController>();
  loading.AnalyticsEnabled = false;
  object.AddComponent<ArenaPainter>();
  auto& manager = object.AddComponent<SplashScreenSceneManager>();
  manager.LoadingManager = loading;
  manager.NextScene = "Summary";  // "MatchList" would open the match at once, whether it is over or not
}

void BuildMatchList() {
  SceneObject::Create("Manager").AddComponent<MatchListSceneManager>();
}

// Chooses the function that reads a player from a line-up, as the type of line-up differs by
// sport.
LineupsCoreController::ReadPlayer ReaderOf(Sport p_sport) {
  using namespace LineupsCoreController;
  switch (p_sport) {
    case Sport::Football:
      return &ReadPlayerAs<match::FootballLineup>;
    case Sport::USFootball:
      return &ReadPlayerAs<match::USFootballLineup>;
    case Sport::Basketball:
      return &ReadPlayerAs<match::BasketballLineup>;
    case Sport::Hockey:
      return &ReadPlayerAs<match::HockeyLineup>;
    case Sport::Tennis:
      // Leaves the switch for the return below, which also serves a value outside the enumeration.
      // As there is no default case, a compiler can warn when a new sport isn't handled.
      break;
  }
  return &ReadPlayerAs<match::TennisLineup>;
}

// Creates the match's loaders and managers on one object, then the mode that shows the match.
void BuildMain(MatchView p_view, std::optional<Sport> p_sport) {
  SceneObject& object = SceneObject::Create("Manager");
  auto& loading = object.AddComponent<LoadingMainSceneController>();
  auto& match = object.AddComponent<OrlaxLoadingMatchController>();
  match.ReadPlayer = ReaderOf(p_sport.value_or(Sport::Tennis));
  loading.MatchLoader = match;
  loading.PostMatchLoader = object.AddComponent<OrlaxPostLoadingMatchController>();
  object.AddComponent<MainSceneManager>().LoadingManager = loading;
  object.AddComponent<MainExperienceManager>();
  object.AddComponent<InternalDataManager>();

  // The view counts only if no sport is given. Sport::Tennis passed explicitly is therefore not
  // the same as an empty sport: the line-up is read alike, but the mode comes from MakeSportMode
  // and the view is ignored.
  OrlaxMode& mode = p_sport ? MakeSportMode(*p_sport) : MakeMatchMode(p_view);
  object.AddComponent<OrlaxModeManager>().Modes = {{"3D", mode}};
}

void BuildSummary() {
  PostGameSceneController& view = SummaryScreen.Make();
  SceneObject::Create("Manager").AddComponent<PostGameSceneManager>().PostGameSceneController = view;
}

/// Where the application waits while its host does something else.
void BuildBackground() {
  // Going on with "Splash" passes over Preload, which relies on the services from the first start
  // being still alive.
  SceneObject::Create("Manager").AddComponent<BackgroundSceneForIOSSDKManager>().NextScene = "Splash";
}

}  // namespace

// Recipes run long after this function has returned, so they capture the configuration, the view
// and the sport by value. The configuration is shared, not copied, and is complete before the
// first recipe can see it. Load(0) starts with the first entry, so "First" has to stay in front.
std::vector<SceneRecipe> StartScenes(std::shared_ptr<const ClientAsset> p_client, MatchView p_view,
                                     std::optional<Sport> p_sport) {
  auto config = std::make_shared<RuntimeConfigAsset>();
  config->ClientConfig = std::move(p_client);
  config->SplashScreenTemplates = SplashLogos();
  // Loading screens exist for tennis as for any sport, so the empty sport is resolved here, while
  // the next two lines need the distinction.
  config->LoadingScreenTemplates = OwnLoadingScreens(p_sport.value_or(Sport::Tennis));
  config->TrackingTemplates = p_sport ? SportTrackingTemplates(*p_sport) : MatchTrackingTemplates();
  config->PitchTemplates = p_sport ? SportPitchTemplates() : TennisPitchTemplates();
  // The same cameras serve all sports.
  config->CameraTemplates = CourtCameraTemplates();
  return {{"First", &BuildFirst},         {"Preload", [config] { BuildPreload(config); }},
          {"Developer", &BuildDeveloper}, {"Splash", [p_sport] { BuildSplash(p_sport); }},
          {"MatchList", &BuildMatchList}, {"MainScene", [p_view, p_sport] { BuildMain(p_view, p_sport); }},
          {"Summary", &BuildSummary},     {"BackgroundSceneForIOSSDK", &BuildBackground}};
}

}  // namespace orlax
