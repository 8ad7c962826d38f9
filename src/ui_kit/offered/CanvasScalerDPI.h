#pragma once

#include "engine/scene/Component.h"

namespace orlax {

/// Scales an element once, at the start, by how dense the screen's pixels are and how many it has. The element still
/// covers its parent; what is within it has more or less room.
class CanvasScalerDPI final : public Component {
 public:
  // The screen that everything was drawn for
  float _BaseWidth = 2280, _BaseHeight = 1080, _BaseDPI = 96;
  float _MatchWidthOrHeight = 0.5f;  // 0 goes by the height, 1 by the width
  float _FallbackDPI = 96;           // of a screen that doesn't tell

  void OnStart() override;
};

}  // namespace orlax
