#pragma once

#include "engine/scene/Component.h"
#include "foundation/Observable.h"
#include "multisport/player/PlayerPageController.h"
#include "tracked_players/PlayerSelection.h"

namespace orlax {

class PlayerPreviewController;

/// A tap on a player selects him and brings his preview, a tap on that his page. There is one of them at a time.
class PlayerCards final : public Component {
 public:
  // Set by the template
  Ref<PlayerPreviewController> Preview;
  Ref<PlayerPageController> Page;

  /// For each match anew, when its players are known. The instance ("3D") has to have its `TrackingPlayersController`.
  void Init(const std::string& p_instanceId, PlayerPageController::InitInfos p_infos);
  /// The page of whoever it has told of last, or else of the first player: in breaks there is nobody to tap.
  void OpenPage();
  /// While the match isn't to be seen.
  void Hide();

  Observable<bool> IsPageOpen;

  void OnWake() override;

 private:
  void OnPlayerCreated(TrackingPlayer& p_player);
  void OnPlayerClicked(TrackingPlayer& p_player);
  void OnPlayerSelected(const Ref<TrackingPlayer>& p_player, const SelectionInfo& p_info);
  void ShowPage();
  void HidePage();
};

}  // namespace orlax
