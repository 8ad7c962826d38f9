#pragma once

#include <map>
#include <string>

#include "app_shell/views/ViewController.h"
#include "engine/scene/Template.h"

namespace orlax {

class CustomHoverButton;
class Label;
class PlayerAngleItem;
class ScrollViewHelper;
class SelectionInfo;
class TrackingPlayer;
class TrackingPlayersController;

/// The players on the pitch, one team at a time, to choose whom the camera follows. Slides in from the right.
///
///   auto& players = PlayerCameraAngleTemplate.Make(&screen);
///   players.Init(trackingPlayersController);
///   players.OnPlayerClickedEvent.Add(*this, &Page::Follow);
class PlayerCameraAngleView final : public UIView {
 public:
  Event<> CloseClickedEvent;
  Event<const std::string&> OnPlayerClickedEvent;  // the player's statistics id

  // Set by the recipe
  Ref<Rectangle> _RootBackground;
  Ref<CustomHoverButton> _HomeTeamButton, _AwayTeamButton;
  Ref<Label> _HomeTeamText, _AwayTeamText;
  Ref<ScrollViewHelper> _ScrollViewHelper;
  Ref<SceneObject> _PlayerListRoot;
  Ref<Label> _Placeholder;  // while nobody of the team is on the pitch

  void Init(const Ref<TrackingPlayersController>& p_players);
  void Show(Callback<> p_callbackDone = {});
  void Hide(Callback<> p_callbackDone = {});
  void ChangeTeamSelected(bool p_isHomeTeam);
  void OnPlayerSelected(const Ref<TrackingPlayer>& p_player, const SelectionInfo& p_info);
  void OnPlayerUnselected(const Ref<TrackingPlayer>& p_player);

 private:
  void OnPlayerAdded(const Ref<TrackingPlayer>& p_player);
  void OnPlayerRemoved(const Ref<TrackingPlayer>& p_player);
  void OnItemClicked(const std::string& p_id);
  void ShowTeam();
  void CenterOnSelected();
  PlayerAngleItem* Find(const std::string& p_id) const;

  Ref<TrackingPlayersController> _trackingPlayersController;
  std::map<std::string, Ref<PlayerAngleItem>> _players;  // by statistics id
  std::string _currentSelectedPlayerStatId;
  bool _isHomeTeamSelected = true;
  Tween _slide;
};

extern const Template<PlayerCameraAngleView> PlayerCameraAngleTemplate;

}  // namespace orlax
