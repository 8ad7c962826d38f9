#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/maths/Color.h"
#include "engine/render/SpriteRenderer.h"
#include "foundation/ComponentCanFindAllRefs.h"
#include "ui_kit/styles/UIStylesAppliedConfiguration.h"
#include "ui_kit/styles/UIStylesRuntimeConfigurationAsset.h"

// Components that give the element on their object what the style file has under an id:
//
//   label.Object().AddComponent<GetRichTextStyle>("RichTextTitle");
//
// They do so when they wake; those for whole texts and for fonts again whenever the platform or the kind of writing
// changes. An unknown id leaves a warning, and the element as it is.
namespace orlax {

template <class T>
class IUIStyle : public ComponentCanFindAllRefs<std::string> {
 public:
  explicit IUIStyle(std::string p_id = {}) : idSelected(std::move(p_id)) {}

  std::string idSelected;

  bool CheckIfStatement(const std::string& p_id) const override { return p_id == idSelected; }
  void OnWake() override { SetRuntimeConfiguration(); }
  /// Looks the id up and applies its value.
  virtual void SetRuntimeConfiguration() = 0;
  virtual void OnSetStyle(T p_value) = 0;

  void SetStyle(T p_value) { OnSetStyle(std::move(p_value)); }
  void Refresh(T p_value) { SetStyle(std::move(p_value)); }
};

/// Takes one value of the asset.
template <class T, auto Value>
class AssetStyle : public IUIStyle<T> {
 public:
  using IUIStyle<T>::IUIStyle;
  void SetRuntimeConfiguration() override {
    const auto* asset =
        UIStylesRuntimeConfigurationAsset::TryGetAssetStyleOfId(this->idSelected, Ref<const Referable>(this->Object()));
    if (asset) this->OnSetStyle((asset->*Value)());
  }
};

/// Takes a bundle of values. One that lacks places is not applied.
template <class T, std::size_t Slots>
class PresetStyle : public IUIStyle<T> {
 public:
  using IUIStyle<T>::IUIStyle;
  void SetRuntimeConfiguration() override {
    const auto* preset = UIStylesRuntimeConfigurationAsset::TryGetPresetStyleOfId(this->idSelected,
                                                                                  Ref<const Referable>(this->Object()));
    if (preset && preset->assets.size() >= Slots) this->OnSetStyle(StyleOf(*preset));
  }

 protected:
  virtual T StyleOf(const StylePresetInfos& p_preset) const = 0;
};

/// Does it again whenever the platform or the kind of writing changes.
template <class Style>
class FollowingStyle : public Style {
 public:
  using Style::Style;
  void OnWake() override {
    Style::OnWake();
    UIStylesAppliedConfiguration::RegisterToPlatformAndLanguageChange(
        {*this, [this](const std::string&, const std::string&) { this->SetRuntimeConfiguration(); }});
  }
};

// --- Single values

class GetAlphaStyle final : public AssetStyle<float, &StyleAssetInfos::Float> {
 public:
  using AssetStyle::AssetStyle;
  void OnSetStyle(float p_alpha) override;
};

/// Of a picture's corners.
class GetBorderRadiusStyle final : public AssetStyle<float, &StyleAssetInfos::Float> {
 public:
  using AssetStyle::AssetStyle;
  void OnSetStyle(float p_radius) override;
};

/// Beside a GetAlphaStyle it leaves the alpha alone.
class GetColorStyle final : public AssetStyle<Color, &StyleAssetInfos::Color> {
 public:
  using AssetStyle::AssetStyle;
  void OnSetStyle(Color p_color) override;
};

class GetFontStyle final : public FollowingStyle<AssetStyle<Ref<Font>, &StyleAssetInfos::Font>> {
 public:
  using FollowingStyle::FollowingStyle;
  void OnSetStyle(Ref<Font> p_font) override;
};

class GetRichTextFontStyle final : public FollowingStyle<AssetStyle<Ref<Font>, &StyleAssetInfos::RichTextFont>> {
 public:
  using FollowingStyle::FollowingStyle;
  void OnSetStyle(Ref<Font> p_font) override;
};

class GetSizeRichTextStyle final : public AssetStyle<float, &StyleAssetInfos::Float> {
 public:
  using AssetStyle::AssetStyle;
  void OnSetStyle(float p_size) override;
};

/// Only whole sizes.
class GetSizeTextStyle final : public AssetStyle<float, &StyleAssetInfos::Float> {
 public:
  using AssetStyle::AssetStyle;
  void OnSetStyle(float p_size) override;
};

/// The style file has no sprites, so this one only works by `SetStyle`.
class GetSpriteStyle final : public IUIStyle<std::optional<Sprite>> {
 public:
  using IUIStyle::IUIStyle;
  void SetRuntimeConfiguration() override;
  void OnSetStyle(std::optional<Sprite> p_sprite) override;
};

/// Without a texture the picture is switched off.
class GetTextureStyle final : public AssetStyle<std::shared_ptr<Texture>, &StyleAssetInfos::Texture> {
 public:
  using AssetStyle::AssetStyle;
  void OnSetStyle(std::shared_ptr<Texture> p_texture) override;
};

// --- Bundles. What is absent in them stays as it is; an alpha counts only together with its colour.

struct BorderRadiusTokenStyle {
  std::optional<float> radius;
};
class GetBorderRadiusTokenStyle final : public PresetStyle<BorderRadiusTokenStyle, 1> {
 public:
  using PresetStyle::PresetStyle;
  void OnSetStyle(BorderRadiusTokenStyle p_style) override;

