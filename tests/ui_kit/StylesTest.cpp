/*
 * Checks that styles are found by id, resolved for the current platform and language, and applied
 * to interface elements. A test usually writes its configuration through the fixture's helper,
 * which works because the asset folder is the test's own folder, and then reads values from the
 * registry or adds style components to elements. The platform and language are set through static
 * calls, so within a test each step starts from what the former one set.
 */
#include "engine/files/Files.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "support/TestFolder.h"
#include "support/TestWorld.h"
#include "ui_kit/offered/StyleComponents.h"
#include "ui_kit/styles/Styles.h"
#include "ui_kit/styles/UIStyleColor.h"
#include "ui_kit/styles/UIStylesAppliedConfiguration.h"

namespace orlax {
namespace {

using Applied = UIStylesAppliedConfiguration;
using Registry = UIStylesRuntimeConfigurationAsset;

constexpr Color Red{1, 0, 0, 1};
constexpr Color Green{0, 1, 0, 1};
constexpr Color Blue{0, 0, 1, 1};

class StylesTest : public TestWorld {
 public:
  StylesTest() { Files::SetAssetFolder(folder.path); }

  /// Writes a style file with these groups.
  void Apply(const std::string& p_assets, const std::string& p_presets = "",
             const std::string& p_path = "Resources/UIStyles/AppliedConfiguration.txt") {
    // This file only names the configuration. The default path starts with Resources/, yet the
    // configuration itself is written without that folder, so the lookup has to drop the prefix to
    // find it.
    Files::Write(folder.path / "UIStyles/UIStylesConfFile.txt", R"({"appliedConfigurationPath": ")" + p_path + "\"}");
    // Both arguments are pasted between brackets, so they must be comma-separated JSON objects; an
    // empty one gives an empty array.
    Files::Write(folder.path / "UIStyles/AppliedConfiguration.txt",
                 R"({"assetsOfType": [)" + p_assets + R"(], "presetsOfType": [)" + p_presets + "]}");
  }

  template <class T>
  T& Element() {
    return CreateElement<T>("Element", nullptr);
  }

  TestFolder folder;
};

// Main covers three cases of a lookup: red by default, green for Android without a language, blue
// for Android with European. Pale has no default and Plain has nothing else. An id puts a word for
// the type before the name, so type 0 makes ColorMain.
const std::string Colors = R"({"typeOfAsset": 0, "assets": [
  {"name": "Main", "defaultAssetInfos": {"color": {"x": 1, "y": 0, "z": 0}}, "typeOfDependance": 3,
   "platformAndLanguageAssetInfos": {"assetInfos": [
     {"platform": "Android", "asset": {"color": {"x": 0, "y": 1, "z": 0}}},
     {"platform": "Android", "language": "European", "asset": {"color": {"x": 0, "y": 0, "z": 1}}}]}},
  {"name": "Pale", "typeOfDependance": 1,
   "platformAssetInfos": {"assetInfos": [{"platform": "Android", "asset": {"color": {"x": 0, "y": 1, "z": 0}}}]}},
  {"name": "Plain", "defaultAssetInfos": {"color": {"x": 0, "y": 1, "z": 0}}}]})";

TEST_F(StylesTest, AnIdIsTheKindAndTheName) {
  EXPECT_FALSE(Registry::TryGetAssetStyleOfId("ColorMain", {}));
  EXPECT_EQ(CountLog("No UIStyles runtime config available"), 1);
  EXPECT_EQ(CountLog("Could not find specified assetID:ColorMain"), 1);

  // Preset types 5 and 4 become the prefixes Graphic and Material. The Wood preset exists but has
  // no entries, which differs from an id that isn't found: only the latter is logged.
  Apply(Colors,
        R"({"typeOfPreset": 5, "presets": [{"name": "text-primary", "presetInfos": [{"assetId": "ColorPlain"}]}]},
                   {"typeOfPreset": 4, "presets": [{"name": "Wood", "presetInfos": []}]})");
  EXPECT_TRUE(Registry::FindAssetStyleOfId("ColorMain")) << "found as soon as there is a file";
  EXPECT_FALSE(Registry::FindAssetStyleOfId("Main"));
  EXPECT_TRUE(Registry::FindPresetStyleOfId("Graphictext-primary"));

  EXPECT_EQ(UIStyleColor("Graphictext-primary").Color(), Green);
  UIStyleColor color(Blue);
  EXPECT_EQ(color.Color(), Blue);
  color.idColorSelected = "MaterialWood";
  EXPECT_EQ(color.Color(), Blue) << "a preset without a colour";
  EXPECT_EQ(CountLog("Could not find 'MaterialWood'"), 0);
  color.idColorSelected = "ColorPlain";
  EXPECT_EQ(color.Color(), Green);
  // An unknown id keeps Green, the last colour found, not the Blue given at construction.
  color.idColorSelected = "ColorNone";
  EXPECT_EQ(color.Color(), Green) << "the last one that was found";
  EXPECT_EQ(CountLog("Could not find 'ColorNone'"), 1);
}

