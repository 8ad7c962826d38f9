#pragma once

#include "engine/animation/Tween.h"
#include "engine/maths/Color.h"
#include "multisport/PlayerMarkers.h"

namespace orlax {

class Label;
class LocalSpaceTrail;
class Pictogram;
class Picture;
class SoftPart;

/// The marker of an ice-hockey player: his name while he has the puck, a ring below who is selected, and what he did
/// for a goal. All of it comes and goes softly.
class PlayerPersistentViewHockey final : public PlayerPersistentView {
 public:
  static constexpr float ANIM_TIME = 0.5f;

  // Set by the template
  // On the ground
  Ref<SoftPart> _CircleRoot;
  Ref<Picture> _CirclePlayerImage;
  Ref<LocalSpaceTrail> _GoalerTrail;  // behind who is about to score
  // On the label
  Ref<SoftPart> _ArrowRoot, _PlayerNameRoot, _GoalTextRoot;
  Ref<Pictogram> _Arrow;
  Ref<Label> _PlayerNumberText, _PlayerNameText;
  Ref<Picture> _GoalGround;
  Ref<Label> _GoalText;
  Color _SelectedPlayerColor, _ScorerPlayerColor, _AssistColor;

 protected:
  void UpdatePlayerViewUI() override;
  void ClearPlayerViewUI() override;
  void OnStateCame(PlayerViewState p_state) override;
  void OnStateWent(PlayerViewState p_state) override;
  void OnPlayerChanged() override;
  float SecondsToLeave() const override { return ANIM_TIME; }

 private:
  void ShowTrail();
  void FadeOutTrail();

  Tween _trailTween;
};

}  // namespace orlax
