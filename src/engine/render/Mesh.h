#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/maths/Color.h"
#include "engine/maths/Geometry.h"
#include "engine/maths/Matrix4.h"
#include "engine/scene/EngineObject.h"

namespace orlax {

/// Triangles that can be drawn: a `Mesh` or a `Batch`. A side is a front side when its corners run counter-clockwise
/// as seen on the screen. What hasn't changed is not sent to the graphics memory again.
class Drawable : public EngineObject {
 public:
  ~Drawable() override;

  /// Grows with each change that somebody has told of.
  std::uint32_t Version() const { return _version; }
  /// The boxes in which something changed since an older version; none when that may be anywhere.
  std::optional<std::span<const Bounds>> ChangedSince(std::uint32_t p_version) const;

 protected:
  Drawable();
  void NoteChange();
  void NoteChange(const Bounds& p_within);

  struct Handle;  // the graphics library's names

 private:
  friend class Painter;
  /// Brings what is new to the graphics memory. Only while drawing.
  virtual void Upload(Handle& p_handle) = 0;

  std::unique_ptr<Handle> _handle;
  std::uint32_t _version = 1;
  std::vector<Bounds> _lastChanges;  // a box for each of the last versions
};

/// Up to four bones that move a vertex. The weights add up to 1.
struct BoneWeights {
  std::array<std::uint8_t, 4> bones{};
  std::array<float, 4> weights{1, 0, 0, 0};
};

/// A solid thing. All arrays but the positions may be empty; the others have as many entries as there are positions.
/// Change them as you like and say what you did with `Changed`.
class Mesh final : public Drawable {
 public:
  std::vector<Vector3> positions;
  std::vector<Vector3> normals;
  std::vector<Vector2> uvs;
  std::vector<Color> colors;
  std::vector<BoneWeights> boneWeights;
  /// For each bone, how the mesh lies in the bone's own axes when it is in its original pose.
  std::vector<Matrix4> bindPoses;
  /// Three indices a triangle; one list for each submesh, which has a material of its own.
  std::vector<std::vector<std::uint32_t>> submeshes{1};

  std::vector<std::uint32_t>& Indices() { return submeshes.front(); }

  /// To call after each change of the arrays. Without it the picture stays as it is.
  void Changed() { NoteChange(); }

  void ComputeBounds();
  const Bounds& GetBounds() const { return _bounds; }
  void SetBounds(const Bounds& p_bounds);
  /// Of one submesh; those of the whole mesh after `SetBounds`. Large things that move their look should have several:
  /// only the pixels around them are drawn anew.
  const Bounds& BoundsOf(int p_submesh) const;
  /// For each bone the box around all that it moves, in the bone's axes: together they hold the mesh in any pose.
  const std::vector<Bounds>& BoneBounds();

  std::shared_ptr<Mesh> Copy() const;

 private:
  void Upload(Handle& p_handle) override;

  Bounds _bounds;
  std::vector<Bounds> _submeshBounds;  // where there are several
  std::vector<Bounds> _boneBounds;
  std::uint32_t _boneBoundsVersion = 0;
  std::uint32_t _uploaded = 0;
};

/// A corner of something flat or thin: interface, text, lines. What the extra values mean is up to the shader.
struct BatchVertex {
  Vector3 position;
  Vector2 uv;
  Color color;
  Vector4 extra0;
  Vector4 extra1;
  Vector4 extra2;
};

/// Triangles that are built anew often. Fill the arrays and say what changed.
class Batch final : public Drawable {
 public:
  std::vector<BatchVertex> vertices;
  std::vector<std::uint32_t> indices;

  void Changed();
  /// The picture changed only within that box, which holds what was there before too.
  void Changed(const Bounds& p_within);
  /// Only these vertices changed, and no index.
  void VerticesChanged(std::size_t p_first, std::size_t p_count, const Bounds& p_within);
  void Clear();

  /// Two triangles over the next four vertices, whose corners run around the rectangle.
  void AddQuad(const BatchVertex& p_a, const BatchVertex& p_b, const BatchVertex& p_c, const BatchVertex& p_d);

 private:
  void Upload(Handle& p_handle) override;

  std::size_t _firstChanged = 0;
  std::size_t _endChanged = 0;
  bool _allChanged = true;
};

/// Ready-made shapes, each centred at the origin.
namespace Shapes {

std::shared_ptr<Mesh> Box(Vector3 p_size);
/// Lies flat and looks up.
std::shared_ptr<Mesh> Plane(float p_length, float p_width, int p_partsAlong = 1, int p_partsAcross = 1);
/// Stands upright and looks to -z, where a camera at the start of the z axis is. 1 x 1.
std::shared_ptr<Mesh> Quad();
std::shared_ptr<Mesh> Sphere(float p_radius, int p_parts = 32);
/// Stands upright; the height includes both caps.
std::shared_ptr<Mesh> Capsule(float p_radius, float p_height, int p_parts = 24);
std::shared_ptr<Mesh> Cylinder(float p_radius, float p_height, int p_parts = 32);

}  // namespace Shapes

}  // namespace orlax
