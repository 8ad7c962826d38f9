#pragma once

#include "engine/render/SpriteRenderer.h"
#include "multisport/breaks/BreakAnimations.h"

namespace orlax {

class AnimatorHelper;
class Label;
class Picture;

/// Both teams on their colours: before the match with its kickoff, until the players are there; after it with the
/// result, where the winner shines.
class PregameBreakAnimation final : public BreakAnimation {
 public:
  static constexpr const char* ANIM_SHOW = "PregameShow";
  static constexpr const char* ANIM_HIDE = "PregameHide";

  // Set by the template
  Ref<Picture> _BackgroundHome, _BackgroundAway;
  Ref<Picture> _LogoHome, _LogoAway;
  Ref<Label> _NameHome, _NameAway, _Score, _Time;
  Ref<Label> _Shootout;  // below the result that it decided
  Sprite _HomeBackgroundWinner, _AwayBackgroundWinner, _BackgroundLoser;
  Ref<AnimatorHelper> _Animator;

  void Init(const BreakAnimationsInitInfos& p_infos, BreakAnimations& p_controller, int p_periodId) override;
  void LaunchAnim() override;
  void HideAnim() override;
  void OnStep() override { OnPlayersOnPitchChanged(); }  // they may be there long before it is time

 private:
  void ShowTeams();
  void ShowResult();
  void OnPlayersOnPitchChanged();
};

}  // namespace orlax
