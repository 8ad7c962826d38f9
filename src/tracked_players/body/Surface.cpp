/*
 * Makes triangle meshes from fields that are negative inside a shape, and reworks such meshes. In
 * Grow, a Grid finds the cells that the surface crosses and joins them with faces; the corners are
 * then evened out, reduced in number and pulled back onto the field before they get normals and
 * light. The other functions cut a mesh along a second field, repaint a region, close open edges
 * with a hem, add tubes, or mirror, move and join meshes. One index stands for the same corner in
 * positions, normals, colors and uvs, so whoever adds a corner must add to all four.
 */
#include "tracked_players/body/Surface.h"

#include <array>
#include <cmath>
#include <limits>
#include <unordered_map>

#include "engine/maths/Matrix4.h"
#include "tracked_players/body/Simplify.h"

namespace orlax::athlete {

namespace {

// The result points out of the shape and isn't of unit length: its length tells how fast the field
// rises, which PullToSurface needs.
Vector3 Slope(const Field& p_field, Vector3 p, float p_step) {
  // Four corners of a tetrahedron give the slope with the fewest readings.
  constexpr std::array<Vector3, 4> corners{{{1, -1, -1}, {-1, -1, 1}, {-1, 1, -1}, {1, 1, 1}}};
  Vector3 slope;
  for (const Vector3 corner : corners) slope += corner * p_field(p + corner * p_step);
  return slope / (4.0f * p_step);
}

/// The field's values at the corners of a grid. Only the blocks that the surface may cross are read.
class Grid {
 public:
  Grid(const Field& p_field, const Bounds& p_bounds, float p_cell)
      : _field(p_field), _origin(p_bounds.Min()), _cell(p_cell) {
    const Vector3 size = p_bounds.Size();
    // Rounds up to whole blocks, plus one for the corners at the far end. A length of 10 cells
    // needs 2 blocks of 6 and so 13 corners.
    _x = Blocks(size.x) * BlockSize + 1;
    _y = Blocks(size.y) * BlockSize + 1;
    _z = Blocks(size.z) * BlockSize + 1;
    const auto count = static_cast<std::size_t>(_x) * static_cast<std::size_t>(_y) * static_cast<std::size_t>(_z);
    // NaN marks a corner that hasn't been read. Neighbouring blocks share a layer of corners, and
    // the mark spares them a second reading.
    _values.assign(count, std::numeric_limits<float>::quiet_NaN());
    _vertices.assign(count, NoVertex);
  }

  Surface Wrap() {
    for (int x = 0; x + 1 < _x; x += BlockSize) {
      for (int y = 0; y + 1 < _y; y += BlockSize) {
        for (int z = 0; z + 1 < _z; z += BlockSize) WrapBlock(x, y, z);
      }
    }
    // Faces join cells of different blocks, so they have to wait until the vertices of all blocks
    // are there.
    for (const std::array<int, 3>& cell : _crossed) AddFaces(cell[0], cell[1], cell[2]);
    return std::move(_surface);
  }

 private:
  static constexpr int BlockSize = 6;
  static constexpr std::uint32_t NoVertex = std::numeric_limits<std::uint32_t>::max();

  int Blocks(float p_length) const { return static_cast<int>(std::ceil(p_length / _cell / BlockSize)); }
  std::size_t Index(int x, int y, int z) const {
    return (static_cast<std::size_t>(x) * static_cast<std::size_t>(_y) + static_cast<std::size_t>(y)) *
               static_cast<std::size_t>(_z) +
           static_cast<std::size_t>(z);
  }
  Vector3 Place(float x, float y, float z) const { return _origin + Vector3{x, y, z} * _cell; }

