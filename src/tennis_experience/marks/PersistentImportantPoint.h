#pragma once

#include <optional>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/scene/Template.h"
#include "match_data/models/MatchInfosModels.h"
#include "tennis_experience/Modes.h"

namespace orlax {

/// Writes on the court that a point may decide the match, the set or the game. The animations play whenever their
/// objects become active; they are made at first use and kept.
class PersistentImportantPoint : public Component {
 public:
  Template<Animator> AnimMatchPointTemplate;
  Template<Animator> AnimSetPointTemplate;
  Template<Animator> AnimBreakPointTemplate;

  virtual void Init(SceneObject& p_root) { _root = p_root; }
  virtual void Enable() = 0;
  virtual void Disable() { HideAllObjects(); }

  void HideAllObjects();
  void PlayMatchPointAnim() { Play(_matchPointObject, AnimMatchPointTemplate); }
  void PlaySetPointAnim() { Play(_setPointObject, AnimSetPointTemplate); }
  void PlayBreakPointAnim() { Play(_breakPointObject, AnimBreakPointTemplate); }

 private:
  void Play(Ref<Animator>& p_object, const Template<Animator>& p_template);

  Ref<SceneObject> _root;
  Ref<Animator> _matchPointObject, _setPointObject, _breakPointObject;
};

/// Of the match as it goes on.
class PersistentImportantPointLive final : public PersistentImportantPoint {
 public:
  void Init(SceneObject& p_root) override;
  void Enable() override { _isEnabled = true; }
  void Disable() override;

 private:
  /// What decides whether something new has to be shown.
  struct State {
    std::string scoreA, scoreB;
    bool isBreakPoint = false, isSetPoint = false, isMatchPoint = false;
  };
  static State StateOf(const match::TennisMatchInfosModel& p_infos);
  void OnMatchInfosChanged(const match::TennisMatchInfosModel& p_infos);

  State _last;
  bool _isEnabled = true;
};

/// Of the point that is replayed.
class PersistentImportantPointReplayPoint final : public PersistentImportantPoint {
 public:
  void Init(SceneObject& p_root) override;
  void Enable() override {}

 private:
  void OnReplayPointChanged(const std::optional<match::GamePoint>& p_point);
  void OnSynchroModeChanged(SynchroMode p_mode);
};

}  // namespace orlax
