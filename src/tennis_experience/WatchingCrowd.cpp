#include "tennis_experience/WatchingCrowd.h"

#include <algorithm>
#include <cmath>

#include "engine/loop/Clock.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "tennis_experience/breaks/BreaksController.h"
#include "tennis_experience/marks/ShotData.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

void WatchingCrowd::OnStart() {
  for (const char* id : {Instances::Match, Instances::Rally}) {
    const auto players = Builder<TrackingPlayersController>::GetInstance(id);
    if (!players) continue;  // a court without a match
    players->TrackingFrameReceivedEvent.Add(*this, &WatchingCrowd::OnFrame);
    players->TrackingJumpedEvent.Add(*this, &WatchingCrowd::OnJump);
  }
}

void WatchingCrowd::OnJump() {
  _isLastStroke = false;
  _applauseUntil = 0;
}

void WatchingCrowd::OnFrame(const TrackingFrame& p_frame) {
  const double now = Time::Now();
  constexpr float net = 0.02f;  // of the court's length: a ball on the net turns nobody's head
  const auto ball = BallOnCourt(p_frame, {1, 1});
  const float end = !ball || std::abs(ball->x) < net ? _end : ball->x > 0 ? 1.0f : -1.0f;
  if (ball) _ballSeenAt = now;
  if (end != _end) {
    _eyesBefore = EyesAfter(0);  // they may still be on their way to the other end
    _end = end;
    _turnedAt = now;
  }

  constexpr int stroke = 1;
  if (NumberOf(p_frame, "ballEvent") == stroke) {
    if (NumberOf(p_frame, "shotType")) _strokes = 0;  // a serve
    ++_strokes;
    _isLastStroke = NumberOf(p_frame, "rallyWinner").has_value();
  }
  if (_isLastStroke && !p_frame.GetStructMetadata<bool>("ballAlive").value_or(true)) {
    _isLastStroke = false;
    _applauseFrom = now + 0.2;
    _applauseUntil = _applauseFrom + std::min(2 + 0.2 * _strokes, 4.5);
  }
}

float WatchingCrowd::EyesAfter(double p_steps) const {
  constexpr double step = 0.06;  // seconds: each one costs a picture of the crowd
  constexpr float turn = 6;      // steps
  const double passed = std::floor((Time::Now() - _turnedAt) / step - p_steps) + 1;
  return LerpUnclamped(_eyesBefore, _end, SmoothStep(0, 1, static_cast<float>(passed) / turn));
}

Vector4 WatchingCrowd::ApplauseAfter(double p_claps) const {
  constexpr double clap = 0.16, swell = 0.5;  // seconds
  const double now = Time::Now() - p_claps * clap;
  if (now <= _applauseFrom || now >= _applauseUntil || !CanApplaud()) return {};
  const bool isFull = now > _applauseFrom + swell && now < _applauseUntil - 2 * swell;
  return {isFull ? 0.9f : 0.4f, static_cast<float>(static_cast<int>((now - _applauseFrom) / clap) % 2), 0, 0};
}

void WatchingCrowd::OnStep() {
  const double now = Time::Now();
  constexpr double patience = 5, glance = 0.6;  // seconds
  const auto breaks = BreaksController::Instance();
  const bool isBreak = breaks && breaks->CurrentBreakStatus() != BreakStatus::None && now - _ballSeenAt > patience;
  for (std::size_t i = 0; i < Crowds.size(); ++i) {
    const Ref<Renderer>& crowd = Crowds[i];
    // One after the other, or a single frame would have to draw them all.
    const double late = static_cast<double>(i) / static_cast<double>(Crowds.size());
    const float around = isBreak ? static_cast<float>(1 + static_cast<int>(now / glance + late) % 4096) : 0;
    const Vector3 place = crowd->WorldBounds().centre;
    constexpr float longer = 6.4f;  // metres from the court's middle to its end, than to its side
    const bool isAtSide = std::abs(place.z) > std::abs(place.x) - longer;  // behind the baselines nobody has to turn
    const Vector2 eyes = isAtSide ? Vector2{EyesAfter(late), EyesAfter(late + 2)} : Vector2();
    crowd->Values().SetVector("_Eyes", {eyes.x, eyes.y, around, 0});
    crowd->Values().SetVector("_Applause", ApplauseAfter(late));
  }
}

}  // namespace orlax
