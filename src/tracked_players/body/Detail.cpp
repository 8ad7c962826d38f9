/*
 * Chooses meshes for a body by how many pixels a metre of it fills in the picture. `OnLateStep`
 * measures this anew and touches the renderers when the fineness has changed, while a newly added
 * renderer gets its meshes at once.
 */
#include "tracked_players/body/Detail.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace orlax::athlete {

Fineness FinenessOf(const SceneObject& p_body, Fineness p_before) {
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return p_before;
  const float distance = std::max(Distance(camera->Object().Position(), p_body.Position()), 0.01f);
  const float seen = 2 * distance * std::tan(camera->fieldOfView / 2 * DegreesToRadians);  // metres from top to bottom
  const float pixels = static_cast<float>(camera->PixelHeight()) / seen * p_body.WorldScale().y;  // for a metre
  const auto isBelow = [&](float p_pixels, Fineness p_fineness) {
    // A body already this coarse must grow 6% past the limit to become finer, so it does not
    // flicker between two meshes. `Distant` begins below 60 pixels but ends at 63.6. This relies
    // on the enum running from fine to coarse.
    return pixels < (p_before >= p_fineness ? 1.06f * p_pixels : p_pixels);
  };
  return isBelow(60, Fineness::Distant)    ? Fineness::Distant
         : isBelow(120, Fineness::Farther) ? Fineness::Farther
         : isBelow(160, Fineness::Far)     ? Fineness::Far
                                           : Fineness::Near;
}

void Detail::Show(const Part& p_part) const {
  if (!p_part.renderer) return;
  using enum Fineness;
  // Indexed by the four values that `FinenessOf` can return, starting with `Near`.
  constexpr std::array shadows{Farther, Distant, Shadow, DistantShadow};  // coarser, since their edges are soft
  const auto fineness = static_cast<std::size_t>(_fineness);
  p_part.renderer->mesh = p_part.meshes[fineness];
  p_part.renderer->shadowMesh = p_part.meshes[static_cast<std::size_t>(shadows[fineness])];
}

void Detail::Show(SkinnedMeshRenderer& p_renderer, Meshes p_meshes) {
  // An older entry would bring its meshes back at the next change.
  std::erase_if(_parts, [&](const Part& p_part) { return p_part.renderer.Get() == &p_renderer; });
  _parts.push_back({p_renderer, std::move(p_meshes)});
  Show(_parts.back());
}

void Detail::OnLateStep() {
  const Fineness before = std::exchange(_fineness, FinenessOf(Object(), _fineness));
  if (_fineness == before) return;
  for (const Part& part : _parts) Show(part);
}

}  // namespace orlax::athlete
