#pragma once

#include <memory>
#include <string>

#include "engine/maths/Color.h"
#include "engine/scene/Component.h"
#include "match_data/models/MatchInfosModels.h"
#include "tennis_experience/Modes.h"

namespace orlax {

class AnimatorHelper;
class Label;
class Material;
class Picture;
class Renderer;

enum class PlayerCardState { None, Default, Loser };
ORLAX_ENUM_NAMES(PlayerCardState, None, Default, Loser)

/// A large card on the court, with a player's photo and name, or those of a pair.
class PlayerCardBreakController final : public Component {
 public:
  // Set by the template
  Ref<Picture> _PlayerImage, _PlayerColorImage;
  Ref<Picture> _PartnerImage;  // below a window of its own, which is there in doubles
  Ref<Label> _PlayerNameText;
  Ref<Renderer> _CardBackgroundMesh;
  std::shared_ptr<Material> _DefaultCardMaterial, _LoserCardMaterial;
  Ref<SceneObject> _CardBorder;
  Color _LoserBorderColor, _ContestantA_Color, _ContestantB_Color;

  void Init(const match::Contestant& p_side);
  void ShowPlayers(const match::Contestant& p_side);
  void SetCardState(PlayerCardState p_state);

 private:
  std::string _contestantId;
};

/// Both players' cards, which stand on the court before and after the match.
class PrePostMatchBreakController final : public Component {
 public:
  // Set by the template
  Ref<PlayerCardBreakController> _PlayerACard, _PlayerBCard;
  Ref<AnimatorHelper> _AnimatorHelper;
  std::string _RevealAnimationName = "PlayerCards_Reveal", _HideAnimationName = "PlayerCards_Hide";

  void Init();
  void BreakAnimationHandle(BreakStatus p_status, const match::TennisMatchInfosModel& p_infos);

 private:
  void ShowPreMatch();
  void ShowPostMatch(const match::TennisMatchInfosModel& p_infos);
  void Hide();

  BreakStatus _currentBreakState = BreakStatus::None;
};

}  // namespace orlax