  void WrapBlock(int p_x, int p_y, int p_z) {
    // From the middle to a corner of the block it is 3 * 1.7321, about 5.2 cells. With a quarter
    // added, a block is left out when the field reads more than about 6.5 cells there. A field
    // that overstates distances by more would lose blocks and leave holes.
    const float half = BlockSize * 0.5f;
    const Vector3 middle =
        Place(static_cast<float>(p_x) + half, static_cast<float>(p_y) + half, static_cast<float>(p_z) + half);
    // Blended fields may read a little more than the true distance.
    if (std::abs(_field(middle)) > half * _cell * 1.7321f * 1.25f) return;
    for (int x = p_x; x <= p_x + BlockSize; ++x) {
      for (int y = p_y; y <= p_y + BlockSize; ++y) {
        for (int z = p_z; z <= p_z + BlockSize; ++z) {
          float& value = _values[Index(x, y, z)];
          if (std::isnan(value)) {
            value = _field(Place(static_cast<float>(x), static_cast<float>(y), static_cast<float>(z)));
          }
        }
      }
    }
    for (int x = p_x; x < p_x + BlockSize; ++x) {
      for (int y = p_y; y < p_y + BlockSize; ++y) {
        for (int z = p_z; z < p_z + BlockSize; ++z) WrapCell(x, y, z);
      }
    }
  }

  /// One vertex for each cell that the surface crosses, in the middle of its crossings.
  void WrapCell(int p_x, int p_y, int p_z) {
    std::array<float, 8> values;
    int inside = 0;
    for (int i = 0; i < 8; ++i) {
      values[static_cast<std::size_t>(i)] = _values[Index(p_x + (i & 1), p_y + (i >> 1 & 1), p_z + (i >> 2))];
      inside += values[static_cast<std::size_t>(i)] < 0.0f;
    }
    if (inside == 0 || inside == 8) return;
    Vector3 sum;
    int crossings = 0;
    for (int i = 0; i < 8; ++i) {
      for (const int bit : {1, 2, 4}) {
        // Takes an edge only from its lower end, so each of the 12 is looked at once.
        if (i & bit) continue;
        const float a = values[static_cast<std::size_t>(i)];
        const float b = values[static_cast<std::size_t>(i | bit)];
        if ((a < 0.0f) == (b < 0.0f)) continue;
        Vector3 corner{static_cast<float>(i & 1), static_cast<float>(i >> 1 & 1), static_cast<float>(i >> 2)};
        // Where the field would be zero if it were straight: -1 and 3 give 0.25. The signs differ
        // here, so the divisor isn't zero.
        const float share = a / (a - b);
        (bit == 1 ? corner.x : bit == 2 ? corner.y : corner.z) = share;
        sum += corner;
        ++crossings;
      }
    }
    const Vector3 place = sum / static_cast<float>(crossings);
    _vertices[Index(p_x, p_y, p_z)] = static_cast<std::uint32_t>(_surface.positions.size());
    _surface.positions.push_back(
        Place(static_cast<float>(p_x) + place.x, static_cast<float>(p_y) + place.y, static_cast<float>(p_z) + place.z));
    _crossed.push_back({p_x, p_y, p_z});
  }

  /// A face across each crossed edge that starts at the cell's first corner, from the four cells around that edge.
  void AddFaces(int x, int y, int z) {
    const bool inside = _values[Index(x, y, z)] < 0.0f;
    const auto face = [&](bool p_otherInside, int ax, int ay, int az, int bx, int by, int bz) {
      if (inside == p_otherInside) return;
      // At the near border the neighbouring cells don't exist and the mesh stays open, so the
      // bounds need some room around the shape.
      if (x - ax - bx < 0 || y - ay - by < 0 || z - az - bz < 0) return;
      const std::uint32_t a = _vertices[Index(x, y, z)];
      const std::uint32_t b = _vertices[Index(x - ax, y - ay, z - az)];
      const std::uint32_t c = _vertices[Index(x - ax - bx, y - ay - by, z - az - bz)];
      const std::uint32_t d = _vertices[Index(x - bx, y - by, z - bz)];
      if (a == NoVertex || b == NoVertex || c == NoVertex || d == NoVertex) return;
      // The order of the corners turns round with the side that is inside, so that the faces look
      // out of the shape in both cases.
      if (inside) {
        AddQuad(a, d, c, b);
      } else {
        AddQuad(a, b, c, d);
      }
    };
    face(_values[Index(x + 1, y, z)] < 0.0f, 0, 1, 0, 0, 0, 1);
    face(_values[Index(x, y + 1, z)] < 0.0f, 0, 0, 1, 1, 0, 0);
    face(_values[Index(x, y, z + 1)] < 0.0f, 1, 0, 0, 0, 1, 0);
  }

