#pragma once

#include "engine/maths/Color.h"
#include "multisport/PlayerMarkers.h"

namespace orlax {

class Label;
class Picture;
class Pictogram;

/// The marker of a basketball player: a ring below him, and over him his number and name, or a tip.
class PlayerPersistentViewBasketball final : public PlayerPersistentView {
 public:
  // Set by the template
  Ref<Picture> _Circle;  // on the ground
  // On the label
  Ref<SceneObject> _PlayerInfos;
  Ref<Label> _PlayerNameText, _PlayerPosText;
  Ref<Pictogram> _Arrow;
  Ref<SceneObject> _PlayerTip;
  Color _ColorPlayerUnselected, _ColorPlayerSelected;

 protected:
  void UpdatePlayerViewUI() override;
  void ClearPlayerViewUI() override { UpdatePlayerViewUI(); }
  void OnPlayerChanged() override;
};

}  // namespace orlax
