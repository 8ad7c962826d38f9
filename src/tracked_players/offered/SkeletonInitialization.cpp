/*
 * Changes the material of an avatar's part by number and, on request, writes the part's present
 * pose into a mesh as plain vertices. Init turns the scene's list into the map that later calls
 * search, so it has to come before them.
 */
#include "tracked_players/offered/SkeletonInitialization.h"

#include <algorithm>
#include <utility>

#include "engine/scene/SceneObject.h"

namespace orlax {

namespace {

void BakePose(const SkinnedMeshRenderer& p_renderer, Mesh& p_mesh) {
  if (!p_renderer.mesh) return;
  const Mesh& rest = *p_renderer.mesh;
  const Matrix4 toObject = p_renderer.Object().LocalToWorld().Inverse();
  std::vector<Matrix4> pose;
  for (std::size_t i = 0; i < std::min(p_renderer.bones.size(), rest.bindPoses.size()); ++i) {
    // For a missing bone the object's matrix and its inverse cancel out, which leaves the bind
    // pose alone.
    const SceneObject& bone = p_renderer.bones[i] ? *p_renderer.bones[i] : p_renderer.Object();
    // Read from the right: from the rest mesh into the bone's axes, out to the world, back into
    // the object's axes.
    pose.push_back(toObject * bone.LocalToWorld() * rest.bindPoses[i]);
  }
  p_mesh.positions = rest.positions;
  p_mesh.normals = rest.normals;
  p_mesh.uvs = rest.uvs;
  p_mesh.colors = rest.colors;
  p_mesh.submeshes = rest.submeshes;
  for (std::size_t i = 0; i < rest.boneWeights.size(); ++i) {
    const auto& [bones, weights] = rest.boneWeights[i];
    Vector3 position, normal;
    for (std::size_t k = 0; k < bones.size(); ++k) {
      if (weights[k] == 0 || bones[k] >= pose.size()) continue;
      position += pose[bones[k]].Point(rest.positions[i]) * weights[k];
      if (!rest.normals.empty()) normal += pose[bones[k]].Direction(rest.normals[i]) * weights[k];
    }
    p_mesh.positions[i] = position;
    // A weighted sum of unit normals comes out shorter than one where bones turn differently.
    if (!rest.normals.empty()) p_mesh.normals[i] = normal.Normalised();
  }
  p_mesh.ComputeBounds();
  p_mesh.Changed();
}

}  // namespace

void SkeletonInitialization::Init() {
  for (const auto& [key, renderer] : _SkeletonRenderers) _renderers[key] = renderer;
}

void SkeletonInitialization::UpdateSelectedMeshRenderer(int p_key, std::shared_ptr<Material> p_material,
                                                        Mesh* p_mesh) const {
  const auto found = _renderers.find(p_key);
  // A known number may still have an empty renderer; in both cases p_mesh stays untouched.
  if (found == _renderers.end() || !found->second) return;
  found->second->SetMaterial(std::move(p_material));
  const auto skinned = found->second.As<SkinnedMeshRenderer>();
  if (p_mesh && skinned) BakePose(*skinned, *p_mesh);
}

}  // namespace orlax
