#pragma once

#include "engine/animation/Curve.h"
#include "engine/render/Renderer.h"

namespace orlax {

/// Where shots were taken, and how the best of them flew, over and over: as many as there are in two draw calls,
/// without work in a frame.
///
///   flights.Clear();
///   flights.AddPin({8.4f, 0, -1.5f}, Paint::Accent, /*p_isFull=*/true);
///   flights.AddFlight({8.4f, 0, -1.5f}, hoop, Paint::Accent);
///   flights.Start();
class ShotFlights final : public Renderer {
 public:
  // Set by the template. Both curves run from 0 to 1.
  Curve YCurve;         // height in metres
  Curve XZCurve;        // share of the way over the ground
  float Duration = 1;   // seconds of one flight
  float Delay = 1;      // seconds until the next one
  float TrailTime = 1;  // seconds that a point of the trail stays

  ShotFlights();

  void Clear();
  /// A disc or a ring on the ground.
  void AddPin(Vector3 p_place, const Color& p_color, bool p_isFull);
  void AddFlight(Vector3 p_from, Vector3 p_to, const Color& p_color);
  /// Shows what has been added, from the beginning.
  void Start();

  int PinCount() const { return static_cast<int>(_pins.vertices.size() / 4); }
  int FlightCount() const { return _flightCount; }

  void OnEnable() override;
  void OnLateStep() override;
  Bounds LocalBounds() const override;
  void Draw(DrawList& p_list) override;

 private:
  float Cycle() const { return Duration + Delay; }

  Batch _pins, _flights;
  int _flightCount = 0;
  double _start = 0;
};

}  // namespace orlax