TEST_F(StylesTest, AValueIsThatOfThePlatformAndLanguageOrTheDefault) {
  Apply(Colors);
  const auto main = [] { return Registry::FindAssetStyleOfId("ColorMain")->Color(); };
  EXPECT_EQ(main(), Red);
  Applied::SetPlatformAndLanguage("Android", "European");
  EXPECT_EQ(main(), Blue);
  // Pale has dependance type 1 and its entry names only the platform, so European doesn't matter
  // here. Main has type 3 and needs both to match.
  EXPECT_EQ(Registry::FindAssetStyleOfId("ColorPale")->Color(), Green);
  Applied::SetPlatformAndLanguage("Android", "OtherAlphabet");
  EXPECT_EQ(main(), Red) << "the exact pair or none";
  Applied::SetPlatformAndLanguage("android", "European");
  EXPECT_EQ(main(), Red);
}

TEST_F(StylesTest, ListenersHearOfEachChange) {
  int calls = 0;
  const Applied::Listener listener([&](const std::string&, const std::string&) { ++calls; });
  Applied::RegisterToPlatformAndLanguageChange(listener);
  EXPECT_EQ(calls, 0);
  Applied::SetPlatformAndLanguage("Android", "");
  // Setting the same pair again still notifies the listeners.
  Applied::SetPlatformAndLanguage("Android", "");
  EXPECT_EQ(calls, 2);
  Applied::RegisterToPlatformAndLanguageChange(listener);
  EXPECT_EQ(calls, 3) << "there is a platform already";
  Applied::UnRegisterToPlatformAndLanguageChange(listener);
  // The listener was registered twice and removed once, so one registration is left and the count
  // goes from 3 to 4.
  Applied::SetPlatformAndLanguage("Android", "European");
  EXPECT_EQ(calls, 4);
}

TEST_F(StylesTest, APathOutsideOfTheResourcesIsRefused) {
  // The first path has no Resources folder. The second has one, but its only dot is in a folder
  // name and the file has no extension.
  for (const auto& [path, message] : {std::pair{"UIStyles/A.txt", "must be in resources"},
                                      std::pair{"a.b/Resources/UIStyles/Applied", "is not valid"}}) {
    Apply(Colors, "", path);
    EXPECT_FALSE(Applied::AppliedConfiguration());
    EXPECT_EQ(CountLog(message), 1) << path;
  }
  Files::Write(folder.path / "UIStyles/AppliedConfiguration.txt", "<html>");
  Files::Write(folder.path / "UIStyles/UIStylesConfFile.txt", "{}");
  EXPECT_FALSE(Applied::AppliedConfiguration());
  EXPECT_EQ(CountLog("can't be read"), 1);
}

TEST_F(StylesTest, ComponentsStyleTheirElement) {
  Apply(Colors + R"(, {"typeOfAsset": 5, "assets": [{"name": "Odd", "defaultAssetInfos": {"value": 17.9}}]},
                      {"typeOfAsset": 1, "assets": [{"name": "Half", "defaultAssetInfos": {"value": 0.5}}]})",
        R"({"typeOfPreset": 3, "presets": [
             {"name": "Idle", "presetInfos": [{"assetId": "ColorPlain"}, {"assetId": "AlphaHalf"}, {"ignore": true},
               {"ignore": true}, {"ignore": true}, {"ignore": true}, {"ignore": true}, {"ignore": true}]},
             {"name": "Short", "presetInfos": [{"assetId": "ColorPlain"}]}]},
           {"typeOfPreset": 0, "presets": [
             {"name": "Body", "presetInfos": [{"ignore": true}, {"assetId": "ColorMain"}, {"assetId": "AlphaHalf"},
               {"assetId": "SizeOdd"}]}]})");
  auto& button = Element<Button>();
  const ControlColors before = button.Colors();
  // ButtonShort fills one place where ButtonIdle has eight. Nothing is applied in part: even its
  // one colour is left out.
  button.Object().AddComponent<GetButtonStyle>("ButtonShort");
  EXPECT_EQ(button.Colors(), before) << "a preset that lacks places";
  button.Object().AddComponent<GetButtonStyle>("ButtonIdle");
  EXPECT_EQ(button.Colors().normal, Green.WithAlpha(0.5f));
  EXPECT_EQ(button.Colors().selected, Green.WithAlpha(0.5f));
  EXPECT_EQ(button.Colors().pressed, before.pressed);

  // Colour and alpha come from separate components, so each must leave the other's part alone. If
  // the colour wrote its own alpha of 1, the pass with alpha first would end opaque.
  for (const bool alphaFirst : {true, false}) {
    auto& picture = Element<Picture>();
    if (alphaFirst) picture.Object().AddComponent<GetAlphaStyle>("AlphaHalf");
    picture.Object().AddComponent<GetColorStyle>("ColorPlain");
    if (!alphaFirst) picture.Object().AddComponent<GetAlphaStyle>("AlphaHalf");
    EXPECT_EQ(picture.GetColor(), Green.WithAlpha(0.5f)) << alphaFirst;
  }

  auto& label = Element<Label>();
  label.Object().AddComponent<GetTextStyle>("TextBody");
  // 17.9 is cut to 17, not rounded to 18.
  EXPECT_EQ(label.Format().size, 17);
  EXPECT_EQ(label.Format().maxSize, 17);
  EXPECT_EQ(label.GetColor(), Red.WithAlpha(0.5f));
  Applied::SetPlatformAndLanguage("Android", "European");
  EXPECT_EQ(label.GetColor(), Blue.WithAlpha(0.5f)) << "texts follow the platform and the language";
  label.Object().AddComponent<GetSizeTextStyle>("SizeNone");
  EXPECT_EQ(CountLog("Could not find specified assetID:SizeNone"), 1);
}

}  // namespace
}  // namespace orlax
