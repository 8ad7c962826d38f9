#pragma once

#include <string>
#include <vector>

#include "engine/documents/Record.h"
#include "engine/maths/Color.h"

// The style file as it is written: every colour, font, size and corner of the application, and the bundles of them that
// belong to one kind of element. Screens read it through UIStylesRuntimeConfigurationAsset, and most of them only know
// the names in Styles.h.
namespace orlax {

/// The names are the beginnings of ids: the colour "Main" is "ColorMain".
enum class TypeOfAsset { Color, Alpha, Texture, Font, RichTextFont, Size, Material, BorderRadius };
ORLAX_ENUM_NAMES(TypeOfAsset, Color, Alpha, Texture, Font, RichTextFont, Size, Material, BorderRadius)

enum class TypeOfPreset { Text, RichText, Image, Button, Material, Graphic, BorderRadiusToken };
ORLAX_ENUM_NAMES(TypeOfPreset, Text, RichText, Image, Button, Material, Graphic, BorderRadiusToken)

/// What a value may differ by.
enum class TypeOfDependance { Nothing, Platform, Language, PlatformAndLanguage };
ORLAX_ENUM_NAMES(TypeOfDependance, Nothing, Platform, Language, PlatformAndLanguage)

namespace UIStyles {

/// Red, green, blue and alpha, each 0 to 1.
struct FourNumbers {
  float x = 1, y = 1, z = 1, w = 1;
  operator Color() const { return {x, y, z, w}; }
  ORLAX_RECORD(FourNumbers, x, y, z, w)
};

/// One value. Which member counts depends on the kind of the asset.
struct AssetInfos {
  FourNumbers color;
  std::string objGUID;  // the name of a font or a shader, or a picture's file beside the style file
  float value = 0;
  ORLAX_RECORD(AssetInfos, color, objGUID, value)
};

struct PlatformAsset {
  std::string platform;
  AssetInfos asset;
  ORLAX_RECORD(PlatformAsset, platform, asset)
};
struct LanguageAsset {
  std::string language;
  AssetInfos asset;
  ORLAX_RECORD(LanguageAsset, language, asset)
};
struct PlatformAndLanguageAsset {
  std::string platform, language;
  AssetInfos asset;
  ORLAX_RECORD(PlatformAndLanguageAsset, platform, language, asset)
};
template <class T>
struct TableOf {
  std::vector<T> assetInfos;
  ORLAX_RECORD(TableOf, assetInfos)
};
using PlatformAssetInfos = TableOf<PlatformAsset>;
using LanguageAssetInfos = TableOf<LanguageAsset>;
using PlatformAndLanguageAssetInfos = TableOf<PlatformAndLanguageAsset>;

struct StyleAsset {
  TypeOfAsset typeOfAsset = TypeOfAsset::Color;
  std::string guid, name;
  bool expanded = true, removing = false;
  TypeOfDependance typeOfDependance = TypeOfDependance::Nothing;
  AssetInfos defaultAssetInfos;
  PlatformAssetInfos platformAssetInfos;
  LanguageAssetInfos languageAssetInfos;
  PlatformAndLanguageAssetInfos platformAndLanguageAssetInfos;
  ORLAX_RECORD(StyleAsset, typeOfAsset, guid, name, expanded, removing, typeOfDependance, defaultAssetInfos,
               platformAssetInfos, languageAssetInfos, platformAndLanguageAssetInfos)
};

/// One place in a preset; what it is for depends on the kind of the preset.
struct PresetInfos {
  bool ignore = false;
  std::string assetId;
  TypeOfAsset assetType = TypeOfAsset::Color;
  std::string assetName;
  AssetInfos defaultAssetInfos;
  ORLAX_RECORD(PresetInfos, ignore, assetId, assetType, assetName, defaultAssetInfos)
};

struct StylePreset {
  TypeOfPreset typeOfPreset = TypeOfPreset::Text;
  std::string guid, name;
  bool expanded = true, removing = false;
  std::vector<PresetInfos> presetInfos;
  ORLAX_RECORD(StylePreset, typeOfPreset, guid, name, expanded, removing, presetInfos)
};

struct StyleAssetsOfType {
  TypeOfAsset typeOfAsset = TypeOfAsset::Color;
  std::vector<StyleAsset> assets;
  ORLAX_RECORD(StyleAssetsOfType, typeOfAsset, assets)
};
struct StylePresetsOfType {
  TypeOfPreset typeOfPreset = TypeOfPreset::Text;
  std::vector<StylePreset> presets;
  ORLAX_RECORD(StylePresetsOfType, typeOfPreset, presets)
};

struct Configuration {
  std::string name, platformsStr, languagesStr;
  std::vector<std::string> platforms, languages;
  std::vector<StyleAssetsOfType> assetsOfType;
  std::vector<StylePresetsOfType> presetsOfType;
  ORLAX_RECORD(Configuration, name, platformsStr, languagesStr, platforms, languages, assetsOfType, presetsOfType)
};

/// Tells where the configuration stands.
struct ConfFile {
  std::string uiStylesPath = "UIStyles.txt";
  std::string appliedConfigurationPath = "Resources/UIStyles/AppliedConfiguration.txt";
  ORLAX_RECORD(ConfFile, uiStylesPath, appliedConfigurationPath)
};

}  // namespace UIStyles

}  // namespace orlax
