/*
 * Builds ribbons of triangles from lists of points: one kind from points set by hand, the other
 * from the way an object took lately. Both go through AddCorner, which finds the direction at a
 * point, and AddPair, which appends two vertices there and joins them to the pair before. Both
 * vertices stand on the middle line and carry direction and half width for the shader. A line is
 * rebuilt only after a setter marks it, a trail whenever it is drawn with a visible point.
 */
#include "engine/render/LineRenderer.h"

#include <algorithm>

#include "engine/loop/Clock.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

namespace {

/// One of the two vertices that stand at a point of the way. The shader pushes it aside, at a right angle to the way
/// and to the view (or to `p_up`, when that has a length).
void AddPair(Batch& p_batch, Vector3 p_point, Vector3 p_way, Vector3 p_up, float p_width, const Color& p_color,
             float p_along) {
  for (const float side : {-1.0f, 1.0f}) {
    BatchVertex vertex;
    vertex.position = p_point;
    vertex.uv = {p_along, side};
    vertex.color = p_color;
    vertex.extra0 = {p_way.x, p_way.y, p_way.z, side * p_width * 0.5f};
    vertex.extra1 = {p_up.x, p_up.y, p_up.z, 0};
    p_batch.vertices.push_back(vertex);
  }
  // The first pair has nothing to join. With the second, count is 4 and the triangles are 0, 1, 2
  // and 2, 1, 3, so pairs must be added in order along the way.
  const auto count = static_cast<std::uint32_t>(p_batch.vertices.size());
  if (count < 4) return;
  const std::uint32_t a = count - 4;
  p_batch.indices.insert(p_batch.indices.end(), {a, a + 1, a + 2, a + 2, a + 1, a + 3});
}

/// Adds the pairs of a point between two others, by the way that they lie across.
template <class Add>
void AddCorner(Vector3 p_before, Vector3 p_here, Vector3 p_after, const Add& p_add) {
  const Vector3 came = (p_here - p_before).Normalised(), goes = (p_after - p_here).Normalised();
  // A right angle has a dot product of 0 and still gets one shared pair. A sharper turn gets two
  // pairs at the same point, one for each way.
  if (Dot(came, goes) < 0) {  // folds back, where a corner would be far too wide
    p_add(came);
    p_add(goes);
  } else {
    p_add((came + goes).Normalised());
  }
}

Bounds Around(const std::vector<Vector3>& p_points, float p_width) {
  if (p_points.empty()) return {};
  Bounds bounds{p_points.front(), {}};
  for (const Vector3& point : p_points) bounds.Include(point);
  // The small extra keeps the box from being flat when the points lie on one straight line. A
  // width of 0.1 adds 0.051 on each side.
  bounds.extents += Vector3::One() * (p_width * 0.5f + 0.001f);
  return bounds;
}

}  // namespace

LineRenderer::LineRenderer() {
  castsShadow = false;
  SetMaterial(Material::Create("Line"));
}

void LineRenderer::SetPointCount(int p_count) {
  _points.resize(static_cast<std::size_t>(std::max(p_count, 0)));
  _changed = true;
}

// A bad index raises std::out_of_range; a negative one turns into a huge number and ends there
// too.
void LineRenderer::SetPoint(int p_index, Vector3 p_point) {
  _points.at(static_cast<std::size_t>(p_index)) = p_point;
  _changed = true;
}

void LineRenderer::SetPoints(std::vector<Vector3> p_points) {
  _points = std::move(p_points);
  _changed = true;
}

// Needs no rebuild: the batch holds the points as given, and Draw picks the transform anew.
void LineRenderer::SetInWorld(bool p_inWorld) {
  _inWorld = p_inWorld;
}

void LineRenderer::SetFlat(bool p_flat) {
  _flat = p_flat;
  _changed = true;
}

void LineRenderer::SetWidth(float p_start, float p_end) {
  _startWidth = p_start;
  _endWidth = p_end;
  _changed = true;
}

void LineRenderer::SetWidthFactor(float p_factor) {
  _widthFactor = p_factor;
  _changed = true;
}

void LineRenderer::SetGradient(Gradient p_gradient) {
  _gradient = std::move(p_gradient);
  _changed = true;
}

Bounds LineRenderer::LocalBounds() const {
  return Around(_points, std::max(_startWidth, _endWidth) * _widthFactor);
}

Bounds LineRenderer::WorldBounds() const {
  if (_inWorld) return LocalBounds();
  Bounds bounds = Renderer::WorldBounds();
  bounds.extents +=
      Vector3::One() * (std::max(_startWidth, _endWidth) * _widthFactor * 0.5f);  // no scale counts for it
  return bounds;
}

