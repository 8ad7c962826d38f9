/*
 * Checks where translated texts come from, which text wins when a source lacks one, and how
 * labels, pictures, dropdowns and layouts follow the language. The fixture makes the service from
 * its template; a test then usually sets the project's languages, loads a language from a URL or
 * from the delivered files, and reads the result through Translate or through elements. Loads from
 * the server need AdvanceUntil before anything is checked, while delivered files are ready at
 * once. The service is reached through static calls, so tests that need a fresh start destroy it
 * or reset the state first.
 */
#include <fstream>
#include <set>
#include <sstream>

#include "engine/documents/Json.h"
#include "engine/files/Device.h"
#include "engine/files/Files.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Dropdown.h"
#include "engine/interface/Label.h"
#include "engine/interface/LayoutGroups.h"
#include "engine/interface/Picture.h"
#include "support/HttpTestServer.h"
#include "support/TestFolder.h"
#include "support/TestWorld.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/kit/WarmUp.h"
#include "ui_kit/offered/MivoPhrase.h"
#include "ui_kit/offered/UIAlign.h"
#include "ui_kit/translations/MivoLanguageJSON.h"
#include "ui_kit/translations/MivoLocalizedBehaviour.h"
#include "ui_kit/translations/MivoToken.h"
#include "ui_kit/translations/TranslateNumber.h"
#include "ui_kit/translations/TranslationsExtensions.h"
#include "ui_kit/translations/TranslationsTemplate.h"

namespace orlax {
namespace {

using Translations = TranslationsApiManager;
using Status = Translations::LoadingStatus;
using Type = Translations::FileLocationType;

class TranslationsTest : public TestWorld {
 public:
  // The asset folder is left as it is, so tests that don't set one read the texts the application
  // is delivered with. The persistent folder is the test's own, where kept copies and the list of
  // keys are written.
  TranslationsTest() {
    Files::SetPersistentFolder(folder.path);
    TranslationsTemplate.Make();
    Device().language = "English";
  }
  // The first value is the language to fall back on, the list holds the languages the project
  // offers. A language outside the list is not loaded.
  void SetUpLanguages() { Translations::SetTranslationsConfig({"English", {"English", "French", "Arabic"}}); }
  /// The texts that the application is delivered with.
  void Show(const std::string& p_language) {
    Translations::UpdateCurrentLanguage(p_language, {Type::Relative_To_Streaming_Assets});
  }
  // The object is named after the key only for convenience; the component gets the key explicitly.
  // A label made before any texts are loaded is filled by the next change of language.
  static Label& AddLabel(const std::string& p_key) {
    auto& label = CreateElement<Label>(p_key, nullptr);
    label.Object().AddComponent<MivoLocalizedRichText>().SetTranslationName(p_key);
    return label;
  }

