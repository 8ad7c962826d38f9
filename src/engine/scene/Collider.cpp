/*
 * Finds what a ray meets first. Colliders join a shared list when enabled and leave it when
 * disabled; CastRay walks that list, filters by layer and asks the rest for their distance. Hit
 * carries the ray into the object's own space, where the shape's HitLocal solves it, and the
 * result needs no conversion back. A miss is an empty optional.
 */
#include "engine/scene/Collider.h"

#include <algorithm>
#include <cmath>

#include "engine/core/ProcessWide.h"

namespace orlax {

namespace {

// Bare pointers that own nothing, so a collider must pass through OnDisable before its memory
// goes. A subclass that overrides OnEnable or OnDisable has to call these too, or the list goes
// wrong.
ProcessWide<std::vector<Collider*>> s_active;

// Takes the nearer root of the quadratic. From z = -3 along +z at radius 1 around the origin: a =
// 1, halfB = -3, c = 8, discriminant 1, distance 2.
std::optional<float> HitSphere(const Ray& p_ray, Vector3 p_centre, float p_radius) {
  const Vector3 offset = p_ray.origin - p_centre;
  const float a = p_ray.direction.SquaredLength();
  const float halfB = Dot(offset, p_ray.direction);
  const float c = offset.SquaredLength() - p_radius * p_radius;
  const float discriminant = halfB * halfB - a * c;
  if (a == 0.0f || discriminant < 0.0f || c < 0.0f) return std::nullopt;  // from within nothing is hit
  const float distance = (-halfB - std::sqrt(discriminant)) / a;
  return distance >= 0.0f ? std::optional(distance) : std::nullopt;
}

}  // namespace

void Collider::OnEnable() {
  s_active->push_back(this);
}

void Collider::OnDisable() {
  std::erase(*s_active, this);
}

std::optional<float> Collider::Hit(const Ray& p_ray) const {
  // The direction isn't normalised in the object's space, so that distances stay those of the world.
  const Matrix4 toLocal = Object().LocalToWorld().Inverse();
  // At scale 2, a box of size 1 whose centre is 5 away: locally that is 2.5, the direction is 0.5
  // long, and (2.5 - 0.5) / 0.5 = 4 is the world distance.
  return HitLocal({toLocal.Point(p_ray.origin), toLocal.Direction(p_ray.direction)});
}

std::optional<float> BoxCollider::HitLocal(const Ray& p_ray) const {
  float enter = -INFINITY;
  float leave = INFINITY;
  const auto cut = [&](float p_origin, float p_direction, float p_middle, float p_size) {
    const float low = p_middle - std::abs(p_size) / 2.0f - p_origin;
    const float high = p_middle + std::abs(p_size) / 2.0f - p_origin;
    if (p_direction == 0.0f) {
      if (low > 0.0f || high < 0.0f) leave = -INFINITY;  // runs beside it
      return;
    }
    // The ray is in the box from the last pair of faces it enters to the first it leaves. A
    // negative entry means that it starts within or has the box behind it.
    enter = std::max(enter, std::min(low / p_direction, high / p_direction));
    leave = std::min(leave, std::max(low / p_direction, high / p_direction));
  };
  cut(p_ray.origin.x, p_ray.direction.x, centre.x, size.x);
  cut(p_ray.origin.y, p_ray.direction.y, centre.y, size.y);
  cut(p_ray.origin.z, p_ray.direction.z, centre.z, size.z);
  if (enter < 0.0f || enter > leave) return std::nullopt;
  return enter;
}

std::optional<float> CapsuleCollider::HitLocal(const Ray& p_ray) const {
  const float half = std::max(height / 2.0f - radius, 0.0f);  // of the straight part
  const Vector3 origin = p_ray.origin - centre;
  const Vector3 direction = p_ray.direction;

  const float a = direction.x * direction.x + direction.z * direction.z;
  const float halfB = origin.x * direction.x + origin.z * direction.z;
  const float c = origin.x * origin.x + origin.z * origin.z - radius * radius;
  // The endless cylinder holds both caps as well, so missing it rules out the whole capsule.
  const float discriminant = halfB * halfB - a * c;
  if (discriminant < 0.0f) return std::nullopt;  // passes the endless cylinder
  if (a > 0.0f && c > 0.0f) {
    const float distance = (-halfB - std::sqrt(discriminant)) / a;
    if (distance >= 0.0f && std::abs(origin.y + direction.y * distance) <= half) return distance;
  } else if (std::abs(origin.y) <= half) {
    return std::nullopt;  // starts within
  }
  const auto top = HitSphere({origin, direction}, {0, half, 0}, radius);
  const auto bottom = HitSphere({origin, direction}, {0, -half, 0}, radius);
  if (top && bottom) return std::min(*top, *bottom);
  return top ? top : bottom;
}

std::optional<float> MeshCollider::HitLocal(const Ray& p_ray) const {
  std::optional<float> nearest;
  for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
    const Vector3 corner = positions[indices[i]];
    const Vector3 side1 = positions[indices[i + 1]] - corner;
    const Vector3 side2 = positions[indices[i + 2]] - corner;
    const Vector3 across = Cross(p_ray.direction, side2);
    const float determinant = Dot(side1, across);
    // Zero when the ray runs parallel to the triangle or this has no area. The sign isn't tested,
    // so both sides count.
    if (determinant == 0.0f) continue;
    const Vector3 offset = p_ray.origin - corner;
    const float u = Dot(offset, across) / determinant;
    const Vector3 along = Cross(offset, side1);
    const float v = Dot(p_ray.direction, along) / determinant;
    if (u < 0.0f || v < 0.0f || u + v > 1.0f) continue;
    const float distance = Dot(side2, along) / determinant;
    if (distance >= 0.0f && (!nearest || distance < *nearest)) nearest = distance;
  }
  return nearest;
}

std::optional<RayHit> CastRay(const Ray& p_ray, float p_longest, std::uint32_t p_layers) {
  const Ray ray{p_ray.origin, p_ray.direction.Normalised()};
  Collider* nearest = nullptr;
  float distance = p_longest;
  for (Collider* collider : *s_active) {
    if (!(p_layers >> collider->Object().Layer() & 1u)) continue;
    const auto hit = collider->Hit(ray);
    // The limit shrinks with each hit. At equal distance the later one in the list wins, and a hit
    // at exactly p_longest counts.
    if (!hit || *hit > distance) continue;
    nearest = collider;
    distance = *hit;
  }
  if (!nearest) return std::nullopt;
  return RayHit{*nearest, ray.At(distance), distance};
}

}  // namespace orlax
