#pragma once

#include <string>

#include "court/angles/BaseCameraAngle.h"
#include "engine/animation/Tween.h"
#include "engine/maths/Gradient.h"
#include "multisport/PlayerMarkers.h"

namespace orlax {

struct AngleVirtualCamera;
class CanvasGroup;
class Label;
class LocalSpaceTrail;
class Pictogram;
class Picture;
class Rectangle;

struct FootballAdditionalInfos final : MarkerInfos {
  std::string StatValue, StatUnit;  // beside the name
  bool ArrowEnabled = true;
};

/// The marker of a football player: a ring below him, and over him his name, his speed, or what he did for a goal.
class PlayerPersistentViewFootball final : public PlayerPersistentView {
 public:
  static constexpr float MIN_SPEED = 28, MAX_SPEED = 32;  // km/h, from the first colour to the last one

  static constexpr float TRAIL_LEAVES = 0.3f;  // seconds
  /// Of the label: from above, and of the selected player where the camera follows him.
  static constexpr float TACTICAL_INFO_ROOT_SIZE_SCALE = 0.8f, THIRD_PERSON_SELECTED_PLAYER_INFOS_ROOT_SIZE_SCALE = 2;

  // Set by the template. Beside what the base has, all of it stands on the label
  Ref<Picture> _CircleImage;  // on the ground
  Ref<SceneObject> _PlayerInfosRoot;
  Ref<Picture> _TeamColor;
  Ref<Label> _PlayerNameText, _StatValueText, _StatUnitText;
  Ref<Pictogram> _Arrow;
  Ref<Rectangle> _PlayerTag;  // "SCORER"
  Ref<Picture> _PlayerTagGround;
  Ref<Label> _PlayerTagTxt;
  Ref<CanvasGroup> _CanvasGroupPlayerInfos;
  Ref<SceneObject> _HighSpeedRoot;
  Ref<Label> _ValueHighSpeedText;
  Ref<SceneObject> _PlayerTip;
  Ref<LocalSpaceTrail> _Trail;        // of a fast run
  Ref<LocalSpaceTrail> _GoalerTrail;  // of who has just scored
  Gradient _HighSpeedColorGradient;

  void OnWake() override;
  void OnLateStep() override;

 protected:
  void UpdatePlayerViewUI() override;
  void ClearPlayerViewUI() override;
  void OnStateCame(PlayerViewState p_state) override;
  void OnStateWent(PlayerViewState p_state) override;
  void OnPlayerChanged() override;
  float SecondsToLeave() const override { return TRAIL_LEAVES; }
  float SecondsToGlide() const override { return 0.3f; }

 private:
  void OnCameraAngleChanged(const AngleVirtualCamera& p_angle);
  void UpdateInfosRootSizeScaleFactor(float p_seconds);
  /// Whatever the tag says.
  bool IsNamedAnyway() const;
  Color CircleColor() const;
  Task<> ShowTag(PlayerViewState p_state, float p_seconds);
  void GrowTag(float p_share);
  void ShowGoalerTrail();
  void EndTag();
  void ShowSpeed();

  PlayerViewState _tag = PlayerViewState::None;  // what the tag says at present
  Task<> _tagRoutine;
  Tween _tagTween, _trailTween, _goalerTrailTween, _scaleTween;
  AngleId _currentAngleId = AngleId::None;
  double _highSpeedSince = 0;
  Color _teamColor;
};

}  // namespace orlax
