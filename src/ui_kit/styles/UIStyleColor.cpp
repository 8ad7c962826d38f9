/*
 * Looks an id up at each call and takes the colour from a colour asset or from a preset for
 * graphics or pictures. What it finds is kept, and is the answer when a later look-up gives none.
 */
#include "ui_kit/styles/UIStyleColor.h"

#include "ui_kit/styles/UIStylesRuntimeConfigurationAsset.h"

namespace orlax {

Color UIStyleColor::GetRuntimeColor() const {
  const auto found = UIStylesRuntimeConfigurationAsset::TryFindAssetOrPreset(idColorSelected, _context);
  // An asset of another kind leaves the last colour standing.
  if (found.asset && found.asset->assetType == TypeOfAsset::Color) _color = found.asset->Color();
  if (found.preset) TryGetPresetColor(*found.preset, _color);
  return _color;
}

void UIStyleColor::TryGetPresetColor(const StylePresetInfos& p_preset, orlax::Color& p_color) {
  if (p_preset.presetType == TypeOfPreset::Graphic) {
    if (const StyleAssetInfos* color = p_preset.At(0)) p_color = color->Color();
  } else if (p_preset.presetType == TypeOfPreset::Image && p_preset.assets.size() >= 3) {
    // A picture's preset with fewer than three places changes nothing, even if it has a colour.
    const StyleAssetInfos* color = p_preset.At(1);
    const StyleAssetInfos* alpha = p_preset.At(2);
    if (color) p_color = alpha ? color->Color().WithAlpha(alpha->Float()) : color->Color();
  }
}

}  // namespace orlax