  void AddQuad(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    const auto& p = _surface.positions;
    // Splits along the shorter diagonal, which avoids long thin triangles. Both ways keep the
    // order of the corners.
    if (Distance(p[a], p[c]) < Distance(p[b], p[d])) {
      _surface.indices.insert(_surface.indices.end(), {a, b, c, a, c, d});
    } else {
      _surface.indices.insert(_surface.indices.end(), {a, b, d, b, c, d});
    }
  }

  const Field& _field;
  Vector3 _origin;
  float _cell;
  int _x, _y, _z;
  std::vector<float> _values;
  std::vector<std::uint32_t> _vertices;
  std::vector<std::array<int, 3>> _crossed;
  Surface _surface;
};

// One step towards zero along the slope. Where a field rises twice as fast as the distance and
// reads 0.02, the step is 0.02 * 2 / 4 = 0.01. The lower limit on steepness keeps flat spots from
// giving huge steps, and the limit of half a cell keeps a corner from jumping to another fold.
void PullToSurface(Vector3& p, const Field& p_field, float p_cell) {
  const float distance = p_field(p);
  const Vector3 slope = Slope(p_field, p, p_cell * 0.2f);
  const float steepness = std::max(slope.SquaredLength(), 0.1f);
  const Vector3 step = slope * (distance / steepness);
  const float length = step.Length();
  p -= length > p_cell * 0.5f ? step * (p_cell * 0.5f / length) : step;
}

/// What creases and hollows leave of the light that falls on a point.
float Openness(const Field& p_field, Vector3 p, Vector3 p_normal) {
  // Over open, flat ground the field reads as much as the distance gone out, and nothing is
  // covered. A reading of 0.007 at 0.014 adds one half. A sum of 2 or more counts as fully
  // covered, so the light stays between 0.5 and 1.
  float covered = 0;
  for (const float distance : {0.006f, 0.014f, 0.032f}) {
    covered += std::max(distance - p_field(p + p_normal * distance), 0.0f) / distance;
  }
  return 1.0f - 0.5f * std::min(covered / 2.0f, 1.0f);
}

/// Evens out the triangles without leaving the surface.
void Relax(Surface& p_surface, const Field& p_field, float p_cell) {
  std::vector<Vector3> sums(p_surface.positions.size());
  std::vector<float> counts(p_surface.positions.size());
  // An edge between two triangles is counted twice and an open edge once, so neighbours across an
  // open edge weigh half as much in the mean.
  for (std::size_t i = 0; i < p_surface.indices.size(); i += 3) {
    for (std::size_t k = 0; k < 3; ++k) {
      const std::uint32_t from = p_surface.indices[i + k];
      const std::uint32_t to = p_surface.indices[i + (k + 1) % 3];
      sums[from] += p_surface.positions[to];
      sums[to] += p_surface.positions[from];
      counts[from] += 1.0f;
      counts[to] += 1.0f;
    }
  }
  // Corners move only after the sums are complete, so the order in which they move doesn't matter.
  for (std::size_t i = 0; i < p_surface.positions.size(); ++i) {
    Vector3& p = p_surface.positions[i];
    if (counts[i] > 0) p = LerpUnclamped(p, sums[i] / counts[i], 0.6f);
    PullToSurface(p, p_field, p_cell);
  }
}

}  // namespace

// p_other must be a different surface, because these arrays grow while its own are read.
void Surface::Append(const Surface& p_other) {
  const auto first = static_cast<std::uint32_t>(positions.size());
  positions.insert(positions.end(), p_other.positions.begin(), p_other.positions.end());
  normals.insert(normals.end(), p_other.normals.begin(), p_other.normals.end());
  colors.insert(colors.end(), p_other.colors.begin(), p_other.colors.end());
  uvs.insert(uvs.end(), p_other.uvs.begin(), p_other.uvs.end());
  for (const std::uint32_t index : p_other.indices) indices.push_back(first + index);
}

// The indices stay as they are, so a matrix that mirrors would leave the triangles facing inwards;
// Mirror takes care of that itself.
void Surface::Turn(const Matrix4& p_transform) {
  for (Vector3& p : positions) p = p_transform.Point(p);
  for (Vector3& n : normals) n = p_transform.Direction(n).Normalised();
}

Surface Grow(const Field& p_field, const Bounds& p_bounds, float p_cell, std::size_t p_triangles) {
  Surface surface = Grid(p_field, p_bounds, p_cell).Wrap();
  for (int i = 0; i < 2; ++i) Relax(surface, p_field, p_cell);
  const auto findNormals = [&] {
    surface.normals.clear();
    for (const Vector3 p : surface.positions) {
      surface.normals.push_back(Slope(p_field, p, p_cell * 0.35f).Normalised());
    }
  };
  // Simplify takes the normals along with the corners, so they must be there before it.
  findNormals();
  Simplify(surface.positions, surface.normals, surface.indices, p_triangles);
  // Joined corners may lie off the surface. Their normals are found again after the pull, since
  // the light depends on both.
  for (Vector3& p : surface.positions) PullToSurface(p, p_field, p_cell);
  findNormals();
  for (std::size_t i = 0; i < surface.positions.size(); ++i) {
    const float light = Openness(p_field, surface.positions[i], surface.normals[i]);
    surface.colors.push_back({light, light, light, 1});
  }
  surface.uvs.assign(surface.positions.size(), Vector2());
  return surface;
}

Surface Cut(const Surface& p_surface, const Field& p_field) {
  const std::size_t count = p_surface.positions.size();
  std::vector<float> values(count);
  for (std::size_t i = 0; i < count; ++i) values[i] = p_field(p_surface.positions[i]);

  constexpr std::uint32_t None = std::numeric_limits<std::uint32_t>::max();
  Surface result;
  // New number of each old corner, so that triangles go on sharing corners and those left outside
  // are dropped.
  std::vector<std::uint32_t> kept(count, None);
  const auto add = [&](Vector3 p_position, Vector3 p_normal, const Color& p_color, Vector2 p_uv) {
    result.positions.push_back(p_position);
    result.normals.push_back(p_normal);
    result.colors.push_back(p_color);
    result.uvs.push_back(p_uv);
    return static_cast<std::uint32_t>(result.positions.size() - 1);
  };
  const auto keep = [&](std::uint32_t i) {
    if (kept[i] == None) {
      kept[i] = add(p_surface.positions[i], p_surface.normals[i], p_surface.colors[i], p_surface.uvs[i]);
    }
    return kept[i];
  };
  std::unordered_map<std::uint64_t, std::uint32_t> cuts;
  const auto cut = [&](std::uint32_t a, std::uint32_t b) {
    // With the smaller number first, both triangles at an edge find the same entry and share one
    // new corner, so no gap opens along the cut.
    if (a > b) std::swap(a, b);
    const auto [entry, isNew] = cuts.try_emplace(static_cast<std::uint64_t>(a) << 32 | b, 0);
    if (isNew) {
      // The field is seldom straight along an edge, so the crossing is looked for.
      const Vector3 from = p_surface.positions[a];
      const Vector3 to = p_surface.positions[b];
      float low = 0;
      float high = 1;
      float lowValue = values[a];
      float highValue = values[b];
      float t = lowValue / (lowValue - highValue);
      // Each round replaces the end that has the same sign as the new reading, so the crossing
      // stays between low and high.
      for (int i = 0; i < 3; ++i) {
        const float value = p_field(LerpUnclamped(from, to, t));
        ((value < 0) == (lowValue < 0) ? low : high) = t;
        ((value < 0) == (lowValue < 0) ? lowValue : highValue) = value;
        t = low + (high - low) * Clamp01(lowValue / (lowValue - highValue));
      }
      entry->second =
          add(LerpUnclamped(from, to, t), LerpUnclamped(p_surface.normals[a], p_surface.normals[b], t).Normalised(),
              LerpUnclamped(p_surface.colors[a], p_surface.colors[b], t),
              LerpUnclamped(p_surface.uvs[a], p_surface.uvs[b], t));
    }
    return entry->second;
  };

  for (std::size_t i = 0; i < p_surface.indices.size(); i += 3) {
    const std::array<std::uint32_t, 3> corner{p_surface.indices[i], p_surface.indices[i + 1], p_surface.indices[i + 2]};
    std::array<std::uint32_t, 4> shape;
    std::size_t size = 0;
    // Walks round the triangle and collects what lies inside. One corner inside gives three
    // points, two give four and so two triangles, none gives nothing. With the first two inside,
    // the shape is first, second, cut, cut. The order round the triangle is kept, so the faces
    // look the same way as before.
    for (std::size_t k = 0; k < 3; ++k) {
      const std::uint32_t a = corner[k];
      const std::uint32_t b = corner[(k + 1) % 3];
      if (values[a] < 0) shape[size++] = keep(a);
      if ((values[a] < 0) != (values[b] < 0)) shape[size++] = cut(a, b);
    }
    for (std::size_t k = 2; k < size; ++k) {
      result.indices.insert(result.indices.end(), {shape[0], shape[k - 1], shape[k]});
    }
  }
  return result;
}

void PaintInside(Surface& p_surface, const Field& p_field, const std::function<void(Surface&)>& p_paint) {
  // The inside has to be cut out before p_surface is overwritten with the rest. Corners along the
  // border then exist once in each piece, so the paint ends sharply instead of blending across a
  // triangle.
  Surface inside = Cut(p_surface, p_field);
  p_surface = Cut(p_surface, [&](Vector3 p) { return -p_field(p); });
  p_paint(inside);
  p_surface.Append(inside);
}

void WarmCreases(Surface& p_surface) {
  // Red keeps only 65% of the darkening: 0.5 becomes 0.675, while full light stays 1.
  for (Color& color : p_surface.colors) color.r = LerpUnclamped(1, color.r, 0.65f);
}

void AddHems(Surface& p_surface, float p_depth) {
  std::unordered_map<std::uint64_t, int> uses;
  const auto key = [](std::uint32_t a, std::uint32_t b) {
    return static_cast<std::uint64_t>(std::min(a, b)) << 32 | std::max(a, b);
  };
  // An edge that only one triangle uses is open, and only those get a hem.
  for (std::size_t i = 0; i < p_surface.indices.size(); i += 3) {
    for (std::size_t k = 0; k < 3; ++k) ++uses[key(p_surface.indices[i + k], p_surface.indices[i + (k + 1) % 3])];
  }
  struct Fold {
    std::uint32_t outer, inner;
  };
  std::unordered_map<std::uint32_t, Vector3> outward;  // away from the cloth, along its surface
  std::vector<std::array<std::uint32_t, 2>> edges;
  for (std::size_t i = 0; i < p_surface.indices.size(); i += 3) {
    for (std::size_t k = 0; k < 3; ++k) {
      const std::uint32_t a = p_surface.indices[i + k];
      const std::uint32_t b = p_surface.indices[i + (k + 1) % 3];
      if (uses[key(a, b)] != 1) continue;
      edges.push_back({a, b});
      const Vector3 middle = (p_surface.positions[a] + p_surface.positions[b]) * 0.5f;
      const Vector3 along = (p_surface.positions[b] - p_surface.positions[a]).Normalised();
      // From the opposite corner to the edge, less the part along the edge: this leaves the way
      // straight out of the cloth in the triangle's plane.
      Vector3 away = middle - p_surface.positions[p_surface.indices[i + (k + 2) % 3]];
      away = away - along * Dot(away, along);
      // Both ends collect it, so a corner between two open edges gets a direction between theirs.
      outward[a] += away.Normalised();
      outward[b] += away.Normalised();
    }
  }
  std::unordered_map<std::uint32_t, Fold> folds;
  const auto fold = [&](std::uint32_t i) {
    // Edges that meet in a corner share its fold, so the hem has no gaps between them.
    const auto [entry, isNew] = folds.try_emplace(i);
    if (isNew) {
      const Vector3 away = outward[i].Normalised();
      const Vector3 normal = p_surface.normals[i];
      const auto add = [&](Vector3 p_position, const Color& p_shade) {
        p_surface.positions.push_back(p_position);
        p_surface.normals.push_back(away);
        p_surface.colors.push_back(p_surface.colors[i] * p_shade);
        p_surface.uvs.push_back(p_surface.uvs[i]);
        return static_cast<std::uint32_t>(p_surface.positions.size() - 1);
      };
      // Copied by value, because add makes the array grow and may move it.
      const Vector3 position = p_surface.positions[i];
      entry->second.outer = add(position, Color::White());
      // The inner rim lies below the cloth and a little back from the edge, 10 mm and 3 mm for a
      // depth of 0.01, and gets half the light.
      entry->second.inner = add(position - normal * p_depth - away * (p_depth * 0.3f), {0.5f, 0.5f, 0.5f, 1.0f});
    }
    return entry->second;
  };
  // The triangles run along the open edge from b to a, against the cloth's own, so that both look
  // to the same side.
  for (const auto& [a, b] : edges) {
    const Fold from = fold(a);
    const Fold to = fold(b);
    p_surface.indices.insert(p_surface.indices.end(),
                             {to.outer, from.outer, from.inner, to.outer, from.inner, to.inner});
  }
}

void AddTube(Surface& p_surface, const std::vector<Vector3>& p_path, const Tube& p_tube) {
  const std::size_t rings = p_path.size();
  const auto sides = static_cast<std::size_t>(p_tube.sides);
  const auto first = static_cast<std::uint32_t>(p_surface.positions.size());
  for (std::size_t i = 0; i < rings; ++i) {
    // An open end takes itself in place of the missing neighbour, so its direction comes from one
    // side only. A closed path joins its last point to its first.
    const Vector3 before = p_path[i > 0 ? i - 1 : (p_tube.closed ? rings - 1 : 0)];
    const Vector3 after = p_path[i + 1 < rings ? i + 1 : (p_tube.closed ? 0 : i)];
    // The path must not run along p_tube.up, where this product is zero and gives no width.
    const Vector3 across = Cross(p_tube.up, after - before).Normalised();
    for (std::size_t k = 0; k < sides; ++k) {
      // The half step puts the corners of a tube with four sides at 45 degrees, so it lies flat
      // instead of standing on an edge.
      const float angle = 2 * Pi * (static_cast<float>(k) + 0.5f) / static_cast<float>(sides);
      const float c = std::cos(angle);
      const float s = std::sin(angle);
      p_surface.positions.push_back(p_path[i] + across * (c * p_tube.halfWidth) + p_tube.up * (s * p_tube.halfHeight));
      // The normal of an ellipse, which is why both half sizes must be greater than zero.
      p_surface.normals.push_back((across * (c / p_tube.halfWidth) + p_tube.up * (s / p_tube.halfHeight)).Normalised());
      p_surface.colors.push_back(Color::White());
      p_surface.uvs.push_back(p_tube.uv);
    }
  }
  const auto at = [&](std::size_t p_ring, std::size_t p_side) {
    return first + static_cast<std::uint32_t>((p_ring % rings) * sides + p_side % sides);
  };
  // An open tube has one stretch fewer than rings and no caps; a closed one comes back to the
  // first ring through the remainder in at.
  for (std::size_t i = 0; i + (p_tube.closed ? 0 : 1) < rings; ++i) {
    for (std::size_t k = 0; k < sides; ++k) {
      p_surface.indices.insert(p_surface.indices.end(),
                               {at(i, k), at(i + 1, k + 1), at(i, k + 1), at(i, k), at(i + 1, k), at(i + 1, k + 1)});
    }
  }
}

Surface Mirror(const Surface& p_surface) {
  Surface mirrored = p_surface;
  for (Vector3& p : mirrored.positions) p.x = -p.x;
  for (Vector3& n : mirrored.normals) n.x = -n.x;
  // Mirroring turns the triangles inside out, and swapping two corners turns them back.
  for (std::size_t i = 0; i < mirrored.indices.size(); i += 3) {
    std::swap(mirrored.indices[i + 1], mirrored.indices[i + 2]);
  }
  return mirrored;
}

}  // namespace orlax::athlete
