#pragma once

#include "engine/animation/Curve.h"
#include "engine/render/Renderer.h"

namespace orlax {

/// Where shots were taken, and how the best of them flew, over and over: as many as there are in two draw calls,
/// without work in a frame.
///
///   flights.Start();
///   flights.AddPin({8.4f, 0, -1.5f}, Paint::Accent, /*p_isFull=*/true, /*p_isNew=*/true);
///   flights.AddFlight({8.4f, 0, -1.5f}, hoop, Paint::Accent);
///
/// More of them may come at any time.
class ShotFlights final : public Renderer {
 public:
  // Set by the template. Both curves run from 0 to 1.
  Curve YCurve;         // height in metres
  Curve XZCurve;        // share of the way over the ground
  float Duration = 1;   // seconds of one flight; 0 for none
  float Delay = 1;      // seconds until the next one
  float TrailTime = 1;  // seconds that a point of the trail stays

  ShotFlights();

  /// Without any, from the beginning.
  void Start();
  /// Those that are added again go on as if they had never been away.
  void Clear();
  /// A disc or a ring on the ground. New ones fade in.
  void AddPin(Vector3 p_place, const Color& p_color, bool p_isFull, bool p_isNew);
  /// Begins when the pins are there.
  void AddFlight(Vector3 p_from, Vector3 p_to, const Color& p_color);

  int PinCount() const { return static_cast<int>(_pins.vertices.size() / 4); }
  int FlightCount() const { return _flightCount; }

  void OnLateStep() override;
  Bounds LocalBounds() const override;
  void Draw(DrawList& p_list) override;

 private:
  Batch _pins, _flights;
  int _flightCount = 0;
  double _start = 0, _flightsFrom = 0;  // seconds
};

}  // namespace orlax
