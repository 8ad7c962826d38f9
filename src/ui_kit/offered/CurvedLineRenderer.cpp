/*
 * Collects the positions of the points below its object late in each frame, and hands a smoothed
 * line through them to the line renderer when they differ from the last ones.
 */
#include "ui_kit/offered/CurvedLineRenderer.h"

#include "engine/animation/Curve.h"
#include "engine/render/LineRenderer.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

std::vector<Vector3> LineSmoother::SmoothLine(const std::vector<Vector3>& p_points, int p_segments) {
  // Each coordinate gets a curve of its own, with the point's index as its time, so 1.5 lies
  // between the second point and the third.
  const auto curve = [&](float Vector3::*p_part) {
    std::vector<Vector2> keys;
    for (const Vector3& point : p_points) keys.push_back({static_cast<float>(keys.size()), point.*p_part});
    return Curve::Smooth(keys);
  };
  const Curve x = curve(&Vector3::x), y = curve(&Vector3::y), z = curve(&Vector3::z);
  std::vector<Vector3> line;
  for (std::size_t i = 0; i < p_points.size(); ++i) {
    line.push_back(p_points[i]);
    // Three points with 3 segments make 7: the points themselves and 2 more in each gap. With 1
    // segment or fewer only the points remain.
    for (int j = 1; j < p_segments && i + 1 < p_points.size(); ++j) {
      const float time = static_cast<float>(i) + static_cast<float>(j) / static_cast<float>(p_segments);
      line.push_back({x.At(time), y.At(time), z.At(time)});
    }
  }
  return line;
}

void CurvedLineRenderer::OnLateStep() {
  std::vector<Vector3> positions;
  for (const auto& point : Object().GetComponentsInTree<CurvedLinePoint>()) {
    positions.push_back(point->Object().Position());
  }
  // A new width or segment count alone shows only once a point changes.
  if (positions == _linePositions) return;
  LineRenderer& line = *GetComponent<LineRenderer>();
  line.SetPoints(LineSmoother::SmoothLine(positions, lineSegmentCount));
  line.SetWidth(lineWidth);
  _linePositions = std::move(positions);
}

}  // namespace orlax
