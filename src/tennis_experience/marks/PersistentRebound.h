#pragma once

#include <deque>
#include <string_view>
#include <vector>

#include "engine/interface/Canvas.h"
#include "engine/scene/Template.h"

namespace orlax {

class CanvasGroup;
struct TrackingFrame;

/// One mark on the court.
class PersistentReboundObject final : public Component {
 public:
  Ref<CanvasGroup> Group;

  void SetAlpha(float p_alpha);
  /// Never below 0.1.
  void SubtractAlpha(float p_alpha);
};

/// Marks where the ball of a tracking session has bounced in the present rally, the latest ones strongest.
class PersistentRebound final : public Component {
 public:
  Template<Canvas> RootCanvasTemplate;
  Template<PersistentReboundObject> ReboundTemplate;
  /// Taken from all others by each new one.
  float SubtractAlpha = 0.2f;
  int MaxRebounds = 5;

  void Init(std::string_view p_instanceId, SceneObject& p_parent);
  void Enable() { _isEnabled = true; }
  void Disable();
  void Clear();

  void OnTrackingFrameReceived(const TrackingFrame& p_frame);
  void OnStep() override;

 private:
  void AddRebound(const TrackingFrame& p_frame);
  void PutAway(const Ref<PersistentReboundObject>& p_mark);
  Routine ClearSoon();

  Ref<Rectangle> _rootActive;
  Ref<Rectangle> _rootAvailable;
  std::deque<Ref<PersistentReboundObject>> _activeObjects;  // the oldest first
  std::vector<Ref<PersistentReboundObject>> _availableObjects;

  Vector2 _pitchSize;
  bool _isEnabled = true;
  bool _showRebounds = false;
  bool _clearSecurityCheck = false;
  // In real seconds since the start
  double _lastReboundTime = -1;
  double _lastRallyResultTime = -1;
  double _lastNetResultTime = -1;
};

}  // namespace orlax
