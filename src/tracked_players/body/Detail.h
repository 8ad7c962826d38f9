#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/render/Renderer.h"

namespace orlax::athlete {

/// How fine a body is drawn: from close by, from the court, from its edge, and from the stands. The last two only throw
/// shadows.
enum class Fineness { Near, Far, Farther, Distant, Shadow, DistantShadow };

/// What does for a body of that size in the picture. Between two sizes it stays as it was.
Fineness FinenessOf(const SceneObject& p_body, Fineness p_before);

/// Draws an avatar with the fewer triangles the smaller it is in the picture.
class Detail final : public Component {
 public:
  /// By their fineness.
  using Meshes = std::array<std::shared_ptr<Mesh>, 6>;

  /// From now on a renderer shows these. It may have shown others before.
  void Show(SkinnedMeshRenderer& p_renderer, Meshes p_meshes);
  void OnLateStep() override;

 private:
  struct Part {
    Ref<SkinnedMeshRenderer> renderer;
    Meshes meshes;
  };
  void Show(const Part& p_part) const;

  std::vector<Part> _parts;
  Fineness _fineness = Fineness::Near;
};

}  // namespace orlax::athlete
