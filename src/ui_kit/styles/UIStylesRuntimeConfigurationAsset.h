#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/maths/Color.h"
#include "ui_kit/styles/StyleConfiguration.h"

namespace orlax {

class Font;
class Material;
class Texture;

/// A value for one platform and one kind of writing; empty ones mean any.
struct StyleAssetValue {
  std::string Platform;
  std::string Language;
  float Float = 0;
  orlax::Color Color;
  std::shared_ptr<orlax::Texture> Texture = {};
  Ref<orlax::Font> RichTextFont = {};
  Ref<orlax::Font> Font = {};
  std::shared_ptr<orlax::Material> Material = {};
};

/// One named value of the look, such as the colour of the main action.
class StyleAssetInfos {
 public:
  std::string assetName;
  TypeOfAsset assetType = TypeOfAsset::Color;
  TypeOfDependance dependanceType = TypeOfDependance::Nothing;
  std::vector<StyleAssetValue> possibleAssetValues;

  /// The kind and the name: "ColorMain".
  const std::string& AssetId() const;
  /// For the present platform and language, else the one for any; null without either.
  const StyleAssetValue* GetStyleAssetValue() const;
  const StyleAssetValue* TryGetStyleAssetValue(std::string_view p_platform, std::string_view p_language) const;

  // These don't ask for the kind of the asset. Without a value they give the one of a fresh `StyleAssetValue`.
  const orlax::Color& Color() const { return Value().Color; }
  float Float() const { return Value().Float; }
  const std::shared_ptr<orlax::Texture>& Texture() const { return Value().Texture; }
  const Ref<orlax::Font>& RichTextFont() const { return Value().RichTextFont; }
  const Ref<orlax::Font>& Font() const { return Value().Font; }
  const std::shared_ptr<orlax::Material>& Material() const { return Value().Material; }

 private:
  const StyleAssetValue& Value() const;

  mutable std::string _assetId;
};

/// One place of a preset.
struct IgnorableStyleAssetInfos {
  bool ignore = false;
  StyleAssetInfos styleAssetInfos;
};

/// Values that belong to one kind of element, in the order that its readers know.
class StylePresetInfos {
 public:
  std::string presetName;
  TypeOfPreset presetType = TypeOfPreset::Text;
  std::vector<IgnorableStyleAssetInfos> assets;

  const std::string& PresetId() const;
  /// The asset at a place; null when it is ignored or missing.
  const StyleAssetInfos* At(std::size_t p_slot) const;

 private:
  mutable std::string _presetId;
};

/// All styles by their ids. Made from the style file at the first look-up.
class UIStylesRuntimeConfigurationAsset {
 public:
  static bool TryInitInstance();
  static void SetConfig(std::string p_configName, std::vector<StyleAssetInfos> p_assetsOfType,
                        std::vector<StylePresetInfos> p_presetsOfType);

  // Null when there is no such id. Those that begin with `TryGet` say so in the log, with who asked.
  static const StyleAssetInfos* FindAssetStyleOfId(std::string_view p_assetId);
  static const StyleAssetInfos* TryGetAssetStyleOfId(std::string_view p_assetId, const Ref<const Referable>& p_context);
  static const StylePresetInfos* FindPresetStyleOfId(std::string_view p_presetId);
  static const StylePresetInfos* TryGetPresetStyleOfId(std::string_view p_presetId,
                                                       const Ref<const Referable>& p_context);

  /// An asset, else a preset; at most one of the two is there.
  struct AssetOrPreset {
    const StyleAssetInfos* asset = nullptr;
    const StylePresetInfos* preset = nullptr;
    explicit operator bool() const { return asset || preset; }
  };
  static AssetOrPreset TryFindAssetOrPreset(std::string_view p_id, const Ref<const Referable>& p_context);
};

}  // namespace orlax
