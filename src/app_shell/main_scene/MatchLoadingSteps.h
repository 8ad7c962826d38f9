#pragma once

#include "app_shell/Loading.h"
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"

namespace orlax {

/// Bases of the steps that load the main scene, one after the other. A step says how it ended through `p_callback`, and
/// calls `p_callbackNewDataReceived` whenever something has come: without that for 30 seconds the loading counts as
/// failed. These here succeed at once.
///
/// `ResetBeforeRetry` undoes all that the step has built and silences what is still to come. It also runs when the main
/// scene ends, and on a step that never began.
class LoadingMatchController : public Component {
 public:
  /// Gets the match's data. Before and after its end the step reports `Blocked` and `TooEarly` when the match may not
  /// be seen, and `UnBlocked` when it may again.
  virtual void Load(Callback<LoadingResult> p_callback, Callback<> p_callbackNewDataReceived);
  /// Why the present attempt has failed.
  virtual FailReason CurrentFailReason() const { return FailReason::None; }
  virtual void ResetBeforeRetry() {}
};

/// Builds what shows the match. Each mode has one of its own. Before its end it reports `TooEarly` while there is
/// nothing to be shown yet, and `UnBlocked` when there is.
class PostLoadingMatchController : public Component {
 public:
  virtual void OnLoadingDone(Callback<LoadingResult> p_callback, Callback<> p_callbackNewDataReceived);
  virtual void ResetBeforeRetry() {}
};

}  // namespace orlax
