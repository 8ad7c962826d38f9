/*
 * Shapes are gathered as faces of four corners in one mesh, which `Finish` hands over. Boxes,
 * poles and pictures all end in the `AddFace` that takes an array; it alone adds corners, so
 * positions, normals, colours and uvs keep the same length. `AddMesh` then puts the mesh under a
 * parent with a material, such as one from `Painted`.
 */
#include "venues/MeshSketch.h"

#include <cmath>
#include <utility>

#include "engine/scene/SceneObject.h"

namespace orlax {

void MeshSketch::AddFace(const std::array<Corner, 4>& p_corners) {
  const auto first = static_cast<std::uint32_t>(_mesh->positions.size());
  for (const Corner& corner : p_corners) {
    _mesh->positions.push_back(corner.position);
    _mesh->normals.push_back(corner.normal);
    _mesh->colors.push_back(corner.color);
    _mesh->uvs.push_back(corner.uv);
  }
  // Two triangles share the diagonal from the first corner to the third. In a mesh with four
  // corners already, the new ones are 4, 5, 6 and 4, 6, 7.
  for (const std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) _mesh->Indices().push_back(first + corner);
}

void MeshSketch::AddPicture(Vector3 p_a, Vector3 p_b, Vector3 p_c, Vector3 p_d, const Color& p_color,
                            const Rect& p_part) {
  // The order of the factors makes the normal point to the side from which the corners run
  // counter-clockwise; swapped, faces would be lit from behind.
  const Vector3 normal = Cross(p_c - p_a, p_b - p_a).Normalised();
  const Vector2 low = p_part.Min(), high = p_part.Max();
  AddFace({{{p_a, normal, p_color, low},
            {p_b, normal, p_color, {high.x, low.y}},
            {p_c, normal, p_color, high},
            {p_d, normal, p_color, {low.x, high.y}}}});
}

void MeshSketch::AddFace(Vector3 p_a, Vector3 p_b, Vector3 p_c, Vector3 p_d, const Color& p_color) {
  AddPicture(p_a, p_b, p_c, p_d, p_color, {});
}

void MeshSketch::AddBox(Vector3 p_centre, Vector3 p_size, const Color& p_color, float p_bottomShade,
                        const Quaternion& p_turn) {
  const std::size_t first = _mesh->positions.size();
  const Vector3 h = p_size * 0.5f;
  const auto at = [&](float x, float y, float z) { return p_centre + p_turn * Vector3{x * h.x, y * h.y, z * h.z}; };
  AddFace(at(-1, -1, -1), at(1, -1, -1), at(1, 1, -1), at(-1, 1, -1), p_color);
  AddFace(at(1, -1, 1), at(-1, -1, 1), at(-1, 1, 1), at(1, 1, 1), p_color);
  AddFace(at(-1, -1, 1), at(-1, -1, -1), at(-1, 1, -1), at(-1, 1, 1), p_color);
  AddFace(at(1, -1, -1), at(1, -1, 1), at(1, 1, 1), at(1, 1, -1), p_color);
  AddFace(at(-1, 1, -1), at(1, 1, -1), at(1, 1, 1), at(-1, 1, 1), p_color);
  AddFace(at(-1, -1, 1), at(1, -1, 1), at(1, -1, -1), at(-1, -1, -1), p_color);
  // Begins at this box's own corners, so earlier shapes keep their colours. Heights are compared
  // after the turn, so in a tilted box whichever corners end up below the centre darken. Alpha
  // stays as given.
  for (std::size_t i = first; i < _mesh->positions.size(); ++i) {
    if (_mesh->positions[i].y >= p_centre.y) continue;
    _mesh->colors[i] = (p_color * p_bottomShade).WithAlpha(p_color.a);
  }
}

void MeshSketch::AddPole(Vector3 p_foot, float p_height, float p_radius, float p_topRadius, const Color& p_color,
                         int p_sides) {
  const auto corner = [&](int p_side, float p_up) -> Corner {
    const float round = static_cast<float>(p_side) / static_cast<float>(p_sides) * 2 * Pi;
    const Vector3 out{std::cos(round), 0, std::sin(round)};
    // Leans upward as the pole narrows. With height 2 and radii 0.5 and 0.1 it is 2 outward and
    // 0.4 up, at right angles to a wall that goes 0.4 inward over 2 up.
    const Vector3 normal = (out * p_height + Vector3::Up() * (p_radius - p_topRadius)).Normalised();
    const float radius = LerpUnclamped(p_radius, p_topRadius, p_up);
    return {p_foot + out * radius + Vector3{0, p_height * p_up, 0}, normal, p_color, {}};
  };
  for (int i = 0; i < p_sides; ++i) {
    AddFace({corner(i, 0), corner(i + 1, 0), corner(i + 1, 1), corner(i, 1)});
    const Vector3 top = p_foot + Vector3{0, p_height, 0};
    // Closes the top with a wedge for each side; the centre is given twice, so the second triangle
    // has no area. A pole that ends in a point needs none, and the foot stays open.
    if (p_topRadius > 0) AddFace(corner(i, 1).position, corner(i + 1, 1).position, top, top, p_color);
  }
}

std::shared_ptr<Mesh> MeshSketch::Finish() {
  // Comes after the last shape, since bounds don't follow corners added later. The sketch still
  // shares the mesh it returns.
  _mesh->ComputeBounds();
  return _mesh;
}

MeshRenderer& AddMesh(SceneObject& p_parent, const char* p_name, std::shared_ptr<Mesh> p_mesh,
                      std::shared_ptr<Material> p_material) {
  auto& renderer = SceneObject::Create(p_name, &p_parent).AddComponent<MeshRenderer>();
  renderer.mesh = std::move(p_mesh);
  renderer.SetMaterial(std::move(p_material));
  return renderer;
}

std::shared_ptr<Material> Painted(float p_roughness) {
  auto material = Material::Create("Lit");
  material->SetFloat("_Roughness", p_roughness);
  return material;
}

}  // namespace orlax
