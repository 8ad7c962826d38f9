/*
 * Builds the mesh in local units, where the rectangle spans -0.5 to 0.5 on x and z. Regenerate
 * works out the radius and half sizes, has Perimeter lay out rings of points, and fans one into a
 * flat cap or joins two into a prism. AddVertex and AddTriangle append to _mesh, so indices depend
 * on what was added before. The finished mesh then goes to the renderer and, if wanted, to the
 * collider.
 */
#include "court/offered/RoundedMeshGenerator.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Renderer.h"
#include "engine/scene/Collider.h"

namespace orlax {

namespace {

/// Around a rectangle with round corners, clockwise as seen from above.
std::vector<Vector3> Perimeter(float p_halfX, float p_halfZ, float p_radius, int p_segments, float p_y) {
  // Without a radius the points of a corner would all coincide, so one point for each is enough.
  if (p_radius <= 0.000001f) {
    return {{p_halfX, p_y, p_halfZ}, {p_halfX, p_y, -p_halfZ}, {-p_halfX, p_y, -p_halfZ}, {-p_halfX, p_y, p_halfZ}};
  }
  const float x = p_halfX - p_radius;
  const float z = p_halfZ - p_radius;
  // Angles fall from start: the first corner turns from 90, towards +z, down to 0, towards +x,
  // which is where the second starts.
  const struct { float x, z, start; } corners[] = {{x, z, 90}, {x, -z, 0}, {-x, -z, -90}, {-x, z, 180}};
  std::vector<Vector3> ring;
  for (const auto& corner : corners) {
    for (int i = 0; i < p_segments; ++i) {  // the next corner begins where this one ends
      const float turn = 90.0f * static_cast<float>(i) / static_cast<float>(p_segments);
      const float angle = (corner.start - turn) * DegreesToRadians;
      ring.push_back({corner.x + std::cos(angle) * p_radius, p_y, corner.z + std::sin(angle) * p_radius});
    }
  }
  return ring;
}

Vector3 MeanOf(const std::vector<Vector3>& p_points) {
  Vector3 sum;
  for (const Vector3 point : p_points) sum += point;
  return p_points.empty() ? sum : sum / static_cast<float>(p_points.size());
}

}  // namespace

Vector3 RoundedMeshGenerator::CompensationScale() const {
  if (scaleSource == ScaleSource::Transform) return Object().LocalScale();
  return {std::abs(manualScaleXZ.x), 1, std::abs(manualScaleXZ.y)};
}

void RoundedMeshGenerator::Regenerate() {
  _mesh = std::make_shared<Mesh>();

  const float shortSide = std::min(fieldWidthMeters, fieldLengthMeters);
  // The radius becomes a share of the shorter side: 1 m on a side of 26 m gives about 0.038.
  float radius = shortSide <= 0.0001f ? 0.0f : Clamp01(radiusMeters / shortSide);
  Vector3 half{0.5f, 0, 0.5f};
  Vector3 toUnit = Vector3::One();
  if (compensateNonUniformScale) {
    const Vector3 scale = CompensationScale();
    const auto inverse = [](float p_scale) { return std::abs(p_scale) <= 0.000001f ? 0.0f : 1.0f / p_scale; };
    // The ring is laid out at its scaled size and divided back by toUnit afterwards. With a scale
    // of 26 by 60 and a share of 1/26, the radius is 1 and the halves are 13 and 30; the object's
    // scale then brings these sizes back.
    radius *= std::min(std::abs(scale.x), std::abs(scale.z));
    half = {std::abs(scale.x) / 2, 0, std::abs(scale.z) / 2};
    toUnit = {inverse(scale.x), 1, inverse(scale.z)};
  }
  // A larger radius would push the corner centres past the middle and make the outline cross
  // itself.
  radius = std::min({radius, half.x, half.z});
  const auto ring = [&](float p_y) {
    auto points = Perimeter(half.x, half.z, radius, std::clamp(cornerSegments, 1, 64), p_y);
    for (Vector3& point : points) point = point * toUnit;
    return points;
  };

  if (thickness <= 0) {
    AddCap(ring(0), Vector3::Up());
  } else {
    const float bottom = centerThicknessOnY ? -thickness / 2 : 0;
    AddPrism(ring(bottom + thickness), ring(bottom));
  }
  _mesh->ComputeBounds();
  // Needs the computed bounds, as it keeps their centre and replaces the size.
  ApplyShaderBounds();
  _mesh->Changed();

  if (const auto renderer = GetComponent<MeshRenderer>()) renderer->mesh = _mesh;
  if (updateMeshCollider) {
    auto& collider = Object().GetOrAddComponent<MeshCollider>();
    collider.positions = _mesh->positions;
    collider.indices = _mesh->Indices();
  }
}

void RoundedMeshGenerator::AddVertex(Vector3 p_position, Vector3 p_normal, Vector2 p_uv) {
  _mesh->positions.push_back(p_position);
  _mesh->normals.push_back(p_normal);
  if (generateUVs) _mesh->uvs.push_back(p_uv);
}

void RoundedMeshGenerator::AddTriangle(std::size_t p_a, std::size_t p_b, std::size_t p_c) {
  for (const std::size_t index : {p_a, p_b, p_c}) _mesh->Indices().push_back(static_cast<std::uint32_t>(index));
}

void RoundedMeshGenerator::AddCap(const std::vector<Vector3>& p_ring, Vector3 p_normal) {
  // Indices count from here, so a second cap refers to its own vertices. A ring of 4 points gives
  // 5 vertices and 4 triangles.
  const std::size_t centre = _mesh->positions.size();
  AddVertex(MeanOf(p_ring), p_normal, {0.5f, 0.5f});
  for (const Vector3 point : p_ring) AddVertex(point, p_normal, {point.x + 0.5f, point.z + 0.5f});
  for (std::size_t i = 0; i < p_ring.size(); ++i) {
    const std::size_t here = centre + 1 + i;
    const std::size_t next = centre + 1 + (i + 1) % p_ring.size();
    // The winding follows the normal, since the same ring runs clockwise from above and
    // counterclockwise from below.
    if (p_normal.y > 0) {
      AddTriangle(centre, next, here);
    } else {
      AddTriangle(centre, here, next);
    }
  }
}

// Both rings need the same number of points in the same order. The sides get vertices of their
// own, because a point on the edge needs another normal there than on the cap.
void RoundedMeshGenerator::AddPrism(const std::vector<Vector3>& p_top, const std::vector<Vector3>& p_bottom) {
  AddCap(p_top, Vector3::Up());
  AddCap(p_bottom, -Vector3::Up());
  for (std::size_t i = 0; i < p_top.size(); ++i) {
    const std::size_t next = (i + 1) % p_top.size();
    // Points outwards because the ring runs clockwise: an edge along -z on the +x side gives +x.
    const Vector3 normal = Cross(p_top[next] - p_top[i], Vector3::Up()).Normalised();
    const std::size_t first = _mesh->positions.size();
    AddVertex(p_top[i], normal, {0, 1});
    AddVertex(p_top[next], normal, {1, 1});
    AddVertex(p_bottom[next], normal, {1, 0});
    AddVertex(p_bottom[i], normal, {0, 0});
    AddTriangle(first, first + 1, first + 2);
    AddTriangle(first, first + 2, first + 3);
  }
}

void RoundedMeshGenerator::ApplyShaderBounds() {
  const auto renderer = GetComponent<MeshRenderer>();
  if (!useShaderScaledBounds || !renderer || !renderer->SharedMaterial()) return;
  const Material& material = *renderer->SharedMaterial();
  if (!material.Has(shaderLengthProperty) || !material.Has(shaderHeightProperty) ||
      !material.Has(shaderWidthProperty)) {
    return;
  }
  const Vector3 size{material.GetFloat(shaderLengthProperty), material.GetFloat(shaderHeightProperty),
                     material.GetFloat(shaderWidthProperty)};
  _mesh->SetBounds({_mesh->GetBounds().centre, size * 0.5f});
}

}  // namespace orlax
