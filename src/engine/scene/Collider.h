#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/maths/Geometry.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

/// A shape that rays can hit, in the space of its object and as large as that is scaled. Only enabled ones on active
/// objects are hit.
class Collider : public Component {
 public:
  /// Distance along the ray, whose direction has length 1 in the world.
  std::optional<float> Hit(const Ray& p_ray) const;

  void OnEnable() override;
  void OnDisable() override;

 private:
  /// The same in the object's own space, as a multiple of the direction's length.
  virtual std::optional<float> HitLocal(const Ray& p_ray) const = 0;
};

class BoxCollider final : public Collider {
 public:
  Vector3 centre;
  Vector3 size = Vector3::One();

 private:
  std::optional<float> HitLocal(const Ray& p_ray) const override;
};

/// Stands along the object's y axis.
class CapsuleCollider final : public Collider {
 public:
  Vector3 centre;
  float radius = 0.5f;
  float height = 2;  // with both caps

 private:
  std::optional<float> HitLocal(const Ray& p_ray) const override;
};

/// Triangles, hit from both sides.
class MeshCollider final : public Collider {
 public:
  std::vector<Vector3> positions;
  std::vector<std::uint32_t> indices;  // three for each triangle

 private:
  std::optional<float> HitLocal(const Ray& p_ray) const override;
};

struct RayHit {
  Ref<Collider> collider;
  Vector3 point;
  float distance = 0;

  SceneObject& Object() const { return collider->Object(); }
};

/// The nearest collider that a ray meets, on the layers whose bits are set.
std::optional<RayHit> CastRay(const Ray& p_ray, float p_longest, std::uint32_t p_layers = ~0u);

}  // namespace orlax
