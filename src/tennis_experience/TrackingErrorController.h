#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/Event.h"
#include "engine/loop/Task.h"
#include "engine/scene/Component.h"

namespace orlax {

class CanvasGroup;

/// Says that the players are lost when no frame of the match has come for 10 seconds though they should be on the
/// court, and goes with the next frame.
class TrackingErrorController final : public Component {
 public:
  // Set by the template
  Ref<CanvasGroup> _CanvasGroupRoot;

  /// True when it appears, false when it goes because frames come again.
  Event<bool> OnErrorTracking;

  /// Once the match is on the screen.
  void Init();
  void SetActivated(bool p_activated) { _isFeatureActivated = p_activated; }

 private:
  Routine Watch();
  void OnFrame();
  bool AreFramesExpected() const;
  void Show(bool p_show);

  bool _isFeatureActivated = true;
  bool _errorTrackingShowed = false;
  double _lastFrame = 0;  // or the last moment at which none was expected
  Tween _fade;
};

}  // namespace orlax
