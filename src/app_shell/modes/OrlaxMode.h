#pragma once

#include <cstdint>

#include "app_shell/main_scene/MatchLoadingSteps.h"

namespace orlax {

/// What a mode gets ready before it is shown: the manager of its court, and that of its screen.
class IModePart {
 public:
  virtual ~IModePart() = default;
  virtual void Init() = 0;
};

/// One way to see the match, such as the court in 3D. `OrlaxModeManager` builds it, initialises it once everything is
/// loaded, and then shows and hides it.
class OrlaxMode : public Component {
 public:
  // Set by the scene
  Ref<orlax::PostLoadingMatchController> PostLoadingMatchController;
  Ref<IModePart> PitchManager;
  Ref<IModePart> UIManager;

  /// Runs the mode's own loading step.
  virtual void Build(Callback<LoadingResult> p_callbackDone, Callback<> p_callbackNewDataReceived);
  /// Puts the clock where it has to be when the mode starts.
  virtual void SetSynchroToStartMode() {}
  /// The court first, then the screen.
  virtual void Init();
  /// `p_newTimestamp` is where the mode before stood, in Unix milliseconds; 0 without one.
  virtual void Show(std::int64_t p_newTimestamp) = 0;
  virtual void Hide() = 0;
  virtual std::int64_t GetCurrentTimestamp() = 0;
};

}  // namespace orlax
