#pragma once

#include <vector>

#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace orlax {

/// Marks an object that a curved line runs through.
class CurvedLinePoint final : public Component {};

/// Draws a smooth line through all the points below its object, with the line renderer on it.
class CurvedLineRenderer final : public Component {
 public:
  int lineSegmentCount = 3;  // between two points
  float lineWidth = 0.1f;    // metres

  void OnLateStep() override;

 private:
  std::vector<Vector3> _linePositions;
};

namespace LineSmoother {

/// The points, with more of them between each two, on a line without corners.
std::vector<Vector3> SmoothLine(const std::vector<Vector3>& p_points, int p_segments);

}  // namespace LineSmoother

}  // namespace orlax
