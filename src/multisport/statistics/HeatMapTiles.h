#pragma once

#include <memory>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace orlax {

struct Image;
class Texture;

/// Covers the ground with a tile for each value of a heat map, from green to red. Stands beside the renderer of a plane
/// of 1 by 1, which the object's scale stretches over the pitch.
class HeatMapTiles final : public Component {
 public:
  /// Fades in. Others that come while it is shown take their places at once.
  void Show(Image p_values);
  void Hide();

  void OnWake() override;

 private:
  void SetOpacity(float p_opacity);

  std::shared_ptr<Texture> _heatmapTexture;
  Tween _change;
  float _currentOpacity = 0;
  bool _isShown = false;
};

}  // namespace orlax
