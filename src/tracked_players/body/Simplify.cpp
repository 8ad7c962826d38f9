/*
 * Reduces a triangle mesh to about a wanted number of triangles by joining the two ends of an edge
 * again and again. Each vertex carries the planes of the triangles around it, and a join is
 * allowed while the new place stays close to the planes of both ends. Run raises the tolerance
 * from round to round, so cheap joins all over the mesh come before dearer ones. Within a round,
 * triangles are only marked as gone, because the lists of uses refer to them by index; they are
 * erased and the lists rebuilt between rounds. The caller's vectors are changed in place, and
 * renumbered at the end.
 */
#include "tracked_players/body/Simplify.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

namespace orlax::athlete {

namespace {

/// Sum of squared distances to a set of planes, as a symmetric matrix.
struct Planes {
  // The upper triangle of a 4 by 4 matrix, row by row. Doubles, since the first tolerances are far
  // below what sums of floats could resolve.
  std::array<double, 10> m{};

  // Expects a normal of length one, with n * p + d as the distance of p from the plane. A zero
  // normal from a triangle without area, whose d is then zero too, adds nothing.
  static Planes Of(Vector3 n, double d) {
    const double a = n.x, b = n.y, c = n.z;
    return {{a * a, a * b, a * c, a * d, b * b, b * c, b * d, c * c, c * d, d * d}};
  }
  void Add(const Planes& o) {
    for (std::size_t i = 0; i < m.size(); ++i) m[i] += o.m[i];
  }
  // Entries off the diagonal stand for two equal ones and count twice. For the plane y = 2, m[4]
  // is 1, m[6] is -2 and m[9] is 4; a point at y = 5 gives 25 - 20 + 4 = 9, the square of its
  // distance 3.
  double At(Vector3 p) const {
    const double x = p.x, y = p.y, z = p.z;
    return m[0] * x * x + 2 * m[1] * x * y + 2 * m[2] * x * z + 2 * m[3] * x + m[4] * y * y + 2 * m[5] * y * z +
           2 * m[6] * y + m[7] * z * z + 2 * m[8] * z + m[9];
  }
};

/// Joins the ends of short, flat edges, the flattest first, in rounds of rising tolerance.
class Simplifier {
 public:
  Simplifier(std::vector<Vector3>& p_positions, std::vector<Vector3>& p_normals, std::vector<std::uint32_t>& p_indices)
      : _positions(p_positions),
        _normals(p_normals),
        _indices(p_indices),
        _planes(p_positions.size()),
        _border(p_positions.size()) {
    for (std::size_t i = 0; i < _indices.size(); i += 3) {
      Triangle t{{_indices[i], _indices[i + 1], _indices[i + 2]}, {}, false, false};
      t.normal = NormalOf(t.corners);
      const Planes planes = Planes::Of(t.normal, -Dot(t.normal, _positions[t.corners[0]]));
      for (const std::uint32_t corner : t.corners) _planes[corner].Add(planes);
      _triangles.push_back(t);
    }
    // MarkBorders looks up triangles by vertex, so the lists have to be there first.
    ListUses();
    MarkBorders();
  }

  // May end above the wanted number: after 60 rounds the tolerance has reached about 220, and what
  // still stands in the way then is mostly borders and triangles that would flip. It can also end
  // slightly below, as one join often removes two triangles.
  void Run(std::size_t p_triangles) {
    std::size_t count = _triangles.size();
    double tolerance = 2e-10;
    for (int round = 0; round < 60 && count > p_triangles; ++round, tolerance *= 1.6) {
      for (Triangle& t : _triangles) t.changed = false;
      for (std::size_t i = 0; i < _triangles.size() && count > p_triangles; ++i) {
        for (std::size_t k = 0; k < 3; ++k) {
          const Triangle& t = _triangles[i];
          // A triangle touched in this round waits for the next one, which spreads the joins over
          // the mesh instead of eating away at one spot.
          if (t.gone || t.changed) break;
          const std::size_t removed = TryJoin(t.corners[k], t.corners[(k + 1) % 3], tolerance);
          count -= removed;
          if (removed) break;
        }
      }
      // Erasing shifts the indices, so the lists of uses are void until they are rebuilt.
      std::erase_if(_triangles, [](const Triangle& t) { return t.gone; });
      ListUses();
    }
    WriteBack();
  }

