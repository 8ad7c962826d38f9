/*
 * Runs two managers without the usual splash before them: one that covers the screen until the
 * match list is loaded, and one that fetches the texts. The first test compares the names of the
 * loaded scenes, the second waits until the translations report ready.
 */
#include "app_shell/MatchData.h"
#include "app_shell/config/OrlaxConfigManager.h"
#include "app_shell/offered/LoadLanguagesManager.h"
#include "app_shell/offered/LoadingMatchListSceneManager.h"
#include "app_shell/splash/MatchListSceneManager.h"
#include "app_shell/splash/PreloadSceneManager.h"
#include "engine/scene/Scenes.h"
#include "support/TestWorld.h"
#include "ui_kit/translations/TranslationsTemplate.h"

namespace orlax {
namespace {

using OfferedScenesTest = TestWorld;

TEST_F(OfferedScenesTest, ASceneCoversTheMatchListUntilItIsThere) {
  // The null pointer merely carries the type T and is never read. What comes back is a function
  // that makes a manager of that type when its scene loads.
  const auto with = []<class T>(T*) { return [] { SceneObject::Create("Manager").AddComponent<T>(); }; };
  // The order counts, because Load(3) below picks "Loading" by its position.
  Scenes::Current().SetBuildList(
      {{"First", with((PrePreloadSceneManager*)nullptr)},
       {"Preload", with((PreloadSceneManager*)nullptr)},
       {"Developer", [] {}},
       {"Loading",
        [] { SceneObject::Create("Manager").AddComponent<LoadingMatchListSceneManager>().ThisScene = "Loading"; }},
       {"MatchList", with((MatchListSceneManager*)nullptr)},
       {"Match", [] {}},
       {"Away", [] {}}});
  // One match is in the list, and it is expected to open on top of the list.
  MatchListData::Current().MatchList = {MatchConfig()};
  Scenes::Current().Load(3);  // as a system may that restores it; the application starts over
  Advance(0.5);
  const auto loaded = [] {
    std::string names;
    for (const Scene* scene : Scenes::Current().Loaded()) names += scene->Name() + " ";
    return names;
  };
  EXPECT_EQ(loaded(), "MatchList Match ");
  Scenes::Current().Load("MatchList");
  Scenes::Current().LoadAsync("Away");  // before the list has opened its match
  Advance(0.5);
  // The list was loaded first and would open its match a little later. That must not add "Match"
  // to the scene that has replaced it.
  EXPECT_EQ(loaded(), "Away ");
}

TEST_F(OfferedScenesTest, ASceneWithoutTheSplashGetsItsTextsFromTheClient) {
  ClientAsset client;
  client.AppConfig.Translations.Path = "http://127.0.0.1:1/texts/";  // nobody is there
  client.AppConfig.Translations.DefaultLanguage = "English";
  client.AppConfig.Translations.AvailableLanguages = {"English"};
  RuntimeConfigAsset config;
  config.ClientConfig = std::make_shared<ClientAsset>(client);
  // The configuration has to be in place before the component that reads its texts from there is
  // created.
  OrlaxConfigManager::Init(std::make_shared<RuntimeConfigAsset>(config));
  TranslationsTemplate.Make();
  SceneObject::Create("Manager").AddComponent<LoadLanguagesManager>();
  // Ready is expected although the download fails, so a failed language must not hold up the
  // start.
  EXPECT_TRUE(AdvanceUntil([] { return TranslationsApiManager::AreTranslationsReady(true, true); }));
  // The logged address is the configured path followed by the folder and the language's file name,
  // and it appears once.
  EXPECT_EQ(CountLog("http://127.0.0.1:1/texts/Translations/EnglishTranslations.txt"), 1);
}

}  // namespace
}  // namespace orlax
