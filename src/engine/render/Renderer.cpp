/*
 * Turns what hangs on a scene object into items for a DrawList, one for each submesh that isn't
 * empty. Materials and values live in numbered slots, which grow on demand; an empty slot falls
 * back to one default material for the whole process. MakeItem fills in what plain and skinned
 * meshes share, and each Draw adds the submesh, the shadow mesh and, if skinned, the bones.
 */
#include "engine/render/Renderer.h"

#include "engine/core/ProcessWide.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

namespace {

ProcessWide<std::shared_ptr<Material>> s_defaultMaterial;

}  // namespace

// The index must not be negative. Growing may move the slots, so a reference from here holds only
// until a higher index is asked for.
Renderer::Slot& Renderer::SlotAt(int p_index) {
  const auto index = static_cast<std::size_t>(p_index);
  if (index >= _materials.size()) _materials.resize(index + 1);
  return _materials[index];
}

const std::shared_ptr<Material>& Renderer::SharedMaterial(int p_index) const {
  const auto index = static_cast<std::size_t>(p_index);
  if (index < _materials.size() && _materials[index].material) return _materials[index].material;
  // Made on first need and then shared, so changes to it show on every renderer that falls back to
  // it.
  if (!*s_defaultMaterial) *s_defaultMaterial = Material::Create("Lit");
  return *s_defaultMaterial;
}

void Renderer::SetMaterial(std::shared_ptr<Material> p_material, int p_index) {
  Slot& slot = SlotAt(p_index);
  slot.material = std::move(p_material);
  // The new material may be shared with others, so the next OwnMaterial has to copy it.
  slot.own = false;
}

Material& Renderer::OwnMaterial(int p_index) {
  Slot& slot = SlotAt(p_index);
  if (!slot.own) {
    // An empty slot gets a copy of the default, which itself stays unchanged.
    slot.material = SharedMaterial(p_index)->Copy();
    slot.own = true;
  }
  return *slot.material;
}

PropertyValues& Renderer::Values(int p_index) {
  return SlotAt(p_index).values;
}

Bounds Renderer::WorldBounds() const {
  return Object().LocalToWorld().Box(LocalBounds());
}

DrawItem Renderer::MakeItem(Drawable& p_drawable, int p_material) {
  DrawItem item;
  item.drawable = &p_drawable;
  item.material = SharedMaterial(p_material).get();
  const Slot& slot = SlotAt(p_material);
  // The item only points at the material and values, so the slots must stay where they are while
  // it is in use.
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
    if (mesh->submeshes[static_cast<std::size_t>(submesh)].empty()) continue;  // without a size it would be anywhere
    // Submeshes beyond the last material share it: three submeshes with two materials use 0, 1 and
    // 1.
    DrawItem item = MakeItem(*mesh, std::min(submesh, MaterialCount() - 1));
    item.submesh = submesh;
    item.shadow = shadowMesh.get();
    if (count > 1) item.bounds = item.transform.Box(mesh->BoundsOf(submesh));
    p_list.Add(item);
  }
}

Bounds SkinnedMeshRenderer::LocalBounds() const {
  return mesh ? mesh->GetBounds() : Bounds();
}

Bounds SkinnedMeshRenderer::WorldBounds() const {
  if (!mesh) return Renderer::WorldBounds();
  const std::vector<Bounds>& moved = mesh->BoneBounds();
  std::optional<Bounds> all;
  for (std::size_t i = 0; i < std::min(bones.size(), moved.size()); ++i) {
    if (moved[i].extents == Vector3()) continue;  // moves nothing
    // A missing bone counts as the object itself, as in Draw, so that box and picture agree.
    const Bounds part = (bones[i] ? *bones[i] : Object()).LocalToWorld().Box(moved[i]);
    if (all) {
      all->Include(part);
    } else {
      all = part;
    }
  }
  return all ? *all : Renderer::WorldBounds();
}

void SkinnedMeshRenderer::Draw(DrawList& p_list) {
  if (!mesh) return;
  // The shortest list decides, so no index runs past an end.
  _pose.resize(std::min({bones.size(), mesh->bindPoses.size(), static_cast<std::size_t>(MaxBones)}));
  for (std::size_t i = 0; i < _pose.size(); ++i) {
    // The bind pose works first, then the bone, which brings vertices straight into the world.
    _pose[i] = (bones[i] ? bones[i]->LocalToWorld() : Object().LocalToWorld()) * mesh->bindPoses[i];
  }
  const int count = static_cast<int>(mesh->submeshes.size());
  for (int submesh = 0; submesh < count; ++submesh) {
    if (mesh->submeshes[static_cast<std::size_t>(submesh)].empty()) continue;  // without a size it would be anywhere
    DrawItem item = MakeItem(*mesh, std::min(submesh, MaterialCount() - 1));
    item.submesh = submesh;
    item.shadow = shadowMesh.get();
    item.bones = _pose;
    p_list.Add(item);
  }
}

}  // namespace orlax