 private:
  struct Triangle {
    std::array<std::uint32_t, 3> corners;
    Vector3 normal;
    bool gone;
    bool changed;  // in this round
  };

  // Zero for a triangle with next to no area. Flips then finds no agreement with that normal and
  // refuses to move its corners.
  Vector3 NormalOf(const std::array<std::uint32_t, 3>& c) const {
    const auto& p = _positions;
    const Vector3 cross = Cross(p[c[1]] - p[c[0]], p[c[2]] - p[c[0]]);
    const float length = cross.Length();
    return length > 1e-12f ? cross / length : Vector3();
  }

  void ListUses() {
    _first.assign(_positions.size() + 1, 0);
    for (const Triangle& t : _triangles) {
      // Counted one place further on, so that the sums below turn counts into starts: with two
      // uses of vertex 0 and three of vertex 1, the list begins 0, 2, 5.
      for (const std::uint32_t c : t.corners) ++_first[c + 1];
    }
    for (std::size_t i = 1; i < _first.size(); ++i) _first[i] += _first[i - 1];
    _uses.resize(_triangles.size() * 3);
    std::vector<std::uint32_t> next(_first.begin(), _first.end() - 1);
    for (std::uint32_t i = 0; i < _triangles.size(); ++i) {
      for (const std::uint32_t c : _triangles[i].corners) _uses[next[c]++] = i;
    }
    _added.assign(_positions.size(), {});
  }

  // Can also visit triangles that are gone or no longer have this vertex, as the lists aren't
  // cleaned within a round. Callers that run during the joins have to check for both.
  template <class F>
  void ForEachUse(std::uint32_t p_vertex, F p_function) const {
    for (std::uint32_t i = _first[p_vertex]; i < _first[p_vertex + 1]; ++i) p_function(_uses[i]);
    for (const std::uint32_t triangle : _added[p_vertex]) p_function(triangle);
  }

  // An edge with a single triangle is open, and both its ends are marked. They stay where they are
  // for good, so the outline of a cut piece keeps fitting its neighbours.
  void MarkBorders() {
    for (const Triangle& t : _triangles) {
      for (std::size_t k = 0; k < 3; ++k) {
        const std::uint32_t a = t.corners[k];
        const std::uint32_t b = t.corners[(k + 1) % 3];
        int shared = 0;
        ForEachUse(a, [&](std::uint32_t i) { shared += std::ranges::count(_triangles[i].corners, b) > 0; });
        if (shared == 1) _border[a] = _border[b] = true;
      }
    }
  }

  // Moves a to the best place for both and lets b's triangles use it instead. Returns how many
  // triangles vanished, or 0 if the join was refused and nothing changed.
  std::size_t TryJoin(std::uint32_t a, std::uint32_t b, double p_tolerance) {
    if (_border[a] || _border[b]) return 0;
    Planes planes = _planes[a];
    planes.Add(_planes[b]);
    const auto& p = _positions;
    // The middle comes first and wins ties, as a later place has to be strictly better.
    const std::array<Vector3, 3> places{(p[a] + p[b]) * 0.5f, p[a], p[b]};
    double least = std::numeric_limits<double>::max();
    Vector3 place;
    // Short edges go first, and those last where the light would show it.
    const double bend = 1.0 - Dot(_normals[a], _normals[b]);
    // For an edge 0.01 long, 1e-9 if its normals agree but about 2e-7 if they are at right angles.
    // On a flat surface the first round thus takes edges up to about 0.0045.
    const double cost = (1e-5 + 2e-3 * bend) * (p[a] - p[b]).SquaredLength();
    for (const Vector3 candidate : places) {
      // Rounding can push the sum slightly below zero, hence the absolute value.
      const double error = std::abs(planes.At(candidate)) + cost;
      if (error < least) {
        least = error;
        place = candidate;
      }
    }
    if (least > p_tolerance || Flips(a, b, place) || Flips(b, a, place)) return 0;

    _positions[a] = place;
    _normals[a] = (_normals[a] + _normals[b]).Normalised();
    _planes[a] = planes;
    std::size_t removed = 0;
    std::vector<std::uint32_t> moved;
    ForEachUse(b, [&](std::uint32_t i) {
      Triangle& t = _triangles[i];
      if (t.gone || std::ranges::find(t.corners, b) == t.corners.end()) return;
      // A triangle with both ends collapses to a line; the others at b only change that corner.
      if (std::ranges::find(t.corners, a) != t.corners.end()) {
        t.gone = true;
        ++removed;
        return;
      }
      std::ranges::replace(t.corners, b, a);
      moved.push_back(i);
    });
    // The lists of this round don't know that these triangles now belong to a, and later joins at
    // a have to find them.
    _added[a].insert(_added[a].end(), moved.begin(), moved.end());
    ForEachUse(a, [&](std::uint32_t i) {
      Triangle& t = _triangles[i];
      if (t.gone) return;
      // Their shape has changed, so the next check for flips needs their new normals.
      t.changed = true;
      t.normal = NormalOf(t.corners);
    });
    return removed;
  }

