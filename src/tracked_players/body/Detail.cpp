#include "tracked_players/body/Detail.h"

#include <cmath>
#include <utility>

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace orlax::athlete {

bool IsSmallInPicture(const SceneObject& p_body, bool p_wasSmall) {
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return p_wasSmall;
  const float distance = std::max(Distance(camera->Object().Position(), p_body.Position()), 0.01f);
  const float seen = 2 * distance * std::tan(camera->fieldOfView / 2 * DegreesToRadians);  // metres from top to bottom
  const float pixels = static_cast<float>(camera->PixelHeight()) / seen * p_body.WorldScale().y;  // for a metre
  constexpr float fewest = 100, most = 115;
  return pixels < (p_wasSmall ? most : fewest);
}

void Detail::Show(SkinnedMeshRenderer& p_renderer, std::shared_ptr<Mesh> p_near, std::shared_ptr<Mesh> p_far) {
  p_renderer.mesh = _isFar ? p_far : p_near;
  std::erase_if(_parts, [&](const Part& p_part) { return p_part.renderer.Get() == &p_renderer; });
  _parts.push_back({p_renderer, std::move(p_near), std::move(p_far)});
}

void Detail::OnLateStep() {
  const bool isFar = IsSmallInPicture(Object(), _isFar);
  if (isFar == std::exchange(_isFar, isFar)) return;
  for (const Part& part : _parts) {
    if (part.renderer) part.renderer->mesh = isFar ? part.far : part.near;
  }
}

}  // namespace orlax::athlete
