/*
 * Marks bounces on the court, fades the older marks and recycles them through a hidden layer.
 * Frames add marks and note the time of net hits and rally ends; OnStep turns those times into
 * permission to show bounces and removes marks that have stayed too long. Active marks are kept in
 * order of age, so the oldest is the one to go when there are too many.
 */
#include "tennis_experience/marks/PersistentRebound.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "foundation/Builder.h"
#include "foundation/RoutineManager.h"
#include "tennis_experience/PitchManager.h"
#include "tennis_experience/marks/ShotData.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

namespace {

// "ballEvent"
constexpr int s_net = 5, s_bounce = 6;
/// After a rally the ball still bounces, and so it does after it has hit the net.
constexpr double s_quietSeconds = 3;
/// Marks whose rally never ends go by themselves.
constexpr double s_longestSeconds = 8;

}  // namespace

void PersistentReboundObject::SetAlpha(float p_alpha) {
  Group->SetAlpha(p_alpha);
}

void PersistentReboundObject::SubtractAlpha(float p_alpha) {
  // With steps of 0.2 a mark goes from 1 to 0.8, 0.6, 0.4 and 0.2; the next step would reach 0 and
  // is held at 0.1.
  Group->SetAlpha(std::max(0.1f, Group->Alpha() - p_alpha));
}

void PersistentRebound::Init(std::string_view p_instanceId, SceneObject& p_parent) {
  _pitchSize = PitchManager::Instance()->PitchSize;
  SceneObject& canvas = RootCanvasTemplate(p_parent).Object();
  const auto addLayer = [&](const char* p_name) {
    Rectangle& layer = CreateRectangle(p_name, &canvas);
    layer.Fill();
    return Ref<Rectangle>(layer);
  };
  _rootActive = addLayer("Active Rebounds");
  _rootAvailable = addLayer("Available Rebounds");
  // This layer is inactive, so a mark disappears just by being moved below it.
  _rootAvailable->Object().SetActive(false);
  Builder<TrackingPlayersController>::GetInstance(p_instanceId)
      ->TrackingFrameReceivedEvent.Add(*this, &PersistentRebound::OnTrackingFrameReceived);
}

void PersistentRebound::Disable() {
  _isEnabled = false;
  Clear();
}

void PersistentRebound::Clear() {
  for (const auto& mark : _activeObjects) PutAway(mark);
  _activeObjects.clear();
  // Without this reset, OnStep would go on clearing at every step once the limit had passed.
  _clearSecurityCheck = false;
  _lastReboundTime = -1;
}

// The caller must take the mark out of _activeObjects itself, or it would be in both lists.
void PersistentRebound::PutAway(const Ref<PersistentReboundObject>& p_mark) {
  p_mark->Object().SetParent(&_rootAvailable->Object());
  _availableObjects.push_back(p_mark);
}

void PersistentRebound::OnStep() {
  if (!_isEnabled || !_rootActive) return;
  const double now = Time::RealSinceStart();
  // The times start at -1, so bounces are first accepted a little over 2 s after the start: at 1.5
  // s the difference is 2.5, which is not above 3.
  _showRebounds = now - _lastRallyResultTime > s_quietSeconds && now - _lastNetResultTime > s_quietSeconds;
  if (_clearSecurityCheck && now - _lastReboundTime > s_longestSeconds) Clear();
}

void PersistentRebound::OnTrackingFrameReceived(const TrackingFrame& p_frame) {
  if (!_isEnabled) return;
  const auto ballEvent = NumberOf(p_frame, "ballEvent");
  const double now = Time::RealSinceStart();
  // _showRebounds comes from the latest OnStep, so a net hit or rally end takes effect from the
  // next step.
  if (ballEvent == s_bounce && _showRebounds) {
    AddRebound(p_frame);
    _lastReboundTime = now;
    _clearSecurityCheck = true;
  }
  if (ballEvent == s_net) {
    _lastNetResultTime = now;
    RoutineManager::Instance()->StartRoutine(ClearSoon());
  }
  if (NumberOf(p_frame, "rallyWinner")) {
    _lastRallyResultTime = now;
    RoutineManager::Instance()->StartRoutine(ClearSoon());
  }
}

// The last bounces stay in view for one more second. The quiet time of 3 s is longer, which keeps
// new marks from being swept away by this delayed Clear.
Routine PersistentRebound::ClearSoon() {
  co_await Seconds(1);
  Clear();
}

void PersistentRebound::AddRebound(const TrackingFrame& p_frame) {
  const auto place = BallOnCourt(p_frame, _pitchSize);
  if (!place) {
    Log::Error("PAS DE BALLE", *this);
    return;
  }
  // Done before the new mark joins the list, so that it keeps full strength. A frame without a
  // ball has already returned and fades nothing.
  for (const auto& mark : _activeObjects) mark->SubtractAlpha(SubtractAlpha);
  Ref<PersistentReboundObject> added;
  if (_availableObjects.empty()) {
    added = ReboundTemplate(_rootActive);
  } else {
    added = _availableObjects.back();
    _availableObjects.pop_back();
    added->Object().SetParent(&_rootActive->Object());
  }
  // A recycled mark still has its faded alpha.
  added->SetAlpha(1);
  // Two levels up: from the layer to its canvas, and from there to the parent given to Init. The
  // ball's second coordinate becomes depth, and 0.01 lifts the mark just off the ground.
  const SceneObject& court = *_rootActive->Object().Parent()->Parent();
  added->Object().SetPosition(court.ToWorld({place->x, 0.01f, place->y}));
  _activeObjects.push_back(added);
  // One mark is added per call, so putting one away is enough to keep a constant limit: with 5,
  // the sixth bounce sends the first one back.
  if (static_cast<int>(_activeObjects.size()) <= MaxRebounds) return;
  PutAway(_activeObjects.front());
  _activeObjects.pop_front();
}

}  // namespace orlax
