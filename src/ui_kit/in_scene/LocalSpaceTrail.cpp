/*
 * Records where an object goes in its late steps and hands the points to a line renderer. A step
 * first drops what is too old, then leaves early when drawing is off or when the object is
 * inactive, has only just come or has jumped, and otherwise adds a point. The points live in a
 * queue, oldest first, and the line gets a fresh copy when the queue changes.
 */
#include "ui_kit/in_scene/LocalSpaceTrail.h"

#include <algorithm>
#include <utility>

#include "engine/loop/Clock.h"
#include "engine/render/LineRenderer.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

void LocalSpaceTrail::OnStart() {
  _MyLine->SetInWorld(_UseWorldSpace);
  ShowPoints();
}

void LocalSpaceTrail::SetObjToFollow(const Ref<SceneObject>& p_object, float p_overrideUp) {
  _ObjToFollow = p_object;
  _overrideUp = p_overrideUp;
}

void LocalSpaceTrail::Show() {
  _MyLine->Object().SetActive(true);
  _activated = true;
}

void LocalSpaceTrail::Hide() {
  _MyLine->Object().SetActive(false);
  _activated = false;
}

void LocalSpaceTrail::ResetTrail() {
  _positions.clear();
  _wasActive = false;
  ShowPoints();
}

void LocalSpaceTrail::SetColorGradient(Gradient p_gradient) {
  _MyLine->SetGradient(std::move(p_gradient));
}

// Only the colours at both ends are passed on, and a gradient set afterwards replaces this alpha.
void LocalSpaceTrail::SetAlpha(float p_alpha) {
  const Gradient& gradient = _MyLine->GetGradient();
  _MyLine->SetColors(gradient.At(0).WithAlpha(p_alpha), gradient.At(1).WithAlpha(p_alpha));
}

float LocalSpaceTrail::GetAlpha() const {
  return _MyLine->GetGradient().At(0).a;
}

void LocalSpaceTrail::SetWidth(float p_factor) {
  _MyLine->SetWidthFactor(p_factor);
}

float LocalSpaceTrail::GetWitdh() const {
  return _MyLine->WidthFactor();
}

void LocalSpaceTrail::OnLateStep() {
  // Runs even when the trail is stopped or hidden, so what was drawn goes on fading.
  if (_trailLimitType == TrailLimitType::Time && !_positions.empty()) {
    const double oldest = Time::RealSinceStart() - static_cast<double>(_TrailLastingTime);
    const std::size_t before = _positions.size();
    while (!_positions.empty() && _positions.front().time <= oldest) _positions.pop_front();
    if (_positions.size() != before) ShowPoints();
  }
  const SceneObject& followed = _ObjToFollow ? *_ObjToFollow : Object();
  if (!_activated) return;
  // In the frame in which it appears or jumps, it may not stand in its place yet.
  const bool isNew = !std::exchange(_wasActive, followed.IsActive());
  if (!followed.IsActive()) return ResetTrail();
  if (isNew) return;
  const Vector3 place = _UseWorldSpace ? followed.Position() : followed.LocalPosition();
  constexpr float fastest = 100;  // metres a second: who is farther away has been put there, by a seek
  const float way = Distance(place, std::exchange(_lastPlace, place));
  // At 60 frames a second the limit is 100 / 60 = 1.67; at 200 it would be 0.5, so 1 holds
  // instead. With no points, _lastPlace may be out of date and isn't compared.
  if (!_positions.empty() && way > std::max(fastest * Time::Delta(), 1.0f)) return ResetTrail();
  if (ReverseYZ) {
    AddPoint({place.x, place.z, _overrideUp != 0 ? -_overrideUp : -place.y});
  } else {
    AddPoint({place.x, _overrideUp != 0 ? _overrideUp : place.y, place.z});
  }
}

void LocalSpaceTrail::AddPoint(Vector3 p_point) {
  // A resting object adds nothing, and the last point keeps its old time, so that it can still run
  // out.
  if (!_positions.empty() && Distance(p_point, _positions.back().position) < _MinVertexDistance) return;
  _positions.push_back({p_point, Time::RealSinceStart()});
  if (_trailLimitType == TrailLimitType::Length) {
    while (static_cast<int>(_positions.size()) > _MaxPositions) _positions.pop_front();
  }
  ShowPoints();
}

void LocalSpaceTrail::ShowPoints() {
  std::vector<Vector3> points;
  points.reserve(_positions.size());
  for (const Point& point : _positions) points.push_back(point.position);
  _MyLine->SetPoints(std::move(points));
}

}  // namespace orlax