 private:
  BorderRadiusTokenStyle StyleOf(const StylePresetInfos& p_preset) const override;
};

struct ButtonStyle {
  std::optional<Color> colorIdle;
  std::optional<float> alphaIdle;
  std::optional<Color> colorPressed;
  std::optional<float> alphaPressed;
  std::optional<Color> colorDisabled;
  std::optional<float> alphaDisabled;
  std::optional<Color> colorHighlighted;
  std::optional<float> alphaHighlighted;
};
/// The idle colour also serves the highlighted and the selected state.
class GetButtonStyle final : public PresetStyle<ButtonStyle, 8> {
 public:
  using PresetStyle::PresetStyle;
  void OnSetStyle(ButtonStyle p_style) override;

 private:
  ButtonStyle StyleOf(const StylePresetInfos& p_preset) const override;
};

struct GraphicStyle {
  std::optional<Color> color;
};
class GetGraphicStyle final : public PresetStyle<GraphicStyle, 1> {
 public:
  using PresetStyle::PresetStyle;
  void OnSetStyle(GraphicStyle p_style) override;

 private:
  GraphicStyle StyleOf(const StylePresetInfos& p_preset) const override;
};

struct ImageStyle {
  bool ignore = false;  // leaves the sprite alone
  std::optional<Sprite> sprite;
  std::optional<Color> color;
  std::optional<float> alpha;
};
/// Takes the picture's sprite away.
class GetImageStyle final : public PresetStyle<ImageStyle, 3> {
 public:
  using PresetStyle::PresetStyle;
  void OnSetStyle(ImageStyle p_style) override;

 private:
  ImageStyle StyleOf(const StylePresetInfos& p_preset) const override;
};

struct RawImageStyle {
  std::shared_ptr<Texture> texture;
  std::optional<Color> color;
  std::optional<float> alpha;
};
class GetRawImageStyle final : public PresetStyle<RawImageStyle, 3> {
 public:
  using PresetStyle::PresetStyle;
  void OnSetStyle(RawImageStyle p_style) override;

 private:
  RawImageStyle StyleOf(const StylePresetInfos& p_preset) const override;
};

struct RichTextStyle {
  Ref<Font> font;
  std::optional<Color> color;
  std::optional<float> alpha;
  std::optional<float> size;
  std::shared_ptr<Material> material;
};
class GetRichTextStyle final : public FollowingStyle<PresetStyle<RichTextStyle, 5>> {
 public:
  using FollowingStyle::FollowingStyle;
  void OnSetStyle(RichTextStyle p_style) override;

 private:
  RichTextStyle StyleOf(const StylePresetInfos& p_preset) const override;
};

struct TextStyle {
  Ref<Font> font;
  std::optional<Color> color;
  std::optional<float> alpha;
  std::optional<float> size;  // only whole ones
};
class GetTextStyle final : public FollowingStyle<PresetStyle<TextStyle, 4>> {
 public:
  using FollowingStyle::FollowingStyle;
  void OnSetStyle(TextStyle p_style) override;

 private:
  TextStyle StyleOf(const StylePresetInfos& p_preset) const override;
};

}  // namespace orlax
