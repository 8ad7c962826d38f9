/*
 * Thins out a skinned surface by merging the corners that share a grid cell. `Shells` first finds
 * which corners hang together and which lie on borders or seams. A first pass then sorts the
 * corners into a `Group` for each pair of shell and cell, and sums up places, bone weights,
 * normals and colours. A second pass goes through the triangles, drops those that have collapsed,
 * and writes out the averages. It must come second, since the averages are final once the last
 * corner has been added.
 */
#include "tracked_players/body/Coarsen.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <numeric>
#include <utility>

#include "tracked_players/body/Shares.h"

namespace orlax::athlete {

namespace {

using Cell = std::array<int, 3>;

// Rounds down, also below zero: -0.5 falls into cell -1. A plain cast would put it into cell 0 and
// make that one twice as wide.
Cell CellOf(Vector3 p) {
  const auto in = [](float p_value) { return static_cast<int>(std::floor(p_value)); };
  return {in(p.x), in(p.y), in(p.z)};
}

/// What hangs together, and where it ends.
class Shells {
 public:
  // Starts with each corner as a shell of its own and joins those that share a triangle, then
  // those that share a place.
  explicit Shells(const Surface& p_surface) : _parents(p_surface.positions.size()), _lines(_parents.size()) {
    std::iota(_parents.begin(), _parents.end(), 0u);
    using Edge = std::pair<std::uint32_t, std::uint32_t>;
    std::vector<Edge> edges;
    for (std::size_t i = 0; i < p_surface.indices.size(); ++i) {
      const std::uint32_t a = p_surface.indices[i], b = p_surface.indices[i % 3 == 2 ? i - 2 : i + 1];
      Join(a, b);
      // With the smaller number first, an edge is the same pair whichever way its triangles run
      // along it, so that sorting puts equal ones side by side.
      edges.emplace_back(std::minmax(a, b));
    }
    std::ranges::sort(edges);
    for (auto edge = edges.begin(); edge != edges.end();) {
      const auto next = std::find_if(edge, edges.end(), [&](const Edge& p_other) { return p_other != *edge; });
      // An edge that occurs once belongs to a single triangle, so the surface ends there.
      if (next - edge == 1) _lines[edge->first] = _lines[edge->second] = Line::Edge;
      edge = next;
    }
    // Where colours meet, and where a hem is folded, several corners lie in one place.
    std::map<Cell, std::uint32_t> places;
    for (std::uint32_t i = 0; i < _parents.size(); ++i) {
      constexpr float perMetre = 5000;
      // Cells of 0.2 mm stand for one place. Corners found there are joined though they share no
      // triangle, and `Seam` replaces an `Edge` set above.
      const auto [first, isNew] = places.try_emplace(CellOf(p_surface.positions[i] * perMetre), i);
      if (isNew) continue;
      Join(first->second, i);
      _lines[first->second] = _lines[i] = Line::Seam;
    }
  }

  // The root that stands for the shell. It shortens the chain as it climbs, which is why it cannot
  // be const.
  std::uint32_t Of(std::uint32_t p_corner) {
    while (_parents[p_corner] != p_corner) p_corner = _parents[p_corner] = _parents[_parents[p_corner]];
    return p_corner;
  }

  /// From what nobody sees to what everybody does.
  enum class Line { None, Edge, Seam };
  Line LineAt(std::uint32_t p_corner) const { return _lines[p_corner]; }

 private:
  void Join(std::uint32_t p_a, std::uint32_t p_b) { _parents[Of(p_a)] = Of(p_b); }

  std::vector<std::uint32_t> _parents;
  std::vector<Line> _lines;
};

// The normal and the colour are sums until the corner is written out.
struct Corner {
  Vector3 normal{};
  Color color = Color::Clear();
  Vector2 uv{};
  float count = 0;
  std::uint32_t place = 0;  // in the coarse surface, from 1 on
};

/// What lies in one cell of a shell. Its corners stand in one place and move alike, so that no gap opens between them.
struct Group {
  Vector3 sum{};
  float count = 0;
  Shares shares{false};
  Shells::Line line = Shells::Line::None;
  std::vector<Corner> corners{};

