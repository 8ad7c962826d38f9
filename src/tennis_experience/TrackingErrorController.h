#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/Event.h"
#include "engine/loop/Task.h"
#include "engine/scene/Component.h"

namespace orlax {

class CanvasGroup;

/// Says that players are missing who should be on the court. After a moment a sign turns there, for the match and for
/// replayed points. When no frame of the match has come for 10 seconds, a message takes its place. Both go with the
/// next frame.
class TrackingErrorController final : public Component {
 public:
  // Set by the template
  Ref<CanvasGroup> _CanvasGroupRoot;  // the message
  Ref<CanvasGroup> _LoadingSign;

  /// True when the message appears, false when it goes.
  Event<bool> OnErrorTracking;

  /// Once the match is on the screen.
  void Init();
  /// Without it there is no message.
  void SetActivated(bool p_activated) { _isFeatureActivated = p_activated; }

 private:
  Routine Watch();
  void OnFrame();
  void ShowMessage(bool p_show);
  void ShowSign(bool p_show);

  bool _isFeatureActivated = true;
  bool _errorTrackingShowed = false;
  bool _isSignShown = false;
  double _lastFrame = 0;       // or the last moment at which none was expected
  double _firstComplaint = 0;  // no message before
  Tween _fade;
  Tween _signFade, _signTurn;
};

}  // namespace orlax
