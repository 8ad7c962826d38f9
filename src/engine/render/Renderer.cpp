#include "engine/render/Renderer.h"

#include "engine/core/ProcessWide.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

namespace {

ProcessWide<std::shared_ptr<Material>> s_defaultMaterial;

/// The box around a turned box.
Bounds Transformed(const Bounds& p_bounds, const Matrix4& p_transform) {
  const auto& m = p_transform.m;
  const Vector3 e = p_bounds.extents;
  const auto reach = [&](int p_row) {
    return std::abs(m[p_row]) * e.x + std::abs(m[p_row + 4]) * e.y + std::abs(m[p_row + 8]) * e.z;
  };
  return {p_transform.Point(p_bounds.centre), {reach(0), reach(1), reach(2)}};
}

}  // namespace

Renderer::Slot& Renderer::SlotAt(int p_index) {
  const auto index = static_cast<std::size_t>(p_index);
  if (index >= _materials.size()) _materials.resize(index + 1);
  return _materials[index];
}

const std::shared_ptr<Material>& Renderer::SharedMaterial(int p_index) const {
  const auto index = static_cast<std::size_t>(p_index);
  if (index < _materials.size() && _materials[index].material) return _materials[index].material;
  if (!*s_defaultMaterial) *s_defaultMaterial = Material::Create("Lit");
  return *s_defaultMaterial;
}

void Renderer::SetMaterial(std::shared_ptr<Material> p_material, int p_index) {
  Slot& slot = SlotAt(p_index);
  slot.material = std::move(p_material);
  slot.own = false;
}

Material& Renderer::OwnMaterial(int p_index) {
  Slot& slot = SlotAt(p_index);
  if (!slot.own) {
    slot.material = SharedMaterial(p_index)->Copy();
    slot.own = true;
  }
  return *slot.material;
}

PropertyValues& Renderer::Values(int p_index) {
  return SlotAt(p_index).values;
}

Bounds Renderer::WorldBounds() const {
  return Transformed(LocalBounds(), Object().LocalToWorld());
}

DrawItem Renderer::MakeItem(Drawable& p_drawable, int p_material) {
  DrawItem item;
  item.drawable = &p_drawable;
  item.material = SharedMaterial(p_material).get();
  const Slot& slot = SlotAt(p_material);
  item.values = slot.values.IsEmpty() ? nullptr : &slot.values;
  item.transform = Object().LocalToWorld();
  return item;
}

// --- Meshes

Mesh& MeshRenderer::OwnMesh() {
  if (!_ownMesh) {
    mesh = mesh ? mesh->Copy() : std::make_shared<Mesh>();
    _ownMesh = true;
  }
  return *mesh;
}

Bounds MeshRenderer::LocalBounds() const {
  return mesh ? mesh->GetBounds() : Bounds();
}

void MeshRenderer::Draw(DrawList& p_list) {
  if (!mesh) return;
  const int count = static_cast<int>(mesh->submeshes.size());
  for (int submesh = 0; submesh < count; ++submesh) {
    DrawItem item = MakeItem(*mesh, std::min(submesh, MaterialCount() - 1));
    item.submesh = submesh;
    p_list.Add(item);
  }
}

Bounds SkinnedMeshRenderer::LocalBounds() const {
  return mesh ? mesh->GetBounds() : Bounds();
}

Bounds SkinnedMeshRenderer::WorldBounds() const {
  // Around the bones, with room for what hangs on them.
  Bounds bounds;
  bool first = true;
  for (const auto& bone : bones) {
    if (!bone) continue;
    if (first) bounds = {bone->Position(), {}};
    bounds.Include(bone->Position());
    first = false;
  }
  if (first) return Renderer::WorldBounds();
  bounds.extents += Vector3::One() * 0.3f;
  return bounds;
}

void SkinnedMeshRenderer::Draw(DrawList& p_list) {
  if (!mesh) return;
  _pose.resize(std::min({bones.size(), mesh->bindPoses.size(), static_cast<std::size_t>(MaxBones)}));
  for (std::size_t i = 0; i < _pose.size(); ++i) {
    _pose[i] = (bones[i] ? bones[i]->LocalToWorld() : Object().LocalToWorld()) * mesh->bindPoses[i];
  }
  const int count = static_cast<int>(mesh->submeshes.size());
  for (int submesh = 0; submesh < count; ++submesh) {
    DrawItem item = MakeItem(*mesh, std::min(submesh, MaterialCount() - 1));
    item.submesh = submesh;
    item.shadow = shadowMesh.get();
    item.bones = _pose;
    p_list.Add(item);
  }
}

}  // namespace orlax
