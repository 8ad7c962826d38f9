/*
 * Shows a heat map on the ground and fades it in and out. Show creates the texture once and later
 * only updates it; Hide keeps it for the next time. Both fades run through SetOpacity, which
 * remembers the current value.
 */
#include "multisport/statistics/HeatMapTiles.h"

#include <utility>

#include "engine/render/Renderer.h"

namespace orlax {

namespace {

constexpr float s_seconds = 0.4f;
constexpr float s_opacity = 0.9f;

}  // namespace

void HeatMapTiles::OnWake() {
  // Starts at 0, which switches the renderer off until the first fade in.
  SetOpacity(_currentOpacity);
}

void HeatMapTiles::SetOpacity(float p_opacity) {
  _currentOpacity = p_opacity;
  auto& renderer = *Object().FindComponent<MeshRenderer>();
  renderer.Values().SetFloat("_Opacity", p_opacity);
  renderer.SetEnabled(p_opacity > 0);
}

void HeatMapTiles::Show(Image p_values) {
  PropertyValues& values = Object().FindComponent<MeshRenderer>()->Values();
  if (_heatmapTexture) {
    _heatmapTexture->Update(std::move(p_values));
  } else {
    _heatmapTexture = std::make_shared<Texture>(std::move(p_values), TextureOptions{.filter = TextureFilter::Point});
    values.SetTexture("_HeatmapTex", _heatmapTexture);
  }
  const Vector3 size = Object().LocalScale();
  values.SetVector("_Pitch", {size.x, size.z, 0, 0});
  // While the tiles are shown, new values must not start the fade again.
  if (std::exchange(_isShown, true)) return;
  _change.Kill();
  SetOpacity(0);  // of the last one
  _change = Tween::Run(*this, 0.0f, s_opacity, s_seconds, &HeatMapTiles::SetOpacity);
}

void HeatMapTiles::Hide() {
  _isShown = false;
  _change.Kill();
  // Starts from the current opacity, so hiding in the middle of a fade in doesn't jump.
  _change = Tween::Run(*this, _currentOpacity, 0.0f, s_seconds, &HeatMapTiles::SetOpacity);
}

}  // namespace orlax
