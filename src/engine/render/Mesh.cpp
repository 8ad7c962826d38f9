/*
 * Keeps triangles in step with their buffers in graphics memory. Each noted change raises a
 * version, and may leave a box that tells where it happened. When a shape is drawn, Upload
 * compares what was noted with what was sent, and sends only if something is new. A Mesh then
 * sends all its arrays, while a Batch can send just a run of vertices. Arrays changed without a
 * note may therefore stay unseen.
 */
#include "engine/render/Mesh.h"

#include <algorithm>

#include "engine/render/DrawableParts.h"

namespace orlax {

namespace {

void SetAttribute(Attribute p_attribute, int p_floats, std::size_t p_stride, std::size_t p_offset) {
  glEnableVertexAttribArray(p_attribute);
  glVertexAttribPointer(p_attribute, p_floats, GL_FLOAT, GL_FALSE, static_cast<GLsizei>(p_stride),
                        reinterpret_cast<const void*>(p_offset));
}

Bounds Around(const std::vector<Vector3>& p_points) {
  if (p_points.empty()) return {};
  Vector3 low = p_points.front();
  Vector3 high = low;
  for (const Vector3& point : p_points) {
    low = {std::min(low.x, point.x), std::min(low.y, point.y), std::min(low.z, point.z)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y), std::max(high.z, point.z)};
  }
  return Bounds::FromCorners(low, high);
}

template <class T>
std::int64_t BytesOf(const std::vector<T>& p_values) {
  return static_cast<std::int64_t>(p_values.size() * sizeof(T));
}

}  // namespace

Drawable::Drawable() : _handle(std::make_unique<Handle>()) {}

Drawable::~Drawable() = default;

// A change without a box may be anywhere, so the older boxes are of no use to anyone who looks
// from before it.
void Drawable::NoteChange() {
  ++_version;
  _lastChanges.clear();
}

// The list holds one box for each of the newest versions without a gap. A full list loses its
// older 32 boxes at once, so that not every call has to move the rest.
void Drawable::NoteChange(const Bounds& p_within) {
  constexpr std::size_t most = 64;  // whoever hasn't looked for longer takes it as all new
  if (_lastChanges.size() == most) _lastChanges.erase(_lastChanges.begin(), _lastChanges.begin() + most / 2);
  ++_version;
  _lastChanges.push_back(p_within);
}

// At version 10 with three boxes, asking since 8 gives the last two, and asking since 6 gives
// none. The span points into the list, so it holds only until the next change is noted.
std::optional<std::span<const Bounds>> Drawable::ChangedSince(std::uint32_t p_version) const {
  const std::size_t count = _version - p_version;
  if (count > _lastChanges.size()) return std::nullopt;
  return std::span(_lastChanges).last(count);
}

// Leaves the vertex array bound, which the Upload methods need: attributes and the index buffer
// are remembered in it. True means that it is new and has no attributes yet.
bool Drawable::Handle::Make() {
  const bool fresh = !array.Exists();
  if (fresh) {
    array.Make();
    vertices.Make();
    indices.Make();
  }
  glBindVertexArray(array.Name());
  return fresh;
}

// --- Mesh

