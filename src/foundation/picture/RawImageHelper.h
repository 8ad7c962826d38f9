#pragma once

#include <memory>

#include "engine/interface/Fitters.h"

namespace orlax {

class Texture;

/// Gives a picture's element the ratio of its texture.
class RawImageHelper final : public Component {
 public:
  explicit RawImageHelper(AspectMode p_aspectMode = AspectMode::FitInParent) : _aspectMode(p_aspectMode) {}

  /// After the picture got another texture.
  void SizeToParent();
  /// None changes nothing.
  void SetTexture(std::shared_ptr<Texture> p_texture);

  void OnWake() override { SizeToParent(); }

 private:
  AspectMode _aspectMode;
};

}  // namespace orlax
