#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/maths/Geometry.h"
#include "engine/maths/Matrix4.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

namespace orlax {

/// One thing to draw. What it points to lives until the frame is drawn.
///
/// An item that is the same as in the frame before is not drawn again: the same drawable, material, values, place and
/// bones. Drawables and textures count their changes; materials and values may be set at any time.
struct DrawItem {
  Drawable* drawable = nullptr;
  Drawable* shadow = nullptr;  // throws the shadow in its place, when there is one
  Material* material = nullptr;
  const PropertyValues* values = nullptr;  // win over the material's
  Matrix4 transform;                       // from the drawable's axes to the world, or to screen pixels
  int submesh = 0;
  std::span<const Matrix4> bones;
  Bounds bounds{};  // in the world, or in screen pixels; without extents those of the renderer hold
};

/// What the renderers give in one frame. Keeps its memory from frame to frame.
class DrawList {
 public:
  void Add(const DrawItem& p_item) { items.push_back(p_item); }

  std::vector<DrawItem> items;
};

/// Base of everything that can be seen. Derived classes tell in each frame what to draw; cameras choose by layer.
///
/// Only what has changed is drawn again, so `WorldBounds` must hold every pixel that the renderer can touch: the width
/// of lines, and what a shader moves. Where they are too small, old pixels stay in the picture. Who can't tell gives a
/// box without extents: then each change costs a whole picture.
class Renderer : public Component {
 public:
  Renderer();
  ~Renderer() override;

  /// Among translucent things: higher ones are drawn later, whatever their distance. On the screen: later is on top.
  int order = 0;
  bool castsShadow = true;
  /// Drawn after all cameras, over the finished picture, in screen pixels from the lower left corner. Colours come out
  /// exactly as given.
  bool onScreen = false;

  // --- Materials, by index. Index 0 always exists.

  int MaterialCount() const { return static_cast<int>(_materials.size()); }
  const std::shared_ptr<Material>& SharedMaterial(int p_index = 0) const;
  void SetMaterial(std::shared_ptr<Material> p_material, int p_index = 0);
  /// A copy that only this renderer uses, made at the first call and freed with the renderer.
  Material& OwnMaterial(int p_index = 0);
  /// Values for this renderer alone, without a copy of the material. `Clear` brings the material's own ones back.
  PropertyValues& Values(int p_index = 0);

  // --- Where it is, also while it is inactive

  virtual Bounds LocalBounds() const = 0;
  virtual Bounds WorldBounds() const;

  /// Adds what there is to draw, in order. Called once a frame while the renderer is active.
  virtual void Draw(DrawList& p_list) = 0;

 protected:
  /// The item for one of the materials, at the object's place.
  DrawItem MakeItem(Drawable& p_drawable, int p_material = 0);

 private:
  struct Slot {
    std::shared_ptr<Material> material;
    PropertyValues values;
    bool own = false;
  };
  Slot& SlotAt(int p_index);

  std::vector<Slot> _materials{1};
};

class MeshRenderer final : public Renderer {
 public:
  std::shared_ptr<Mesh> mesh;
  /// Throws the shadow in its place: without what is finer than 2 cm, which comes out as blocks. None means the mesh.
  std::shared_ptr<Mesh> shadowMesh;

  /// The mesh, changed for this renderer alone from now on.
  Mesh& OwnMesh();

  Bounds LocalBounds() const override;
  void Draw(DrawList& p_list) override;

 private:
  bool _ownMesh = false;
};

/// A mesh that follows the places of its bones.
class SkinnedMeshRenderer final : public Renderer {
 public:
  static constexpr int MaxBones = 128;

  std::shared_ptr<Mesh> mesh;
  /// A simpler one for the shadow, with the same bones. None means the mesh itself.
  std::shared_ptr<Mesh> shadowMesh;
  /// In the order of the mesh's bind poses.
  std::vector<Ref<SceneObject>> bones;

  Bounds LocalBounds() const override;
  Bounds WorldBounds() const override;
  void Draw(DrawList& p_list) override;

 private:
  std::vector<Matrix4> _pose;
};

}  // namespace orlax