void Mesh::Upload(Handle& p_handle) {
  const bool fresh = p_handle.Make();
  if (!fresh && _uploaded == Version()) return;
  _uploaded = Version();

  // Positions have a buffer of their own. Normals behind them would be as far away as the mesh is large, and some
  // drivers make a program for each distance.
  if (!p_handle.positions.Exists()) p_handle.positions.Make();
  glBindBuffer(GL_ARRAY_BUFFER, p_handle.positions.Name());
  glBufferData(GL_ARRAY_BUFFER, BytesOf(positions), positions.data(), GL_STATIC_DRAW);
  SetAttribute(PositionAttribute, 3, 0, 0);

  glBindBuffer(GL_ARRAY_BUFFER, p_handle.vertices.Name());
  // Arrays of the wrong length count here too although they are skipped below, so the buffer can
  // be larger than needed but not too small.
  const std::int64_t size = BytesOf(normals) + BytesOf(uvs) + BytesOf(colors) + BytesOf(boneWeights);
  glBufferData(GL_ARRAY_BUFFER, size, nullptr, GL_STATIC_DRAW);
  std::int64_t offset = 0;
  // Packs one array behind the last and moves the offset on. With 0 floats it only copies, and the
  // caller describes the layout.
  const auto add = [&](const auto& p_values, Attribute p_attribute, int p_floats) {
    if (p_values.size() != positions.size()) {  // shaders see a fixed value then
      glDisableVertexAttribArray(p_attribute);
      return false;
    }
    glBufferSubData(GL_ARRAY_BUFFER, offset, BytesOf(p_values), p_values.data());
    if (p_floats > 0) SetAttribute(p_attribute, p_floats, 0, static_cast<std::size_t>(offset));
    offset += BytesOf(p_values);
    return true;
  };
  add(normals, NormalAttribute, 3);
  add(uvs, UvAttribute, 2);
  add(colors, ColorAttribute, 4);
  const auto bones = static_cast<std::size_t>(offset);
  if (add(boneWeights, BonesAttribute, 0)) {
    glEnableVertexAttribArray(BonesAttribute);
    glVertexAttribIPointer(BonesAttribute, 4, GL_UNSIGNED_BYTE, sizeof(BoneWeights),
                           reinterpret_cast<const void*>(bones));
    SetAttribute(WeightsAttribute, 4, sizeof(BoneWeights), bones + offsetof(BoneWeights, weights));
  }

  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, p_handle.indices.Name());
  std::int64_t indexBytes = 0;
  for (const auto& submesh : submeshes) indexBytes += BytesOf(submesh);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, indexBytes, nullptr, GL_STATIC_DRAW);
  p_handle.ranges.clear();
  std::int64_t first = 0;
  for (const auto& submesh : submeshes) {
    glBufferSubData(GL_ELEMENT_ARRAY_BUFFER, first, BytesOf(submesh), submesh.data());
    // A range starts at a byte but counts indices. Submeshes of 36 and 6 indices give {0, 36} and
    // {144, 6}.
    p_handle.ranges.push_back({static_cast<std::size_t>(first), static_cast<GLsizei>(submesh.size())});
    first += BytesOf(submesh);
  }
  gl::MemoryInUse().uploadedBytes += BytesOf(positions) + size + indexBytes;
}

// Indices must lie within the positions, as nothing checks them here. A single submesh gets no box
// of its own, because BoundsOf falls back to that of the whole mesh.
void Mesh::ComputeBounds() {
  _bounds = Around(positions);
  _submeshBounds.clear();
  if (submeshes.size() == 1) return;
  std::vector<Vector3> corners;
  for (const std::vector<std::uint32_t>& indices : submeshes) {
    corners.clear();
    for (const std::uint32_t index : indices) corners.push_back(positions[index]);
    _submeshBounds.push_back(Around(corners));
  }
}

void Mesh::SetBounds(const Bounds& p_bounds) {
  _bounds = p_bounds;
  _submeshBounds.clear();
}

const Bounds& Mesh::BoundsOf(int p_submesh) const {
  const auto index = static_cast<std::size_t>(p_submesh);
  return index < _submeshBounds.size() ? _submeshBounds[index] : _bounds;
}

// Worked out once for each version. A vertex counts for each bone that moves it with a weight
// above 0, and a bone that moves none gets an empty box but keeps its place in the list.
const std::vector<Bounds>& Mesh::BoneBounds() {
  if (_boneBoundsVersion == Version()) return _boneBounds;
  _boneBoundsVersion = Version();
  std::vector<std::vector<Vector3>> moved(bindPoses.size());
  for (std::size_t i = 0; i < std::min(positions.size(), boneWeights.size()); ++i) {
    const BoneWeights& weights = boneWeights[i];
    for (std::size_t j = 0; j < weights.bones.size(); ++j) {
      const std::size_t bone = weights.bones[j];
      if (weights.weights[j] > 0 && bone < moved.size()) moved[bone].push_back(bindPoses[bone].Point(positions[i]));
    }
  }
  _boneBounds.clear();
  for (const std::vector<Vector3>& points : moved) _boneBounds.push_back(Around(points));
  return _boneBounds;
}

