/*
 * Builds simple meshes around the origin. Round bodies are described by a profile that Turned
 * sweeps about the y axis, boxes and quads are put together from AddFace, and the plane fills its
 * own grid. Bounds are computed at the end of each, once all positions are there.
 */
#include <cmath>

#include "engine/render/Mesh.h"

namespace orlax {

namespace {

/// A body of rotation about the y axis. The profile runs from the top down, with its normals.
struct ProfilePoint {
  float radius, height;
  // Points away from the surface within the profile's plane. Turned swings it around with the
  // point and normalises it.
  float normalOut, normalUp;
};

// Needs at least two profile points and one part, as it divides by both counts. The last column
// repeats the place of the first with u = 1 instead of 0; without it the texture would run
// backwards across the seam.
std::shared_ptr<Mesh> Turned(const std::vector<ProfilePoint>& p_profile, int p_parts) {
  auto mesh = std::make_shared<Mesh>();
  const auto rows = static_cast<std::uint32_t>(p_profile.size());
  const auto columns = static_cast<std::uint32_t>(p_parts + 1);
  for (std::uint32_t row = 0; row < rows; ++row) {
    const ProfilePoint& point = p_profile[row];
    for (std::uint32_t column = 0; column < columns; ++column) {
      const float share = static_cast<float>(column) / static_cast<float>(p_parts);
      const float x = std::cos(share * 2 * Pi), z = std::sin(share * 2 * Pi);
      mesh->positions.push_back({x * point.radius, point.height, z * point.radius});
      mesh->normals.push_back(Vector3{x * point.normalOut, point.normalUp, z * point.normalOut}.Normalised());
      mesh->uvs.push_back({share, 1 - static_cast<float>(row) / static_cast<float>(rows - 1)});
    }
  }
  for (std::uint32_t row = 0; row + 1 < rows; ++row) {
    for (std::uint32_t column = 0; column + 1 < columns; ++column) {
      // Two neighbours in a row and the two below them. With 5 columns, row 1 and column 2 give 7,
      // 8, 12 and 13. Where a row has radius 0, one of the two triangles has no area.
      const std::uint32_t a = row * columns + column, b = a + 1, c = a + columns, d = c + 1;
      mesh->Indices().insert(mesh->Indices().end(), {a, c, b, b, c, d});
    }
  }
  mesh->ComputeBounds();
  return mesh;
}

// Right and up are half the sides. Each face gets four corners of its own, so that neighbouring
// faces keep separate normals and their edges look sharp.
void AddFace(Mesh& p_mesh, Vector3 p_centre, Vector3 p_right, Vector3 p_up) {
  const auto first = static_cast<std::uint32_t>(p_mesh.positions.size());
  // For a face at -z, right is x and up is y. Their product is +z, so it has to be turned round to
  // point outward.
  const Vector3 normal = Cross(p_right, p_up).Normalised() * -1.0f;
  for (const auto& [x, y] : {std::pair{-1.0f, -1.0f}, {1.0f, -1.0f}, {1.0f, 1.0f}, {-1.0f, 1.0f}}) {
    p_mesh.positions.push_back(p_centre + p_right * x + p_up * y);
    p_mesh.normals.push_back(normal);
    p_mesh.uvs.push_back({x * 0.5f + 0.5f, y * 0.5f + 0.5f});
  }
  for (const std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) p_mesh.Indices().push_back(first + corner);
}

}  // namespace

std::shared_ptr<Mesh> Shapes::Box(Vector3 p_size) {
  auto mesh = std::make_shared<Mesh>();
  const Vector3 x{p_size.x / 2, 0, 0}, y{0, p_size.y / 2, 0}, z{0, 0, p_size.z / 2};
  // Right and up as somebody sees them who looks at that face.
  AddFace(*mesh, -z, x, y);
  AddFace(*mesh, z, -x, y);
  AddFace(*mesh, -x, -z, y);
  AddFace(*mesh, x, z, y);
  AddFace(*mesh, y, x, z);
  AddFace(*mesh, -y, x, -z);
  mesh->ComputeBounds();
  return mesh;
}

// Lies at height 0 and faces up. Both counts must be at least 1. With 4 parts by 2 there are 5 * 3
// = 15 corners and 16 triangles.
std::shared_ptr<Mesh> Shapes::Plane(float p_length, float p_width, int p_partsAlong, int p_partsAcross) {
  auto mesh = std::make_shared<Mesh>();
  const auto rows = static_cast<std::uint32_t>(p_partsAcross + 1),
             columns = static_cast<std::uint32_t>(p_partsAlong + 1);
  for (std::uint32_t row = 0; row < rows; ++row) {
    for (std::uint32_t column = 0; column < columns; ++column) {
      const Vector2 uv{static_cast<float>(column) / static_cast<float>(p_partsAlong),
                       static_cast<float>(row) / static_cast<float>(p_partsAcross)};
      mesh->positions.push_back({(uv.x - 0.5f) * p_length, 0, (uv.y - 0.5f) * p_width});
      mesh->normals.push_back(Vector3::Up());
      mesh->uvs.push_back(uv);
    }
  }
  for (std::uint32_t row = 0; row + 1 < rows; ++row) {
    for (std::uint32_t column = 0; column + 1 < columns; ++column) {
      const std::uint32_t a = row * columns + column, b = a + 1, c = a + columns, d = c + 1;
      // Keeps the winding of AddFace and Turned: the cross product of a triangle's sides points
      // against its normal. Another order would have it culled from the wrong side.
      mesh->Indices().insert(mesh->Indices().end(), {a, b, d, a, d, c});
    }
  }
  mesh->ComputeBounds();
  return mesh;
}

std::shared_ptr<Mesh> Shapes::Quad() {
  auto mesh = std::make_shared<Mesh>();
  // Has sides of 1 and faces -z.
  AddFace(*mesh, {}, {0.5f, 0, 0}, {0, 0.5f, 0});
  mesh->ComputeBounds();
  return mesh;
}

std::shared_ptr<Mesh> Shapes::Sphere(float p_radius, int p_parts) {
  return Capsule(p_radius, p_radius * 2, p_parts);
}

std::shared_ptr<Mesh> Shapes::Capsule(float p_radius, float p_height, int p_parts) {
  std::vector<ProfilePoint> profile;
  // The height includes both caps. Anything up to twice the radius leaves no straight part, which
  // is how Sphere gets its shape.
  const float middle = std::max(p_height / 2 - p_radius, 0.0f);
  const int steps = std::max(p_parts / 4, 2);
  // The first half runs from the top to the equator, the second from there to the bottom. Both
  // have a row at the equator, and the strip between these two is the straight wall. With 16 parts
  // there are 4 steps and 10 rows.
  for (int half = 0; half < 2; ++half) {
    for (int i = 0; i <= steps; ++i) {
      const float angle = (static_cast<float>(i) / static_cast<float>(steps) + static_cast<float>(half)) * Pi / 2;
      const float out = std::sin(angle), up = std::cos(angle);
      profile.push_back({out * p_radius, up * p_radius + (half == 0 ? middle : -middle), out, up});
    }
  }
  return Turned(profile, p_parts);
}

std::shared_ptr<Mesh> Shapes::Cylinder(float p_radius, float p_height, int p_parts) {
  const float h = p_height / 2;
  // The rims stand twice in the profile, once with the cap's normal and once with the wall's,
  // which keeps the edge sharp.
  return Turned({{0, h, 0, 1},
                 {p_radius, h, 0, 1},
                 {p_radius, h, 1, 0},
                 {p_radius, -h, 1, 0},
                 {p_radius, -h, 0, -1},
                 {0, -h, 0, -1}},
                p_parts);
}

}  // namespace orlax