  // The corners on the strongest line alone decide where the group stands. If three corners
  // without a line are followed by one on a seam, the sums start afresh and the group stands
  // exactly on the seam. `corners` is kept, since `Coarsen` holds numbers into it.
  void Add(Vector3 p_position, const BoneWeights& p_weights, Shells::Line p_line) {
    if (p_line < line) return;
    if (p_line > line) *this = {.line = p_line, .corners = std::move(corners)};
    sum += p_position;
    count += 1;
    for (std::size_t i = 0; i < p_weights.bones.size(); ++i) shares.Add(p_weights.bones[i], p_weights.weights[i]);
  }

  Vector3 Middle() const { return sum / count; }

  /// The two sides of a hem keep apart: they would make each other dark.
  std::size_t CornerFor(Vector3 p_normal, Vector2 p_uv) {
    // Normals up to about 72 degrees apart (cosine 0.3) share a corner, measured against the mean
    // so far. A new corner has no normal until the caller adds one, which must happen before the
    // next search.
    const auto found = std::ranges::find_if(corners, [&](const Corner& p_corner) {
      return p_corner.uv.x == p_uv.x && Dot(p_corner.normal.Normalised(), p_normal) > 0.3f;
    });
    const auto number = static_cast<std::size_t>(found - corners.begin());
    if (number == corners.size()) corners.push_back({.uv = p_uv});
    return number;
  }
};

}  // namespace

SkinnedSurface Coarsen(const SkinnedSurface& p_skinned, const std::function<Vector3(Vector3)>& p_inCells) {
  const Surface& fine = p_skinned.surface;
  Shells shells(fine);
  std::map<std::pair<std::uint32_t, Cell>, Group> groups;
  // Pointers to groups stay valid as the map grows. Corners lie in a vector that may move, so they
  // are kept by number.
  std::vector<std::pair<Group*, std::size_t>> cornerOf;
  for (std::uint32_t i = 0; i < fine.positions.size(); ++i) {
    Group& group = groups[{shells.Of(i), CellOf(p_inCells(fine.positions[i]))}];
    group.Add(fine.positions[i], p_skinned.weights[i], shells.LineAt(i));
    const std::size_t number = group.CornerFor(fine.normals[i], fine.uvs[i]);
    cornerOf.emplace_back(&group, number);
    Corner& corner = group.corners[number];
    corner.normal += fine.normals[i];
    corner.color = corner.color + fine.colors[i];
    corner.count += 1;
  }

  SkinnedSurface coarse;
  coarse.bones = p_skinned.bones;
  Surface& surface = coarse.surface;
  for (std::size_t i = 0; i < fine.indices.size(); i += 3) {
    std::array<std::pair<Group*, std::size_t>, 3> corners;
    Vector3 normal;
    for (std::size_t k = 0; k < 3; ++k) {
      corners[k] = cornerOf[fine.indices[i + k]];
      normal += fine.normals[fine.indices[i + k]];
    }
    // A triangle needs three different groups, or it has shrunk to a line or a point. Those that
    // remain are wound so that their cross product points against the summed normals.
    const Group &a = *corners[0].first, &b = *corners[1].first, &c = *corners[2].first;
    if (&a == &b || &b == &c || &c == &a) continue;
    // In a fold it may have come to look the other way.
    if (Dot(Cross(b.Middle() - a.Middle(), c.Middle() - a.Middle()), normal) > 0) std::swap(corners[1], corners[2]);
    for (const auto& [group, number] : corners) {
      Corner& corner = group->corners[number];
      // Written at its first use, so corners whose triangles have all collapsed leave nothing
      // behind. The first one gets place 1 and thus index 0.
      if (corner.place == 0) {
        surface.positions.push_back(group->Middle());
        surface.normals.push_back(corner.normal.Normalised());
        surface.colors.push_back(corner.color * (1.0f / corner.count));
        surface.uvs.push_back(corner.uv);
        coarse.weights.push_back(group->shares.Largest());
        corner.place = static_cast<std::uint32_t>(surface.positions.size());
      }
      surface.indices.push_back(corner.place - 1);
    }
  }
  return coarse;
}

}  // namespace orlax::athlete
