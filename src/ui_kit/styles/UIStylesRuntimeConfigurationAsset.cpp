/*
 * Builds the registry of styles from the applied configuration and answers look-ups by id. The
 * first look-up with an id that isn't empty loads it: assets are made first, then the presets,
 * whose places copy the assets they name. Found entries are remembered by id, as pointers into the
 * registry's own lists. Which of an asset's values counts is decided anew at each reading, so a
 * change of platform or language needs no rebuild.
 */
#include "ui_kit/styles/UIStylesRuntimeConfigurationAsset.h"

#include <algorithm>
#include <map>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/files/Files.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/text/Font.h"
#include "ui_kit/styles/UIStylesAppliedConfiguration.h"

namespace orlax {

namespace {

// The dictionaries point into the two vectors, so these must not grow, shrink or be reordered
// while entries are remembered. SetConfig replaces all of it together.
struct Registry {
  bool isLoaded = false;
  std::string configName;
  std::vector<StyleAssetInfos> assetsOfType;
  std::vector<StylePresetInfos> presetsOfType;
  // Those found so far.
  std::map<std::string, const StyleAssetInfos*, std::less<>> assetInfosDictionary;
  std::map<std::string, const StylePresetInfos*, std::less<>> presetInfosDictionary;
};
ProcessWide<Registry> s_registry;

// --- From the style file to the registry

std::shared_ptr<Texture> ReadTexture(const std::string& p_file) {
  const auto bytes = Files::ReadBytes(Files::AssetFolder() / "UIStyles" / p_file);
  // A missing file and one that can't be decoded end alike, with an error in the log and a null
  // texture.
  const auto image = bytes ? Image::Decode(*bytes) : std::nullopt;
  if (image) return std::make_shared<Texture>(*image);
  Log::Error("UIStyles : there is no picture " + p_file);
  return {};
}

// The number and the colour are copied whatever the kind; objGUID is only resolved for the kinds
// that need a font, a picture or a material. Without platform and language the result is a value
// for any.
StyleAssetValue ValueOf(const UIStyles::AssetInfos& p_infos, TypeOfAsset p_type, std::string p_platform = {},
                        std::string p_language = {}) {
  StyleAssetValue value{std::move(p_platform), std::move(p_language), p_infos.value, p_infos.color};
  if (p_infos.objGUID.empty()) return value;
  switch (p_type) {
    case TypeOfAsset::Font:
      value.Font = Font::Find(p_infos.objGUID);
      break;
    case TypeOfAsset::RichTextFont:
      value.RichTextFont = Font::Find(p_infos.objGUID);
      break;
    case TypeOfAsset::Texture:
      value.Texture = ReadTexture(p_infos.objGUID);
      break;
    case TypeOfAsset::Material:
      value.Material = Material::Create(p_infos.objGUID);
      break;
    default:
      break;
  }
  return value;
}

// The kind comes from the group that the asset stands in, not from the asset's own typeOfAsset,
// and it decides how the id begins.
StyleAssetInfos AssetOf(const UIStyles::StyleAsset& p_asset, TypeOfAsset p_type) {
  StyleAssetInfos asset;
  asset.assetName = p_asset.name;
  asset.assetType = p_type;
  asset.dependanceType = p_asset.typeOfDependance;
  auto& values = asset.possibleAssetValues;
  // The default goes in first, with empty platform and language. It is what GetStyleAssetValue
  // falls back to, and it hides a later entry that leaves both empty too.
  values.push_back(ValueOf(p_asset.defaultAssetInfos, p_type));
  // Only the table that fits the dependence is read; entries in the others are passed over, even
  // if they are filled.
  switch (p_asset.typeOfDependance) {
    case TypeOfDependance::Nothing:
      break;
    case TypeOfDependance::Platform:
      for (const auto& own : p_asset.platformAssetInfos.assetInfos) {
        values.push_back(ValueOf(own.asset, p_type, own.platform));
      }
      break;
    case TypeOfDependance::Language:
      for (const auto& own : p_asset.languageAssetInfos.assetInfos) {
        values.push_back(ValueOf(own.asset, p_type, {}, own.language));
      }
      break;
    case TypeOfDependance::PlatformAndLanguage:
      for (const auto& own : p_asset.platformAndLanguageAssetInfos.assetInfos) {
        values.push_back(ValueOf(own.asset, p_type, own.platform, own.language));
      }
      break;
  }
  return asset;
}

/// The asset that the place names, else a nameless one with the place's own value.
IgnorableStyleAssetInfos SlotOf(const UIStyles::PresetInfos& p_slot, const std::vector<StyleAssetInfos>& p_assets,
                                const std::string& p_preset) {
  IgnorableStyleAssetInfos slot;
  slot.ignore = p_slot.ignore;
  // An ignored place is kept, though empty, so that the places after it keep their numbers.
  if (slot.ignore) return slot;
  const auto named = std::ranges::find(p_assets, p_slot.assetId, &StyleAssetInfos::AssetId);
  if (named != p_assets.end()) {
    // This is a copy with all its values, so the place still follows platform and language, but
    // not later changes to the asset in the list.
    slot.styleAssetInfos = *named;
    return slot;
  }
  // A place without an id is meant to have its own value, so only an id that isn't found is an
  // error. Both go on with the place's own value.
  if (!p_slot.assetId.empty())
    Log::Error("UIStyles : " + p_preset + " names " + p_slot.assetId + ", which isn't there");
  slot.styleAssetInfos.assetName = p_slot.assetName;
  slot.styleAssetInfos.assetType = p_slot.assetType;
  // The dependence stays Nothing, so this one value holds for every platform and language.
  slot.styleAssetInfos.possibleAssetValues.push_back(ValueOf(p_slot.defaultAssetInfos, p_slot.assetType));
  return slot;
}

// Looks in the dictionary first, then goes through the list, and remembers what it finds there.
// The member pointers let assets and presets share this code. Where two entries have the same id,
// the first in the list wins.
template <class T>
const T* Find(std::string_view p_id, std::map<std::string, const T*, std::less<>> Registry::*p_known,
              std::vector<T> Registry::*p_list, const std::string& (T::*p_idOf)() const) {
  // An empty id returns before anything is loaded.
  if (p_id.empty()) return nullptr;
  // While loading fails, each look-up tries again and logs the error again.
  if (!s_registry->isLoaded && !UIStylesRuntimeConfigurationAsset::TryInitInstance()) return nullptr;
  auto& known = (*s_registry).*p_known;
  if (const auto place = known.find(p_id); place != known.end()) return place->second;
  const std::vector<T>& list = (*s_registry).*p_list;
  const auto found = std::ranges::find(list, p_id, p_idOf);
  // Misses aren't remembered, so an unknown id costs a walk through the whole list each time.
  if (found == list.end()) return nullptr;
  known.emplace(p_id, &*found);
  return &*found;
}

}  // namespace

// --- StyleAssetInfos, StylePresetInfos

const std::string& StyleAssetInfos::AssetId() const {
  // Made at the first call and then kept, also in copies. The name and the kind must be set before
  // that, for later changes to them don't reach the id.
  if (_assetId.empty()) _assetId = NameOf(assetType) + assetName;
  return _assetId;
}

// Both must match exactly. An empty platform or language finds only entries that leave it empty;
// it doesn't stand for any here.
const StyleAssetValue* StyleAssetInfos::TryGetStyleAssetValue(std::string_view p_platform,
                                                              std::string_view p_language) const {
  const auto found = std::ranges::find_if(possibleAssetValues, [&](const StyleAssetValue& p_value) {
    return p_value.Language == p_language && p_value.Platform == p_platform;
  });
  return found == possibleAssetValues.end() ? nullptr : &*found;
}

const StyleAssetValue* StyleAssetInfos::GetStyleAssetValue() const {
  using Applied = UIStylesAppliedConfiguration;
  const bool byPlatform =
      dependanceType == TypeOfDependance::Platform || dependanceType == TypeOfDependance::PlatformAndLanguage;
  const bool byLanguage =
      dependanceType == TypeOfDependance::Language || dependanceType == TypeOfDependance::PlatformAndLanguage;
  // A dimension that the asset doesn't depend on is asked for as empty, as its entries are stored.
  // For an asset that differs by language only, platform "A" and language "B" ask for "" and "B".
  const StyleAssetValue* value = TryGetStyleAssetValue(byPlatform ? std::string_view(Applied::GetPlatform()) : "",
                                                       byLanguage ? std::string_view(Applied::GetLanguage()) : "");
  // There is no step in between: an asset that differs by both, with entries for "A" and "B" and
  // for "A" alone, gives the default for "A" and "C".
  return value ? value : TryGetStyleAssetValue("", "");
}

const StyleAssetValue& StyleAssetInfos::Value() const {
  // Static, because the getters return references into it after this call has ended.
  static const StyleAssetValue none;
  const StyleAssetValue* value = GetStyleAssetValue();
  return value ? *value : none;
}

const std::string& StylePresetInfos::PresetId() const {
  if (_presetId.empty()) _presetId = NameOf(presetType) + presetName;
  return _presetId;
}

const StyleAssetInfos* StylePresetInfos::At(std::size_t p_slot) const {
  // A number beyond the end is allowed and gives null, so readers can ask for places that a
  // shorter preset lacks.
  return p_slot < assets.size() && !assets[p_slot].ignore ? &assets[p_slot].styleAssetInfos : nullptr;
}

// --- UIStylesRuntimeConfigurationAsset

bool UIStylesRuntimeConfigurationAsset::TryInitInstance() {
  // Can be called again to rebuild the registry from the configuration as it is now. Without one
  // the old registry stays as it was.
  const UIStyles::Configuration* configuration = UIStylesAppliedConfiguration::AppliedConfiguration();
  if (!configuration) {
    Log::Error("[ORLAX_LOGS] No UIStyles runtime config available, try to apply UiStyle configuration.");
    return false;
  }
  // The assets must be complete before the presets, because SlotOf searches them by id.
  std::vector<StyleAssetInfos> assets;
  for (const auto& group : configuration->assetsOfType) {
    for (const auto& asset : group.assets) assets.push_back(AssetOf(asset, group.typeOfAsset));
  }
  std::vector<StylePresetInfos> presets;
  for (const auto& group : configuration->presetsOfType) {
    for (const auto& source : group.presets) {
      StylePresetInfos& preset = presets.emplace_back();
      preset.presetName = source.name;
      preset.presetType = group.typeOfPreset;
      // PresetId keeps the id it makes here, so the name and the kind have to be set above.
      for (const auto& slot : source.presetInfos) preset.assets.push_back(SlotOf(slot, assets, preset.PresetId()));
    }
  }
  SetConfig(configuration->name, std::move(assets), std::move(presets));
  return true;
}

// Replaces the whole registry and marks it as loaded, so that look-ups no longer read the style
// file. The dictionaries start empty, since their pointers led into the old lists. Pointers from
// earlier look-ups end with those lists too and must not be kept across this call.
void UIStylesRuntimeConfigurationAsset::SetConfig(std::string p_configName, std::vector<StyleAssetInfos> p_assetsOfType,
                                                  std::vector<StylePresetInfos> p_presetsOfType) {
  *s_registry = {true, std::move(p_configName), std::move(p_assetsOfType), std::move(p_presetsOfType), {}, {}};
}

const StyleAssetInfos* UIStylesRuntimeConfigurationAsset::FindAssetStyleOfId(std::string_view p_assetId) {
  return Find(p_assetId, &Registry::assetInfosDictionary, &Registry::assetsOfType, &StyleAssetInfos::AssetId);
}

const StylePresetInfos* UIStylesRuntimeConfigurationAsset::FindPresetStyleOfId(std::string_view p_presetId) {
  return Find(p_presetId, &Registry::presetInfosDictionary, &Registry::presetsOfType, &StylePresetInfos::PresetId);
}

// Differs from FindAssetStyleOfId only in the warning, which an empty id brings about as well.
const StyleAssetInfos* UIStylesRuntimeConfigurationAsset::TryGetAssetStyleOfId(std::string_view p_assetId,
                                                                               const Ref<const Referable>& p_context) {
  const StyleAssetInfos* asset = FindAssetStyleOfId(p_assetId);
  if (!asset) {
    Log::Warning("[UI_STYLES_LOGS] Could not find specified assetID:" + std::string(p_assetId) +
                     " in the runtime config, make sure UIStyle has been applied and this style exist.",
                 p_context);
  }
  return asset;
}

const StylePresetInfos* UIStylesRuntimeConfigurationAsset::TryGetPresetStyleOfId(
    std::string_view p_presetId, const Ref<const Referable>& p_context) {
  const StylePresetInfos* preset = FindPresetStyleOfId(p_presetId);
  if (!preset) {
    Log::Warning("[UI_STYLES_LOGS] Could not find specified presetID:" + std::string(p_presetId) +
                     ", make sure UIStyle has been applied.",
                 p_context);
  }
  return preset;
}

UIStylesRuntimeConfigurationAsset::AssetOrPreset UIStylesRuntimeConfigurationAsset::TryFindAssetOrPreset(
    std::string_view p_id, const Ref<const Referable>& p_context) {
  // No id is a normal case for a component and gives no warning, unlike in the TryGet methods.
  if (p_id.empty()) return {};
  // Assets go first. An asset and a preset of the kind Material with the same name share one id,
  // and then the asset is the answer.
  if (const StyleAssetInfos* asset = FindAssetStyleOfId(p_id)) return {asset, nullptr};
  if (const StylePresetInfos* preset = FindPresetStyleOfId(p_id)) return {nullptr, preset};
  Log::Warning("[UI_STYLES_LOGS] Could not find '" + std::string(p_id) +
                   "' as asset or preset in the runtime config, make sure UIStyle has been applied and this style "
                   "exist.",
               p_context);
  return {};
}

}  // namespace orlax
