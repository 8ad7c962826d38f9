/*
 * Recolours a trail by how fast the ball was struck. Frames arrive through an event of the ball on
 * the parent object; one that carries a shot makes this component take over the ball's speed and
 * build a new gradient from it. Between shots the colours stay, unless debug mode rebuilds them in
 * each step.
 */
#include "tracked_players/TennisPersistentTrail.h"

#include "engine/render/LineRenderer.h"
#include "tracked_players/TrackingBall.h"

namespace orlax {

void TennisPersistentTrail::OnStart() {
  const SceneObject* parent = Object().Parent();
  if (parent) _trackingBall = parent->GetComponent<TrackingBall>();
  if (_trackingBall) _trackingBall->TrackingFrameReceivedEvent.Add(*this, &TennisPersistentTrail::OnFrame);
  ShowColors();
}

void TennisPersistentTrail::OnStep() {
  if (_DebugMode) ShowColors();
}

void TennisPersistentTrail::OnFrame(const TrackingFrame& p_frame) {
  constexpr int shot = 1;
  const auto event = p_frame.GetStructMetadata<std::int32_t>("ballEvent");
  const auto trail = GetComponent<TrailRenderer>();
  // Comes before the checks below, so a ball event of any kind reaches the trail, in debug mode
  // too.
  if (trail && event) trail->PassHere();
  if (_DebugMode || event != shot) return;
  // The ball stores its packet's speed before it raises this event, so the value belongs to the
  // same frame as the shot.
  _CurrentSpeed = _trackingBall->BallSpeed();
  ShowColors();
}

void TennisPersistentTrail::ShowColors() {
  const auto trail = GetComponent<TrailRenderer>();
  if (!trail) return;
  const auto [start, end] = ColorsFor(_CurrentSpeed);
  trail->gradient = Gradient(start, end);
}

// Expects the five thresholds in rising order, since the branches build on each other and `share`
// divides by the gaps. With the defaults, a speed of 29 gives t = (29 - 25) / (33 - 25) = 0.5 and
// a glowStart of 1 + 4 / 19, about 1.21, times the intensity's share.
std::pair<Color, Color> TennisPersistentTrail::ColorsFor(float p_speed) const {
  const auto& [min, int1, int2, int3, max] = _SpeedTresholds;
  constexpr float alpha = 0.8f;
  const auto share = [p_speed](float p_from, float p_to) { return (p_speed - p_from) / (p_to - p_from); };
  // Above the middle speeds the trail glows: a factor on all channels, which grows with the speed.
  const float glowStart = 1 + share(int1, int3) * _IntensityMultColor1;
  const float glowEnd = 1 + share(int2, max) * _IntensityMultColor2;

  if (p_speed < min) return {_ColorMin.WithAlpha(alpha), _ColorMin.WithAlpha(0)};
  if (p_speed < int1) {
    return {Lerp(_ColorMin, _ColorMid, share(min, int1)).WithAlpha(alpha), _ColorMin.WithAlpha(0)};
  }
  if (p_speed < int2) {
    const float t = share(int1, int2);
    return {Lerp(_ColorMid, _ColorMax, t).WithAlpha(alpha) * glowStart, Lerp(_ColorMin, _ColorMid, t).WithAlpha(0)};
  }
  if (p_speed < int3) {
    return {_ColorMax.WithAlpha(alpha) * glowStart,
            Lerp(_ColorMid, _ColorMax, share(int2, int3)).WithAlpha(0) * glowEnd};
  }
  if (p_speed < max) {
    return {_ColorMax.WithAlpha(alpha) * _IntensityMultColor1, _ColorMax.WithAlpha(0) * glowEnd};
  }
  return {_ColorMax.WithAlpha(alpha) * _IntensityMultColor1, _ColorMax.WithAlpha(0) * _IntensityMultColor2};
}

}  // namespace orlax
