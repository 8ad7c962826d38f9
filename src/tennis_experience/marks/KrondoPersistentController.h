#pragma once

#include <optional>

#include "engine/scene/Component.h"
#include "tennis_experience/Modes.h"

namespace orlax {

class PersistentImportantPoint;
class PersistentPin;
class PersistentRebound;

/// Owns what stays marked on the court while a point is played: shots, bounces, and that the point may decide. One set
/// of marks follows the match, another the replayed point.
class KrondoPersistentController final : public Component {
 public:
  // Set by the scene. Points and pins may be missing.
  Ref<PersistentRebound> TestPersistentReboundLive, TestPersistentReboundReplayPoint;
  Ref<PersistentImportantPoint> PersistentImportantPointLive, PersistentImportantPointReplayPoint;
  Ref<PersistentPin> PersistentPinLive, PersistentPinReplayPoint;

  /// Once, when court, players and screen are there.
  void Init();
  void Show();
  void Hide();
  /// The operator has switched the match's players off or on, or the match is suspended.
  void EnableLiveTracking(bool p_enable);

  static bool CanPlayLivePersistent();
  static bool CanPlayReplayPersistent();

 private:
  void OnSynchroModeChanged(SynchroMode p_mode);
  void OnReplayPointChanged(const std::optional<match::GamePoint>& p_point);
  void EnableLive(bool p_enable);
  void EnableReplay(bool p_enable);

  Ref<SceneObject> _root, _rootLive, _rootReplay;
};

}  // namespace orlax