void LineRenderer::Draw(DrawList& p_list) {
  // The mark stays set here, so the batch is still rebuilt once there are enough points.
  if (_points.size() < 2) return;
  if (_changed) {
    _changed = false;
    _batch.Clear();
    const std::size_t count = _points.size();
    float length = 0;
    // The whole length must be known first, since colour and width go by the share of it. Points
    // at 0, 1 and 4 metres get 0, 0.25 and 1.
    for (std::size_t i = 1; i < count; ++i) length += Distance(_points[i], _points[i - 1]);
    float reached = 0;
    for (std::size_t i = 0; i < count; ++i) {
      const Vector3 here = _points[i];
      const Vector3 before = i > 0 ? _points[i - 1] : here;
      const Vector3 after = i + 1 < count ? _points[i + 1] : here;
      if (i > 0) reached += Distance(here, before);
      const float along = length > 0 ? reached / length : 0;
      const auto add = [&](Vector3 p_way) {
        AddPair(_batch, here, p_way, _flat ? Vector3::Up() : Vector3(),
                LerpUnclamped(_startWidth, _endWidth, along) * _widthFactor, _gradient.At(along), along);
      };
      AddCorner(before, here, after, add);
    }
  }
  DrawItem item = MakeItem(_batch);
  if (_inWorld) item.transform = {};
  p_list.Add(item);
}

// --- Trails

TrailRenderer::TrailRenderer() {
  castsShadow = false;
  SetMaterial(Material::Create("Line"));
}

void TrailRenderer::Clear() {
  _points.clear();
}

void TrailRenderer::OnLateStep() {
  const double now = Time::Now();
  // Old points go first. Once an object at rest has lost them all, AddPoint takes its place again
  // whatever the minimum step.
  std::erase_if(_points, [&](const Point& p_point) { return now - p_point.time > static_cast<double>(lifetime); });
  AddPoint(now);
}

void TrailRenderer::PassHere() {
  if (!_points.empty()) AddPoint((_points.back().time + Time::Now()) / 2);  // nobody knows when it was there
}

void TrailRenderer::AddPoint(double p_time) {
  const Vector3 position = Object().Position();
  const float step = _points.empty() ? 0 : Distance(_points.back().position, position);
  // The step is measured from the last point kept, so slow movement adds up until it is long
  // enough.
  if (!emitting || (!_points.empty() && step < minimumStep)) return;
  float strength = 1;
  if (fullSpeed > 0) {
    const float speed = _points.empty() ? 0 : step / static_cast<float>(p_time - _points.back().time);
    // With a full speed of 10, a speed of 5 gives 0, 7.5 gives 0.5, and 10 or more gives 1.
    strength = Clamp01(2 * speed / fullSpeed - 1);
  }
  _points.push_back({position, p_time, strength});
}

Bounds TrailRenderer::LocalBounds() const {
  return {};
}

Bounds TrailRenderer::WorldBounds() const {
  Bounds bounds{Object().Position(), {}};
  for (const Point& point : _points) bounds.Include(point.position);
  bounds.extents += Vector3::One() * std::max(startWidth, endWidth);
  return bounds;
}

void TrailRenderer::Draw(DrawList& p_list) {
  // Also true of an empty list, which the call of back() below relies on.
  if (std::ranges::all_of(_points, [](const Point& p_point) { return p_point.strength <= 0; })) return;
  _batch.Clear();
  const double now = Time::Now();
  const Point newest{Object().Position(), now, _points.back().strength};  // begins the trail while it grows
  const std::size_t count = _points.size() + (emitting ? 1 : 0);
  // Turns the order round, newest first. With three points while emitting, index 0 is the object's
  // present place, 1 is _points[2] and 3 is _points[0].
  const auto at = [&](std::size_t p_index) -> const Point& {
    return emitting && p_index == 0 ? newest : _points[count - 1 - p_index];
  };
  for (std::size_t i = 0; i < count; ++i) {
    const float age = static_cast<float>(now - at(i).time) / lifetime;
    Color color = gradient.At(age);
    color.a *= at(i).strength;
    AddCorner(at(i > 0 ? i - 1 : 0).position, at(i).position, at(std::min(i + 1, count - 1)).position,
              [&](Vector3 p_way) {
                AddPair(_batch, at(i).position, p_way, {}, LerpUnclamped(startWidth, endWidth, age), color, age);
              });
  }
  DrawItem item = MakeItem(_batch);
  item.transform = {};
  p_list.Add(item);
}

}  // namespace orlax
