#pragma once

#include "engine/animation/Curve.h"
#include "engine/scene/Component.h"

namespace orlax {

/// Moves the scroll view on its object to and fro, for a text that is longer than its place.
class AutoScrollText final : public Component {
 public:
  /// The place from 0 (left) to 1 over a time from 0 to 1, which is five seconds long.
  Curve _Curve = Curve::Smooth({{0, 0}, {0.1f, 0}, {0.5f, 1}, {0.6f, 1}, {1, 0}});

  void Stop() { SetEnabled(false); }
  void OnStep() override;
};

}  // namespace orlax
