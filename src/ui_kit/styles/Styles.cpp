/*
 * Turns the ids behind Paint, Type and Ground into the values that labels and pictures take. Each
 * conversion asks the runtime registry again, so it gives the value for the platform and language
 * set at that moment. The places of a preset are read by number, so their order in the style file
 * matters.
 */
#include "ui_kit/styles/Styles.h"

#include "engine/core/Error.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/maths/ColorSight.h"
#include "ui_kit/styles/UIStylesRuntimeConfigurationAsset.h"

namespace orlax {

namespace {

using Registry = UIStylesRuntimeConfigurationAsset;

// Throws for an id without a preset, also for the empty one of Ground::None.
const StylePresetInfos& PresetOf(std::string_view p_id) {
  const StylePresetInfos* preset = Registry::FindPresetStyleOfId(p_id);
  if (!preset) throw ArgumentError("there is no style called " + std::string(p_id));
  return *preset;
}

float NumberAt(const StylePresetInfos& p_preset, std::size_t p_slot, float p_default) {
  const StyleAssetInfos* asset = p_preset.At(p_slot);
  return asset ? asset->Float() : p_default;
}

}  // namespace

Paint::operator Color() const {
  const StyleAssetInfos* asset = Registry::FindAssetStyleOfId(id);
  if (!asset) throw ArgumentError("there is no colour called " + std::string(id));
  return asset->Color();
}

Color InkOn(const Color& p_ground) {
  return ReadableOn(p_ground, {Paint::Ink, Paint::OnAccent});
}

// Darkens in steps of 0.02 until the contrast with Ink reaches 4.5. A colour that has it already
// stops at light 1; one that never gets there ends about black.
Color UnderInk(const Color& p_color) {
  constexpr float enough = 4.5f, step = 0.02f;
  const Color ink = Paint::Ink;
  float light = 1;
  while (light > 0 && Contrast(p_color * light, ink) < enough) light -= step;
  // Takes the alpha from the given colour, so that the scaling has no say in it.
  return (p_color * light).WithAlpha(p_color.a);
}

// After the places that all texts have come the room between letters and the number of lines.
void Type::ApplyTo(TextFormat& p_format) const {
  const StylePresetInfos& preset = PresetOf(id);
  if (const StyleAssetInfos* font = preset.At(0)) p_format.font = font->RichTextFont();
  p_format.size = NumberAt(preset, 3, p_format.size);
  p_format.characterSpacing = NumberAt(preset, 5, 0);
  // Only a 1 turns wrapping off; a missing or ignored place counts as 0 and wraps.
  p_format.wrap = NumberAt(preset, 6, 0) != 1;
}

void Type::ApplyTo(Label& p_label) const {
  TextFormat format = p_label.Format();
  ApplyTo(format);
  p_label.SetFormat(format);
}

// After the places that all pictures have comes the radius of the corners.
void Ground::ApplyTo(Picture& p_picture) const {
  const StylePresetInfos& preset = PresetOf(id);
  if (const StyleAssetInfos* color = preset.At(1)) {
    // Place 2 replaces the alpha; without it the colour keeps its own.
    p_picture.SetColor(color->Color().WithAlpha(NumberAt(preset, 2, color->Color().a)));
  }
  p_picture.SetCornerRadius(NumberAt(preset, 3, 0));
}

}  // namespace orlax
