#pragma once

#include <memory>
#include <vector>

#include "engine/render/Renderer.h"

namespace orlax::athlete {

/// Whether a body is so small in the picture that few triangles do. Between two sizes it stays as it was.
bool IsSmallInPicture(const SceneObject& p_body, bool p_wasSmall);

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
