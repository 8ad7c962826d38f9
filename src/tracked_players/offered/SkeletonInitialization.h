#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/render/Renderer.h"

namespace orlax {

/// Lets others give the parts of an avatar another material, by numbers that its scene has given them.
///
///   parts.Init();
///   parts.UpdateSelectedMeshRenderer(3, gold, &statue);  // which stands as the player does now
class SkeletonInitialization final : public Component {
 public:
  struct SkeletonRenderers {
    int Key = 0;
    Ref<Renderer> MeshRenderer;
  };
  std::vector<SkeletonRenderers> _SkeletonRenderers;  // set by the scene; the last one of a number counts

  void Init();
  /// Also writes the part's present pose into a mesh, in the axes of its object, when one is given and the part has
  /// bones. Does nothing for an unknown number.
  void UpdateSelectedMeshRenderer(int p_key, std::shared_ptr<Material> p_material, Mesh* p_mesh = nullptr) const;

 private:
  std::map<int, Ref<Renderer>> _renderers;
};

}  // namespace orlax
