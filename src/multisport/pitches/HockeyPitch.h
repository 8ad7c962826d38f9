#pragma once

#include <optional>
#include <string>

#include "court/PitchController.h"
#include "multisport/pitches/TeamPitch.h"

namespace orlax {

class AnimatorHelper;
class Graphic;
class Label;
class Picture;

/// What the boards tell of a shot.
struct ShotSpeedInfos {
  Color TeamColor;
  std::string PlayerNumber, PlayerName;
  std::string Speed;  // with its unit; may have sizes
};

/// An ice-hockey rink, whose boards tell of goals and of the speed of shots.
class HockeyPitchData final : public RulesSizePitchData {
 public:
  // Set by the template
  Ref<Renderer> _RinkMesh;
  Ref<PitchBorder> _Border;
  Ref<SceneObject> _GoalAnimRoot, _ShotSpeedAnimRoot;
  Ref<AnimatorHelper> _GoalAnimator, _ShotSpeedAnimator;
  Ref<Graphic> _GoalAnimBackground, _ShotSpeedAnimBackground;
  std::vector<Ref<Picture>> _GoalAnimTeamLogos;
  std::vector<Ref<Label>> _GoalAnimTexts;
  // The boards are longer than what there is to say, so each text stands on them several times.
  std::vector<Ref<Label>> _ShotSpeedAnimNumberText, _ShotSpeedAnimPlayerNameText, _ShotSpeedAnimShotSpeedText,
      _ShotSpeedAnimShotSpeedValueText;

  Event<> GoalAnimCompleted;
  Event<> ShotSpeedAnimCompleted;

  const std::shared_ptr<Material>& RinkMaterial() const;

  void InitBorderAnim();
  void SetGoalData(const Color& p_teamColor, bool p_isHomeGoal);
  void ActivateGoalAnim() { _Border->Film(_GoalAnimRoot); }
  void SetShotSpeedData(const ShotSpeedInfos& p_infos);
  void ActivateShotSpeedAnim() { _Border->Film(_ShotSpeedAnimRoot); }
  void ShowBorder() { _Border->Show(); }
  void HideBorder(Callback<> p_onComplete = {}) { _Border->Hide(std::move(p_onComplete)); }
};

/// Lets the boards of a rink tell of one thing after the other. Whoever showed something says when it may go:
///
///   rink->BorderAnimCompleted.Add(*this, [rink] { rink->HideBorderAnim(); });
///   rink->ShowGoalBorder(color, isHomeGoal);
///   rink->ShowShotSpeedBorder({color, "17", "Lindholm", "92.0 <size=16>MPH</size>"});  // follows the goal
class HockeyPitchController final : public PitchController {
 public:
  static constexpr const char* COLOR_MULTIPLIER_PROPERTY_NAME = "_ColorMultiplier";

  Event<> GoalAnimCompleted;
  Event<> BorderAnimCompleted;  // there is nothing more to tell

  void Init(const Options* p_options) override;
  void ShowGoalBorder(const Color& p_teamColor, bool p_isHomeGoal);
  void ShowShotSpeedBorder(ShotSpeedInfos p_infos);
  void HideBorderAnim();

 private:
  enum class BorderState { None, Goal, ShotSpeed };

  void PlayShotSpeedBorder(const ShotSpeedInfos& p_infos);
  void OnGoalAnimCompleted();
  void OnShotSpeedAnimCompleted();

  Ref<HockeyPitchData> _hockeyPitchData;
  BorderState _currentState = BorderState::None;
  std::optional<ShotSpeedInfos> _pendingShotSpeed;
};

}  // namespace orlax