  TestFolder folder;
  HttpTestServer server;
};

// The order is the server, the copy kept from an earlier answer, the delivered file, the scene's
// texts and at last the key itself. An answer counts only if it holds texts: a 200 with an empty
// body, an empty object, HTML or a number as value falls through to the copy.
TEST_F(TranslationsTest, TakesTheFirstPlaceThatHasTexts) {
  const std::string online = R"({"Live": "online"})", kept = R"({"Live": "kept"})", shipped = R"({"Live": "shipped"})";
  const std::string loginPage = "<html>Please log in</html>";
  const struct {
    const char* name;
    HttpTestServer::Reply answer;
    // What is put in each place before the load; an empty string means that no file is written.
    std::string copy, delivered, scene;
    Status status;
    // The text is expected with a capital first letter, as Translate makes it. The copy changes
    // only after a good answer, so a broken copy is passed over but stays on disk.
    std::string text, copyAfterwards;
  } cases[] = {
      {"all there", {.body = online}, kept, shipped, "", Status::LoadedOnline, "Online", online},
      {"server down", {.status = 503, .body = online}, kept, shipped, "", Status::LoadedCache, "Kept", kept},
      {"empty answer", {.body = ""}, kept, shipped, "", Status::LoadedCache, "Kept", kept},
      {"no texts", {.body = "{}"}, kept, shipped, "", Status::LoadedCache, "Kept", kept},
      {"login page", {.body = loginPage}, kept, shipped, "", Status::LoadedCache, "Kept", kept},
      {"a document of another kind",
       {.body = R"({"code": 404})"},
       kept,
       shipped,
       "",
       Status::LoadedCache,
       "Kept",
       kept},
      {"broken copy", {.status = 404}, R"({"Live": )", shipped, "", Status::LoadedLocal, "Shipped", R"({"Live": )"},
      {"only the scene's", {.status = 404}, "", "", R"({"Live": "scene"})", Status::LoadedLocal, "Scene", ""},
      {"nothing", {.status = 404}, "", "", "", Status::Fail, "Live", ""}};
  for (const auto& one : cases) {
    SCOPED_TRACE(one.name);
    // New folders for each case, since a copy kept by one case would otherwise answer for the
    // next.
    TestFolder assets, persistent;
    Files::SetAssetFolder(assets.path);
    Files::SetPersistentFolder(persistent.path);
    const auto copy = persistent.path / "Translations/English";
    if (!one.copy.empty()) Files::Write(copy, one.copy);
    if (!one.delivered.empty()) Files::Write(assets.path / "Translations/EnglishTranslations.txt", one.delivered);
    // The old service still holds the status and texts of the previous case, so it is destroyed at
    // once and a new one made before the scene's texts are put in.
    Scenes::Current().Find<Translations>()->Object().DestroyNow();
    auto& service = TranslationsTemplate.Make();
    service.Object().FindChild("English")->FindComponent<MivoLanguageJSON>()->Source = one.scene;

    server.Answer("/English", one.answer);
    SetUpLanguages();
    // The query differs from that of the case before, so the URL changes each time, while the
    // server answers by the path /English alone.
    Translations::BuildApi({Type::Url, server.Url("/English?" + std::string(one.name).substr(0, 2))});
    ASSERT_TRUE(AdvanceUntil([] { return Translations::TranslationsLoadingStatus() != Status::NotLoaded; }));
    EXPECT_EQ(Translations::TranslationsLoadingStatus(), one.status);
    // Ready means loaded online here: texts from the copy or the delivered file can be shown but
    // don't count.
    EXPECT_EQ(Translations::AreTranslationsReady(false, false), one.status == Status::LoadedOnline);
    EXPECT_EQ(Translate("Live"), one.text);
    // The copy is compared two frames after the load, which leaves time for it to be written. A
    // missing file reads as empty.
    Frame();
    Frame();
    EXPECT_EQ(Files::ReadText(copy).value_or(""), one.copyAfterwards);
  }
}

/// Whoever publishes the texts may have other languages than we, and not all of our keys.
TEST_F(TranslationsTest, FillsWhatAFileLacks) {
  const struct {
    const char* language;
    const char* delivered;  // the text of a key that the file doesn't have
    bool isRightToLeft;
  } cases[] = {{"French", "Suivant", false}, {"German", "Next", false}, {"Hebrew", "Next", true}};
  // English has all three keys, French lacks Live, and German and Hebrew have no file at all.
  TestFolder assets;
  Files::SetAssetFolder(assets.path);
  Files::Write(assets.path / "Translations/EnglishTranslations.txt",
               std::string(R"({"Live": "Live", "Next": "Next", "Back": "Go back"})"));
  Files::Write(assets.path / "Translations/FrenchTranslations.txt",
               std::string(R"({"Next": "Suivant", "Back": "Go back"})"));
  for (const auto& one : cases) {
    SCOPED_TRACE(one.language);
    Device().language = one.language;
    // Null and an empty text both count as lacking. For German, Next has no German file to come
    // from and is taken from the English one, although the project's fallback is French, which
    // would give Suivant.
    const std::string file = R"({"Live": "theirs", "Next": null, "Back": ""})";  // as translators get it
    server.Answer(std::string("/") + one.language, {.body = file});
    Translations::SetTranslationsConfig({"French", {"French", "German", "Hebrew"}});
    Translations::UpdateCurrentLanguage(one.language, {Type::Url, server.Url(std::string("/") + one.language)});
    ASSERT_TRUE(AdvanceUntil([] { return Translations::AreTranslationsReady(false, false); }));
    // Hebrew texts keep their first letter as it is; the capital is only for languages written
    // from left to right.
    EXPECT_EQ(Translate("Live"), one.isRightToLeft ? "theirs" : "Theirs");
    EXPECT_EQ(Translate("Next"), one.delivered);
    EXPECT_EQ(Translate("Back"), "Go back");
    EXPECT_EQ(Translations::CurrentLanguageIsRTL(), one.isRightToLeft);
  }
}

// Postmatch_Defeat and Postmatch_Defeats stand in for each other. If the service sends only the
// second, its text serves for the first, unless the delivered file of the same language has the
// first: French therefore gives Battent and not Domine. With neither key served in Dutch, the
// English text is used.
TEST_F(TranslationsTest, APairWinsInTheLanguageOfTheService) {
  Translations::SetTranslationsConfig({"English", {"English", "French", "Dutch"}});
  const struct {
    const char *language, *served, *text;
  } cases[] = {{"Dutch", R"({"Postmatch_Defeats": "verslaat"})", "Verslaat"},
               {"Dutch", R"({"Postmatch_Defeats": "verslaat", "Postmatch_Defeat": "verslaan"})", "Verslaan"},
               {"Dutch", R"({"Next": "Volgende"})", "Defeat"},
               {"French", R"({"Postmatch_Defeats": "domine"})", "Battent"}};
  // Three cases in a row are Dutch, so each gets a path of its own, from /1 to /4.
  int place = 0;
  for (const auto& [language, served, text] : cases) {
    const std::string path = "/" + std::to_string(++place);
    server.Answer(path, {.body = served});
    // Going back to English first makes each case a real change of language, even from Dutch to
    // Dutch. The reload below then asks the service again instead of relying on Dutch texts from
    // an earlier case.
    Translations::UpdateCurrentLanguage("English", {Type::Relative_To_Streaming_Assets});
    Translations::UpdateCurrentLanguage(language, {Type::Url, server.Url(path)});
    Translations::ClearAndReloadTranslations();
    ASSERT_TRUE(AdvanceUntil([] { return Translations::AreTranslationsReady(false, false); }));
    EXPECT_EQ(Translate("Postmatch_Defeat"), text) << language << ", " << served;
  }
}

TEST_F(TranslationsTest, ASportHasItsOwnWordsUnlessTheServiceHas) {
  TestFolder assets;
  Files::SetAssetFolder(assets.path);
  const std::string delivered = R"({"Pause": "Half-time", "Intermission": "Intermission", "Next": "Next"})";
  Files::Write(assets.path / "Translations/EnglishTranslations.txt", delivered);
  SetUpLanguages();
  // Pause is to show the text of Intermission. The service overrules this only with a text that
  // differs from the delivered one: a served Half-time is taken for a mere copy and replaced,
  // while Break is kept.
  Translations::SetReplacements({{"Pause", "Intermission"}});
  const struct {
    const char* name;
    std::string served, text;
  } cases[] = {{"copied", delivered, "Intermission"},
               {"lacks it", R"({"Next": "On"})", "Intermission"},
               {"other", R"({"Pause": "Break"})", "Break"}};
  for (const auto& one : cases) {
    server.Answer("/English", {.body = one.served});
    Translations::BuildApi({Type::Url, server.Url("/English?" + std::string(one.name).substr(0, 3))});
    ASSERT_TRUE(AdvanceUntil([] { return Translations::AreTranslationsReady(false, false); }));
    EXPECT_EQ(Translate("Pause"), one.text) << one.name;
  }
}

TEST_F(TranslationsTest, AChangeOfLanguageChangesEveryTextAtOnce) {
  SetUpLanguages();
  Label& retry = AddLabel("Retry_Btn");
  Label& hidden = AddLabel("Live");
  std::vector<std::string> changes;
  // Translating inside the notice shows that the new texts are in place before listeners are
  // called.
  MivoLocalization::OnLocalizationChanged().Add([&] { changes.push_back(Translate("Retry_Btn")); });
  Show("English");
  EXPECT_EQ(retry.Text(), "Try again");
  // An inactive label misses the change to Arabic and has to catch up when it is activated again.
  hidden.Object().SetActive(false);
  Show("Arabic");
  EXPECT_EQ(retry.Text(), "إعادة المحاولة");
  EXPECT_TRUE(retry.Format().rightToLeft);
  EXPECT_TRUE(Translations::CurrentLanguageIsRTL());
  EXPECT_EQ(changes, (std::vector<std::string>{"Try again", "إعادة المحاولة"})) << "one notice, with the new texts";
  hidden.Object().SetActive(true);
  EXPECT_EQ(hidden.Text(), "مباشر");
  Show("French");
  EXPECT_EQ(retry.Text(), "Réessayer");
  EXPECT_FALSE(retry.Format().rightToLeft);

  // A language that can't be had changes nothing, and may be had later.
  Files::SetAssetFolder(folder.path);
  // From here the asset folder is one without delivered texts, so only the server or texts already
  // loaded can answer.
  const auto hasAnswer = [] { return Translations::TranslationsLoadingStatus() != Status::NotLoaded; };
  // German is not in the project's list, so it isn't even requested: the single request counted
  // below is the one for English.
  Translations::UpdateCurrentLanguage("German", {Type::Url, server.Url("/German")});
  EXPECT_EQ(retry.Text(), "Réessayer");
  Translations::UpdateCurrentLanguage("English", {Type::Url, server.Url("/English")});
  ASSERT_TRUE(AdvanceUntil(hasAnswer));
  EXPECT_EQ(Translations::TranslationsLoadingStatus(), Status::Fail);
  EXPECT_EQ(retry.Text(), "Try again") << "its former texts still serve";
  Advance(1);
  EXPECT_EQ(server.Requests().size(), 1u) << "nobody asks by himself again";
  // An answer on the server alone changes nothing after a failure; it takes an explicit reload to
  // fetch it.
  server.Answer("/English", {.body = R"({"Retry_Btn": "once more"})"});
  Translations::ClearAndReloadTranslations();
  ASSERT_TRUE(AdvanceUntil(hasAnswer));
  EXPECT_EQ(retry.Text(), "Once more");
}

// The device's language wins if the project offers it, otherwise the fallback does. With no
// languages and no fallback configured, the result is English.
TEST_F(TranslationsTest, ChoosesALanguageOfTheProject) {
  const struct {
    const char* device;
    std::vector<std::string> project;
    const char* fallback;
    const char* chosen;
  } cases[] = {{"French", {"English", "French"}, "English", "French"},
               {"French", {"English"}, "English", "English"},
               {"Klingon", {"English", "Arabic"}, "Arabic", "Arabic"},
               {"French", {}, "", "English"}};
  for (const auto& one : cases) {
    // The reset comes first, because the service and the device's language have to be set up again
    // after it. The language is then set before the configuration, as the choice is read directly
    // afterwards.
    ResetProcessWideState();
    TranslationsTemplate.Make();
    Device().language = one.device;
    Translations::SetTranslationsConfig({one.fallback, one.project});
    EXPECT_EQ(Translations::CurrentLanguage(), one.chosen) << one.device;
  }
}

TEST_F(TranslationsTest, TokensTakeThePlaceOfTheirNames) {
  SetUpLanguages();
  Show("English");
  MivoLocalization::SetToken("player", "Åsa");
  // The value of a dynamic token is a key that is translated itself, so Live becomes En direct in
  // French. A plain token such as player is put in unchanged.
  MivoLocalization::SetDynamicToken("state", "Live");
  // A name nobody knows keeps its braces, so the gap is visible. An empty name, a stray closing
  // brace and an unclosed name at the end vanish, and a doubled opening brace leaves the name as
  // plain text.
  const struct {
    const char* text;
    const char* shown;
  } cases[] = {{"{player} serves", "Åsa serves"}, {"{nobody} serves", "{nobody} serves"}, {"{} serves", " serves"},
               {"a} serves", "a serves"},         {"{{player} serves", "player serves"},  {"serves {pla", "serves "},
               {"{player}, {state}", "Åsa, Live"}};
  for (const auto& one : cases) EXPECT_EQ(MivoLocalization::FormatText(one.text), one.shown);

  Label& label = AddLabel("");
  // The fallback text is set before the unknown key, and its tokens are replaced like those of a
  // translation. Setting a token later updates the label without a new load.
  label.GetComponent<MivoLocalizedRichText>()->FallbackText = "{player}: {state}";
  label.GetComponent<MivoLocalizedRichText>()->SetTranslationName("unknown");
  MivoLocalization::SetToken("player", "Ann");
  EXPECT_EQ(label.Text(), "Ann: Live");
  Show("French");
  EXPECT_EQ(label.Text(), "Ann: En direct");
}

TEST_F(TranslationsTest, KeysWithoutATextStandForThemselves) {
  SetUpLanguages();
  Show("English");
  EXPECT_EQ(Translate("match_over"), "Match_over");
  EXPECT_EQ(Translate("match_over", "over"), "Over");
  // The name of the object is the key of its phrase. The text is wrapped in std::string because
  // entries can be sprites as well.
  SceneObject::Create("silence").AddComponent<MivoPhrase>().AddEntry("English", std::string());
  Frame();
  EXPECT_EQ(Translate("silence", "nobody"), "Nobody") << "its text is empty";
  // A language's name comes from its key in the current texts if there is one, which is why the
  // requested German name is passed over. Without a key the name is given in the second language,
  // and it is empty if none is known.
  EXPECT_EQ(Translations::TranslateLanguage("French", "German"), "Français") << "there is a key";
  EXPECT_EQ(Translations::TranslateLanguage("German", "Italian"), "Tedesco");
  EXPECT_EQ(Translations::TranslateLanguage("Dutch", "Italian"), "");
  Show("Arabic");
  EXPECT_EQ(Translate("match_over"), "match_over");
  Show("French");
  EXPECT_EQ(Translate("Live"), "En direct");
  MivoLocalization::Instance()->SetEnabled(false);
  EXPECT_EQ(Translate("Live"), "Live") << "nobody translates now";
  MivoLocalization::Instance()->SetEnabled(true);
  // After being enabled again, the localization needs a frame before it translates.
  Frame();
  EXPECT_EQ(Translate("Live"), "En direct");
}

TEST_F(TranslationsTest, ScoresKeepTheirOrderInArabic) {
  SetUpLanguages();
  Show("Arabic");
  Label& label = CreateElement<Label>("Score", nullptr);
  // U+2066 and U+2069 isolate a run from left to right, without which the two sides of a score
  // could swap within Arabic text. Only digits joined by a sign are wrapped: 6-4, 12:30 and 6 - 4,
  // but not a lone 15 or the dash between words. Texts without Arabic letters are left alone and
  // run left to right even in Arabic.
  const struct {
    const char* text;
    bool rightToLeft;
    const char* shown;
  } cases[] = {{"النتيجة 6-4", true, "النتيجة \u20666-4\u2069"},
               {"12:30 اليوم", true, "\u206612:30\u2069 اليوم"},
               {"6 - 4، 15", true, "\u20666 - 4\u2069، 15"},
               {"Åsa - مباشر", true, "Åsa - مباشر"},
               {"6-4", false, "6-4"},
               {"Hana <3", false, "Hana <3"}};
  for (const auto& one : cases) {
    Write(label, one.text);
    EXPECT_EQ(label.Text(), one.shown);
    EXPECT_EQ(label.Format().rightToLeft, one.rightToLeft) << one.text;
  }
  Show("English");
  Write(label, "Live مباشر");
  EXPECT_FALSE(label.Format().rightToLeft) << "a text of both scripts goes the way of the language";
}

TEST_F(TranslationsTest, UnitsStandWhereTheyAreReadAfterTheNumber) {
  SetUpLanguages();
  // The row keeps its order in either direction of writing, so any move of the unit is the work of
  // WriteUnit.
  SceneObject& row = Kit::Row(SceneObject::Create("Canvas").AddComponent<Canvas>(), {.keepsSides = true});
  Label& number = Kit::Text(row, orlax::Type::Strong);
  Label& unit = Kit::Text(row, orlax::Type::Strong);
  number.SetText("24");
  const struct {
    const char *language, *unit, *shown;
    bool isLeft;
  } cases[] = {{"English", "km/h", "km/h", false}, {"Arabic", "km/h", "كم/س", true}, {"Arabic", "%", "%", false}};
  // The same label is used throughout: the Arabic km/h puts it left of the number, and the percent
  // sign, which isn't translated, has to bring it back. Positions are valid only after the frame
  // has laid out the row.
  for (const auto& one : cases) {
    Show(one.language);
    WriteUnit(unit, one.unit);
    Frame();
    EXPECT_EQ(unit.Text(), one.shown);
    EXPECT_EQ(unit.Object().Position().x < number.Object().Position().x, one.isLeft) << one.shown;
  }
}

TEST_F(TranslationsTest, NamesStandWhereTheLanguageNeedsThem) {
  SetUpLanguages();
  Show("English");
  EXPECT_EQ(WithNames(Translate("Postmatch_Defeats", {}, false), "Ann", "Bea"), "Ann defeats Bea");
  Show("Arabic");
  // In Arabic the first name stands after the opening word and not at the start, so names can't
  // simply be joined around the text.
  EXPECT_EQ(WithNames(Translate("Postmatch_Defeats"), "Ann", "Bea"), "فوز Ann على Bea");
  EXPECT_EQ(WithNames(Translate("Timeline_Winner_Match"), "Ann"), "فوز Ann بالمباراة");
}

TEST_F(TranslationsTest, ListsTheKeysInUse) {
  const auto list = folder.path / "Translations.txt";
  Frame();
  Translate("Before");
  // Longer than the 5.1 that suffices below, so the missing file is due to the switch being off
  // and not to waiting too briefly.
  Advance(6);
  EXPECT_FALSE(Files::ReadText(list));

  // The switch outlives the service: it is set first, and the service made afterwards writes the
  // list.
  Translations::OnWriteTranslationsButtonClicked(true);
  Scenes::Current().Find<Translations>()->Object().DestroyNow();
  TranslationsTemplate.Make();
  Frame();
  WarmUpScreens();  // which nobody reads
  // Only Live and Retry_Btn look like keys. Numbers, texts with spaces or slashes, a dash, an
  // empty text and a name that starts with digits are left out, and the second Live adds no entry.
  for (const char* key : {"Live", "Retry_Btn", "Live", "12345", "3.5", "two words", "a/b", "-", "", "17_LastName"}) {
    Translate(key);
  }
  Advance(5.1);
  EXPECT_EQ(ParseJson(Files::ReadText(list).value_or("null")), Value::Map({{"Live", ""}, {"Retry_Btn", ""}}));
}

/// A text that a translator has forgotten shows its key to somebody.
TEST_F(TranslationsTest, TheDeliveredTextsAreComplete) {
  std::map<std::string, Value> files;
  for (const std::string language : {"English", "French", "Arabic"}) {
    files[language] =
        ParseJson(*Files::ReadText(Files::AssetFolder() / "Translations" / (language + "Translations.txt")));
  }
  // Each file is compared with every other in both directions, so a key that only French lacks is
  // found when French is checked against English. Comparing a file with itself still finds values
  // that aren't texts, such as null. An empty text is allowed if it is empty in all languages.
  for (const auto& [language, file] : files) {
    for (const auto& [other, otherFile] : files) {
      for (const auto& [key, text] : otherFile.Members()) {
        EXPECT_EQ(file[key].IsText(), true) << key << " is missing in " << language;
        EXPECT_EQ(file[key] == "", text == "") << key << " is empty in one of " << language << " and " << other;
      }
    }
  }
}

TEST_F(TranslationsTest, PicturesAndOptionsFollowTheLanguageToo) {
  SetUpLanguages();
  // There are no textures, so the sprites are told apart by their pixels per unit.
  const auto flag = [](float p_size) { return Sprite{.texture = nullptr, .pixelsPerUnit = p_size}; };
  auto& phrase = SceneObject::Create("Flag").AddComponent<MivoPhrase>();
  phrase.AddEntry("French", flag(33));
  phrase.AddEntry("English", flag(44));
  const auto add = [&](const char* p_key) -> const Picture& {
    auto& picture = CreateElement<Picture>(p_key, nullptr);
    // The sprite is set before the component is added, since this first picture is what the
    // component returns to when its key has no sprite.
    picture.SetSprite(flag(1));
    picture.Object().AddComponent<MivoLocalizedImage>().SetTranslationName(p_key);
    return picture;
  };
  const Picture &known = add("Flag"), &text = add("Live");
  auto& options = CreateElement<Dropdown>("Options", nullptr);
  auto& localized = options.Object().AddComponent<MivoLocalizedDropdown>();
  options.SetOptions({"", "", "", "its own"});
  // Each entry is a key with an optional fallback. The key none has no text, so its fallback {x}
  // is shown, braces included as no such token exists. The fourth option has no entry and keeps
  // its own text.
  localized.SetOptions({{"Live"}, {"Replay_Next_Point"}, {"none", "{x}"}});

  Show("French");
  EXPECT_EQ(known.GetSprite().pixelsPerUnit, 33);
  EXPECT_EQ(text.GetSprite().pixelsPerUnit, 1) << "a text is no picture";
  EXPECT_EQ(options.Options().front(), "En direct");
  Show("English");
  EXPECT_EQ(known.GetSprite().pixelsPerUnit, 44);
  EXPECT_EQ(options.Options(), (std::vector<std::string>{"Live", "Next point", "{x}", "its own"}));
  // Without the English entry the picture doesn't borrow the French 33 but goes back to 1.
  phrase.RemoveTranslation("English");
  Advance(0.1);
  EXPECT_EQ(known.GetSprite().pixelsPerUnit, 1) << "as it was at the start";
}

TEST_F(TranslationsTest, PhrasesOfAStoreCountUntilTheSceneHasItsOwn) {
  SetUpLanguages();
  SceneObject& store = SceneObject::Create("Store");
  // The store is inactive, so its phrases and its token count for nothing until it is added as a
  // template.
  store.SetActive(false);
  for (const char* name : {"Greeting", "Farewell"}) {
    SceneObject::Create(name, &store).AddComponent<MivoPhrase>().AddEntry("English", std::string("stored {who}"));
  }
  SceneObject::Create("who", &store).AddComponent<MivoToken>().SetConstantValue("Ann");
  MivoPhrase::AddPhrase("Greeting")->AddEntry("English", std::string("hello {who}"));
  Show("English");
  EXPECT_EQ(Translate("Farewell"), "Farewell");
  MivoLocalization::AddTemplate(store);
  Frame();
  EXPECT_EQ(Translate("Farewell"), "Stored Ann");
  // The scene's own phrase wins over the stored one, yet its token who is still filled from the
  // store.
  EXPECT_EQ(Translate("Greeting"), "Hello Ann");
  store.DestroyNow();
  // The texts are collected anew, which drops those of the destroyed store.
  MivoLocalization::UpdateTranslations(true);
  EXPECT_EQ(Translate("Farewell"), "Farewell");
}

TEST_F(TranslationsTest, ElementsChangeSidesWithTheDirectionOfWriting) {
  SetUpLanguages();
  SceneObject& canvas = SceneObject::Create("Canvas").AddComponent<Canvas>().Object();
  Rectangle& place = CreateRectangle("Place", &canvas);
  place.SetAnchors({0.2f, 0});
  place.SetPivot({0, 0.5f});
  place.SetAnchoredPosition({7, 3});
  place.Object().AddComponent<AnchorAlign>();
  auto& label = CreateElement<Label>("Label", &canvas);
  label.SetAlignment({TextRow::Top, TextColumn::Left});
  label.SetMargins({10, 0, 30, 0});
  label.Object().AddComponent<TextAlign>();
  // The flag is set while the template is built, so each copy starts with it and keeps its margins
  // from the first change on.
  const Template<TextAlign> figure("Figure", [](SceneObject& p_root, TextAlign& p_align) {
    p_root.AddComponent<Label>().SetMargins({10, 0, 30, 0});
    p_align._ChangeMargins = false;
  });
  const Label& pinned = *figure(canvas).GetComponent<Label>();
  SceneObject& row = CreateRectangle("Row", &canvas).Object();
  auto& group = row.AddComponent<HorizontalGroup>();
  group.SetChildAlignment(ChildAlignment::LowerLeft);
  row.AddComponent<HorizontalLayoutAlign>();
  for (const char* name : {"1", "2", "3"}) CreateRectangle(name, &row);

  // Puts all that should be mirrored into one line: anchors, pivot and position, then the label's
  // column and margins, then the group's alignment and the order of its children.
  const auto seen = [&] {
    std::ostringstream text;
    text << place.AnchorMin().x << " " << place.AnchorMax().x << " " << place.Pivot().x << " "
         << place.AnchoredPosition().x << ", " << static_cast<int>(label.Format().alignment.column) << " "
         << label.Format().margins.left << " " << label.Format().margins.right << ", " << NameOf(group.ChildAlignment())
         << " " << row.Child(0).Name() << row.Child(1).Name() << row.Child(2).Name();
    return text.str();
  };
  Show("English");
  const std::string before = seen();
  EXPECT_EQ(before, "0.2 0.2 0 7, 0 10 30, LowerLeft 123");
  // Anchors become 1 - 0.2 = 0.8, the pivot 1 - 0 = 1 and the position -7; margins 10 and 30
  // change places and the children are reversed. The second round shows that changes don't add up
  // and that English restores the exact start.
  for (int i = 0; i < 2; ++i) {
    Show("Arabic");
    EXPECT_EQ(seen(), "0.8 0.8 1 -7, 2 30 10, LowerRight 321");
    EXPECT_EQ(pinned.Format().margins.left, 10) << "it was told to keep them";
    Show("English");
    EXPECT_EQ(seen(), before);
  }
}

}  // namespace
}  // namespace orlax