// Boxes of submeshes are not copied, so BoundsOf gives the whole box on the copy until
// ComputeBounds is called.
std::shared_ptr<Mesh> Mesh::Copy() const {
  auto copy = std::make_shared<Mesh>();
  copy->positions = positions;
  copy->normals = normals;
  copy->uvs = uvs;
  copy->colors = colors;
  copy->boneWeights = boneWeights;
  copy->bindPoses = bindPoses;
  copy->submeshes = submeshes;
  copy->_bounds = _bounds;
  return copy;
}

// --- Batch

void Batch::Changed() {
  _allChanged = true;
  NoteChange();
}

void Batch::Changed(const Bounds& p_within) {
  _allChanged = true;
  NoteChange(p_within);
}

void Batch::VerticesChanged(std::size_t p_first, std::size_t p_count, const Bounds& p_within) {
  const std::size_t end = p_first + p_count;
  // An end of 0 means that nothing is waiting, so this must come before the end is raised.
  // Vertices 10 to 13 and then 30 to 31 become one run from 10 up to 32, with those between sent
  // too.
  _firstChanged = _endChanged == 0 ? p_first : std::min(_firstChanged, p_first);
  _endChanged = std::max(_endChanged, end);
  NoteChange(p_within);
}

void Batch::Clear() {
  vertices.clear();
  indices.clear();
  Changed();
}

void Batch::AddQuad(const BatchVertex& p_a, const BatchVertex& p_b, const BatchVertex& p_c, const BatchVertex& p_d) {
  const auto first = static_cast<std::uint32_t>(vertices.size());
  vertices.insert(vertices.end(), {p_a, p_b, p_c, p_d});
  indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
  Changed();
}

void Batch::Upload(Handle& p_handle) {
  const bool fresh = p_handle.Make();
  // The layout of a BatchVertex is fixed, so the vertex array needs it only once, and the index
  // buffer stays bound in it for later uploads.
  if (fresh) {
    glBindBuffer(GL_ARRAY_BUFFER, p_handle.vertices.Name());
    constexpr std::size_t stride = sizeof(BatchVertex);
    SetAttribute(PositionAttribute, 3, stride, offsetof(BatchVertex, position));
    SetAttribute(UvAttribute, 2, stride, offsetof(BatchVertex, uv));
    SetAttribute(ColorAttribute, 4, stride, offsetof(BatchVertex, color));
    SetAttribute(Extra0Attribute, 4, stride, offsetof(BatchVertex, extra0));
    SetAttribute(Extra1Attribute, 4, stride, offsetof(BatchVertex, extra1));
    SetAttribute(Extra2Attribute, 4, stride, offsetof(BatchVertex, extra2));
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, p_handle.indices.Name());
  }
  // The only branch that sends indices and sets the range, so a change of their number has to be
  // noted with Changed.
  if (fresh || _allChanged) {
    glBindBuffer(GL_ARRAY_BUFFER, p_handle.vertices.Name());
    glBufferData(GL_ARRAY_BUFFER, BytesOf(vertices), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, BytesOf(indices), indices.data(), GL_STREAM_DRAW);
    p_handle.ranges.assign(1, {0, static_cast<GLsizei>(indices.size())});
    gl::MemoryInUse().uploadedBytes += BytesOf(vertices) + BytesOf(indices);
  } else if (_endChanged > _firstChanged) {
    // The vertices may have become fewer since the change was noted.
    const auto end = std::min(_endChanged, vertices.size());
    const auto bytes = static_cast<std::int64_t>((end - _firstChanged) * sizeof(BatchVertex));
    glBindBuffer(GL_ARRAY_BUFFER, p_handle.vertices.Name());
    glBufferSubData(GL_ARRAY_BUFFER, static_cast<std::int64_t>(_firstChanged * sizeof(BatchVertex)), bytes,
                    vertices.data() + _firstChanged);
    gl::MemoryInUse().uploadedBytes += bytes;
  }
  _allChanged = false;
  _firstChanged = _endChanged = 0;
}

}  // namespace orlax
