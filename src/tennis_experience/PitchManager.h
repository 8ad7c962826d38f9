#pragma once

#include <string>

#include "app_shell/modes/OrlaxMode.h"
#include "engine/maths/Vector.h"
#include "foundation/QuillmarSingleton.h"
#include "tennis_experience/IThreeDStatsController.h"
#include "tennis_experience/Modes.h"

namespace orlax {

class BreaksController;
class KrondoPersistentController;
class KrondoTrackingController;
class MultiAnglesController;
class ScoreboardController;
class TennisPitchController;

/// Owns what stands on and around the court, and switches it with the modes of screen and replay.
class PitchManager final : public QuillmarSingleton<PitchManager>, public IModePart {
 public:
  // Set by the scene
  Ref<KrondoTrackingController> TrackingController;
  Ref<IVisusController> VisusController;  // none without statistics
  Ref<SceneObject> PitchRoot;             // the court is built below it
  Ref<orlax::MultiAnglesController> MultiAnglesController;
  Ref<KrondoPersistentController> PersistentController;  // what is marked on the court
  Ref<orlax::BreaksController> BreaksController;
  Ref<orlax::ScoreboardController> ScoreboardController;

  /// The field in metres: along x, along z.
  Vector2 PitchSize{23.77f, 10.97f};

  void Init() override;
  void OnShowMode();
  void OnHideMode();
  /// The match's players come and go with the features that the operator switches, and with a suspension.
  void EnableLiveTrackingFeature(bool p_enable, bool p_withAnim);

  void OnDestroy() override;

 private:
  void OnUIModeChanged(UIMode p_mode);
  void OnSynchroModeChanged(SynchroMode p_mode);
  void ShowPitchSponsors();
  void ShowScore();
  void SetPitchDarkState(bool p_withAnim);

  void StartAngles();
  void ResetPOV();
  /// Tells how long the angle before was watched.
  void OnAngleChanged(const std::string& p_newAngle);

  Ref<TennisPitchController> _pitchController;
  std::string _lastAngle;
  double _timeWhenChoosingInAngle = 0;  // real seconds since the application's start
};

}  // namespace orlax
