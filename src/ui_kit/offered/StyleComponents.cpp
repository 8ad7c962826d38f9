/*
 * Puts values from the style file onto the pictures, labels and controls that share an object with
 * the style component. The base templates look up the id when the component wakes and pass what
 * they find to `OnSetStyle`. For bundles `StyleOf` first turns the numbered slots of a preset into
 * a struct, whose absent members `OnSetStyle` mostly skips. The slot numbers are thus a contract
 * with the style file, and the number of slots given to `PresetStyle` must cover the highest one
 * read here.
 */
#include "ui_kit/offered/StyleComponents.h"

#include <cmath>

#include "engine/core/Log.h"
#include "engine/interface/Control.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"

namespace orlax {

namespace {

/// The element to change; an error when the object has none.
template <class T>
T& On(const Component& p_style) {
  return *p_style.GetComponent<T>();
}

// A slot without an asset becomes an absent value, which the bundles take as "leave this alone",
// rather than a default colour.
std::optional<Color> ColorAt(const StylePresetInfos& p_preset, std::size_t p_slot) {
  const StyleAssetInfos* asset = p_preset.At(p_slot);
  return asset ? std::optional(asset->Color()) : std::nullopt;
}

std::optional<float> FloatAt(const StylePresetInfos& p_preset, std::size_t p_slot) {
  const StyleAssetInfos* asset = p_preset.At(p_slot);
  return asset ? std::optional(asset->Float()) : std::nullopt;
}

// Without a separate alpha the colour keeps the one it carries itself.
Color Mixed(const Color& p_color, const std::optional<float>& p_alpha) {
  return p_alpha ? p_color.WithAlpha(*p_alpha) : p_color;
}

void SetFontSize(Label& p_label, float p_size) {
  // Starts from the label's present format, so that alignment, margins and whatever else it holds
  // survive the change of size.
  TextFormat format = p_label.Format();
  format.size = format.maxSize = p_size;
  format.minSize = 0;
  p_label.SetFormat(format);
}

}  // namespace

// --- Single values

void GetAlphaStyle::OnSetStyle(float p_alpha) {
  On<Graphic>(*this).SetAlpha(p_alpha);
}

void GetBorderRadiusStyle::OnSetStyle(float p_radius) {
  On<Picture>(*this).SetCornerRadius(p_radius);
}

void GetColorStyle::OnSetStyle(Color p_color) {
  auto& graphic = On<Graphic>(*this);
  // This makes the order of waking irrelevant: if the alpha style ran first, its alpha is read
  // back from the graphic and kept; if it runs later, it sets the alpha itself.
  graphic.SetColor(GetComponent<GetAlphaStyle>() ? p_color.WithAlpha(graphic.GetColor().a) : p_color);
}

void GetFontStyle::OnSetStyle(Ref<Font> p_font) {
  On<Label>(*this).SetFont(p_font);
}

void GetRichTextFontStyle::OnSetStyle(Ref<Font> p_font) {
  On<Label>(*this).SetFont(p_font);
}

void GetSizeRichTextStyle::OnSetStyle(float p_size) {
  SetFontSize(On<Label>(*this), p_size);
}

void GetSizeTextStyle::OnSetStyle(float p_size) {
  // Cuts the fraction off rather than rounding: 17.9 becomes 17.
  SetFontSize(On<Label>(*this), std::trunc(p_size));
}

void GetSpriteStyle::SetRuntimeConfiguration() {
  // `OnWake` ends up here too, so merely adding the component logs this error; the picture is not
  // touched.
  Log::Error("GetSpriteStyle: not implemented, the style file has no sprites", Ref<const Referable>(Object()));
}

void GetSpriteStyle::OnSetStyle(std::optional<Sprite> p_sprite) {
  auto& picture = On<Picture>(*this);
  // Without a sprite the picture is only disabled and not given an empty one; a later call with a
  // sprite enables it again.
  picture.SetEnabled(p_sprite.has_value());
  if (p_sprite) picture.SetSprite(std::move(*p_sprite));
}

void GetTextureStyle::OnSetStyle(std::shared_ptr<Texture> p_texture) {
  auto& picture = On<Picture>(*this);
  picture.SetEnabled(p_texture != nullptr);
  if (p_texture) picture.SetTexture(std::move(p_texture));
}

// --- Bundles

BorderRadiusTokenStyle GetBorderRadiusTokenStyle::StyleOf(const StylePresetInfos& p_preset) const {
  return {FloatAt(p_preset, 0)};
}

void GetBorderRadiusTokenStyle::OnSetStyle(BorderRadiusTokenStyle p_style) {
  if (p_style.radius) On<Picture>(*this).SetCornerRadius(*p_style.radius);
}

ButtonStyle GetButtonStyle::StyleOf(const StylePresetInfos& p_preset) const {
  // Colour and alpha alternate, in the order of the members of `ButtonStyle`: 0 and 1 idle, 2 and
  // 3 pressed, 4 and 5 disabled, 6 and 7 highlighted. Reordering the struct would silently move
  // the values to other states.
  return {ColorAt(p_preset, 0), FloatAt(p_preset, 1), ColorAt(p_preset, 2), FloatAt(p_preset, 3),
          ColorAt(p_preset, 4), FloatAt(p_preset, 5), ColorAt(p_preset, 6), FloatAt(p_preset, 7)};
}

void GetButtonStyle::OnSetStyle(ButtonStyle p_style) {
  auto& control = On<Control>(*this);
  // Works on a copy of the present colours, so states for which the preset has no colour keep
  // theirs.
  ControlColors colors = control.Colors();
  if (p_style.colorIdle) {
    colors.normal = colors.highlighted = colors.selected = Mixed(*p_style.colorIdle, p_style.alphaIdle);
  }
  if (p_style.colorPressed) colors.pressed = Mixed(*p_style.colorPressed, p_style.alphaPressed);
  if (p_style.colorDisabled) colors.disabled = Mixed(*p_style.colorDisabled, p_style.alphaDisabled);
  // Has to come after the idle colour, which also writes the highlighted state and would otherwise
  // overwrite this one.
  if (p_style.colorHighlighted) colors.highlighted = Mixed(*p_style.colorHighlighted, p_style.alphaHighlighted);
  control.SetColors(colors);
}

GraphicStyle GetGraphicStyle::StyleOf(const StylePresetInfos& p_preset) const {
  return {ColorAt(p_preset, 0)};
}

void GetGraphicStyle::OnSetStyle(GraphicStyle p_style) {
  if (p_style.color) On<Graphic>(*this).SetColor(*p_style.color);
}

ImageStyle GetImageStyle::StyleOf(const StylePresetInfos& p_preset) const {
  // Slot 0 is not read. With `ignore` false and no sprite given, `OnSetStyle` puts an empty sprite
  // on the picture.
  return {false, {}, ColorAt(p_preset, 1), FloatAt(p_preset, 2)};
}

void GetImageStyle::OnSetStyle(ImageStyle p_style) {
  auto& picture = On<Picture>(*this);
  if (!p_style.ignore) picture.SetSprite(p_style.sprite.value_or(Sprite()));
  if (p_style.color) picture.SetColor(Mixed(*p_style.color, p_style.alpha));
}

RawImageStyle GetRawImageStyle::StyleOf(const StylePresetInfos& p_preset) const {
  const StyleAssetInfos* texture = p_preset.At(1);
  // Here the colour sits in slot 0 and the texture in slot 1, unlike the order of the struct's
  // members.
  return {texture ? texture->Texture() : nullptr, ColorAt(p_preset, 0), FloatAt(p_preset, 2)};
}

void GetRawImageStyle::OnSetStyle(RawImageStyle p_style) {
  auto& picture = On<Picture>(*this);
  if (p_style.texture) picture.SetTexture(p_style.texture);
  if (p_style.color) picture.SetColor(Mixed(*p_style.color, p_style.alpha));
}

RichTextStyle GetRichTextStyle::StyleOf(const StylePresetInfos& p_preset) const {
  const StyleAssetInfos* font = p_preset.At(0);
  const StyleAssetInfos* material = p_preset.At(4);
  // Slots: font 0, colour 1, alpha 2, size 3, material 4. `GetTextStyle` uses the same first four,
  // but takes the plain font instead of the rich text one.
  return {font ? font->RichTextFont() : nullptr, ColorAt(p_preset, 1), FloatAt(p_preset, 2), FloatAt(p_preset, 3),
          material ? material->Material() : nullptr};
}

void GetRichTextStyle::OnSetStyle(RichTextStyle p_style) {
  auto& label = On<Label>(*this);
  if (p_style.font) label.SetFont(p_style.font);
  if (p_style.color) label.SetColor(Mixed(*p_style.color, p_style.alpha));
  if (p_style.size) SetFontSize(label, *p_style.size);
  if (p_style.material) label.SetMaterial(p_style.material);
}

TextStyle GetTextStyle::StyleOf(const StylePresetInfos& p_preset) const {
  const StyleAssetInfos* font = p_preset.At(0);
  return {font ? font->Font() : nullptr, ColorAt(p_preset, 1), FloatAt(p_preset, 2), FloatAt(p_preset, 3)};
}

void GetTextStyle::OnSetStyle(TextStyle p_style) {
  auto& label = On<Label>(*this);
  if (p_style.font) label.SetFont(p_style.font);
  if (p_style.color) label.SetColor(Mixed(*p_style.color, p_style.alpha));
  if (p_style.size) SetFontSize(label, std::trunc(*p_style.size));
}

}  // namespace orlax
