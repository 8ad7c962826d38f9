#pragma once

#include <memory>
#include <vector>

#include "engine/render/Renderer.h"

namespace orlax::athlete {

/// Draws an avatar with few triangles while it is small in the picture.
class Detail final : public Component {
 public:
  /// From now on a renderer shows these. It may have shown others before.
  void Show(SkinnedMeshRenderer& p_renderer, std::shared_ptr<Mesh> p_near, std::shared_ptr<Mesh> p_far);
  void OnLateStep() override;

 private:
  struct Part {
    Ref<SkinnedMeshRenderer> renderer;
    std::shared_ptr<Mesh> near, far;
  };
  std::vector<Part> _parts;
  bool _isFar = false;
};

}  // namespace orlax::athlete