  /// Whether a triangle at `p_vertex` turns over, or becomes a splinter, when that vertex moves.
  bool Flips(std::uint32_t p_vertex, std::uint32_t p_other, Vector3 p_place) const {
    bool flips = false;
    ForEachUse(p_vertex, [&](std::uint32_t i) {
      const Triangle& t = _triangles[i];
      // Triangles with both ends vanish in the join and can't flip.
      if (flips || t.gone || std::ranges::find(t.corners, p_other) != t.corners.end()) return;
      const auto at = std::ranges::find(t.corners, p_vertex);
      if (at == t.corners.end()) return;
      const auto k = static_cast<std::size_t>(at - t.corners.begin());
      const Vector3 u = (_positions[t.corners[(k + 1) % 3]] - p_place).Normalised();
      const Vector3 v = (_positions[t.corners[(k + 2) % 3]] - p_place).Normalised();
      // Refuses an angle at the moved corner below about 10 degrees or above 170, and a normal
      // that turns by more than 60.
      if (std::abs(Dot(u, v)) > 0.985f || Dot(Cross(u, v).Normalised(), t.normal) < 0.5f) flips = true;
    });
    return flips;
  }

  // Numbers the vertices anew in the order in which triangles first use them; those without a
  // triangle are dropped.
  void WriteBack() {
    constexpr std::uint32_t None = std::numeric_limits<std::uint32_t>::max();
    std::vector<std::uint32_t> places(_positions.size(), None);
    std::vector<Vector3> positions;
    std::vector<Vector3> normals;
    _indices.clear();
    for (const Triangle& t : _triangles) {
      for (const std::uint32_t c : t.corners) {
        if (places[c] == None) {
          places[c] = static_cast<std::uint32_t>(positions.size());
          positions.push_back(_positions[c]);
          normals.push_back(_normals[c]);
        }
        _indices.push_back(places[c]);
      }
    }
    _positions = std::move(positions);
    _normals = std::move(normals);
  }

  // The caller's own vectors, which have to outlive this object.
  std::vector<Vector3>& _positions;
  std::vector<Vector3>& _normals;
  std::vector<std::uint32_t>& _indices;
  std::vector<Planes> _planes;
  std::vector<Triangle> _triangles;
  std::vector<std::uint32_t> _first, _uses;        // the triangles of each vertex, as of the round's start
  std::vector<std::vector<std::uint32_t>> _added;  // and those that came since
  std::vector<bool> _border;
};

}  // namespace

void Simplify(std::vector<Vector3>& p_positions, std::vector<Vector3>& p_normals, std::vector<std::uint32_t>& p_indices,
              std::size_t p_triangles) {
  // A mesh that is small enough already stays untouched, unused vertices included.
  if (p_indices.size() / 3 > p_triangles) Simplifier(p_positions, p_normals, p_indices).Run(p_triangles);
}

}  // namespace orlax::athlete
