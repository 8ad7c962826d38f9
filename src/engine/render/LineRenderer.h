#pragma once

#include "engine/maths/Gradient.h"
#include "engine/render/Renderer.h"

namespace orlax {

/// A ribbon along points that always shows its broad side to the camera, with smooth edges.
class LineRenderer final : public Renderer {
 public:
  LineRenderer();

  int PointCount() const { return static_cast<int>(_points.size()); }
  /// New points stand at the origin; 0 hides the line.
  void SetPointCount(int p_count);
  void SetPoint(int p_index, Vector3 p_point);
  void SetPoints(std::vector<Vector3> p_points);
  const std::vector<Vector3>& Points() const { return _points; }

  /// Points in the world (as at first), or in the object's own axes.
  bool IsInWorld() const { return _inWorld; }
  void SetInWorld(bool p_inWorld);
  /// Lies flat in the object's x-z plane instead of turning to the camera: for lines on the ground.
  void SetFlat(bool p_flat);

  void SetWidth(float p_start, float p_end);
  void SetWidth(float p_width) { SetWidth(p_width, p_width); }
  /// Multiplies both widths.
  float WidthFactor() const { return _widthFactor; }
  void SetWidthFactor(float p_factor);

  const Gradient& GetGradient() const { return _gradient; }
  void SetGradient(Gradient p_gradient);
  void SetColors(const Color& p_start, const Color& p_end) { SetGradient(Gradient(p_start, p_end)); }

  Bounds LocalBounds() const override;
  Bounds WorldBounds() const override;
  void Draw(DrawList& p_list) override;

 private:
  std::vector<Vector3> _points;
  Gradient _gradient;
  float _startWidth = 0.1f;
  float _endWidth = 0.1f;
  float _widthFactor = 1;
  bool _inWorld = true;
  bool _flat = false;
  bool _changed = true;
  Batch _batch;
};

/// The way that its object took lately, as a ribbon that turns to the camera. The newest end is the start.
class TrailRenderer final : public Renderer {
 public:
  TrailRenderer();

  float lifetime = 1;         // seconds that a point stays
  float minimumStep = 0.05f;  // metres between points
  float startWidth = 0.1f;
  float endWidth = 0;
  float fullSpeed = 0;  // metres a second: slower ways leave a fainter trace, and those of half that speed none
  Gradient gradient;
  bool emitting = true;

  /// Forgets the way, so that a jump leaves no trace.
  void Clear();
  /// Leads the trail through the present place, although the object is about to move on within this frame: a turn
  /// between two pictures shows as a corner.
  void PassHere();
  int PointCount() const { return static_cast<int>(_points.size()); }

  void OnDisable() override { Clear(); }
  void OnLateStep() override;
  Bounds LocalBounds() const override;
  Bounds WorldBounds() const override;
  void Draw(DrawList& p_list) override;

 private:
  struct Point {
    Vector3 position;
    double time;
    float strength;  // of the trace that it leaves
  };
  void AddPoint(double p_time);

  std::vector<Point> _points;  // oldest first
  Batch _batch;
};

}  // namespace orlax
