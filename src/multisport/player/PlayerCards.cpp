/*
 * Joins taps on players, the preview and the page, so that one card is up at a time. A tap only
 * selects the player; the selection's event then decides about the preview, which leads on to the
 * page. IsPageOpen is the state they share, and it is set before the cards move.
 */
#include "multisport/player/PlayerCards.h"

#include "multisport/player/PlayerInfos.h"
#include "multisport/player/PlayerPreview.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

void PlayerCards::OnWake() {
  Preview->HidePreviewEvent.Add(*this, [this] { Preview->Hide(true); });
  Preview->ShowPlayerPageEvent.Add(*this, &PlayerCards::ShowPage);
  Page->HidePageEvent.Add(*this, &PlayerCards::HidePage);
}

void PlayerCards::Init(const std::string& p_instanceId, PlayerPageController::InitInfos p_infos) {
  const MainViewOptions options(p_instanceId);
  Preview->Initialize(options);
  Page->Initialize(options);
  Page->SetInfos(std::move(p_infos));
  // Init runs again for each match. Without this the handler would be registered twice, or keep a
  // place ahead of the preview's.
  PlayerSelection::UnregisterToObjectSelectedEvent({*this, &PlayerCards::OnPlayerSelected});
  PlayerSelection::RegisterToObjectSelectedEvent({*this, &PlayerCards::OnPlayerSelected});  // after the preview

  const auto players = Builder<TrackingPlayersController>::GetInstance(p_instanceId);
  // Players who are there already raise no PlayerCreatedEvent any more, so they are subscribed by
  // hand.
  for (const auto& player : players->GetPlayers()) OnPlayerCreated(*player);
  players->PlayerCreatedEvent.Add(*this, &PlayerCards::OnPlayerCreated);
}

void PlayerCards::Hide() {
  if (IsPageOpen.Value()) Page->Hide(false);
  IsPageOpen.SetValue(false);
  Preview->Hide(false);
}

void PlayerCards::OnPlayerCreated(TrackingPlayer& p_player) {
  p_player.PlayerClickedEvent.Add(*this, &PlayerCards::OnPlayerClicked);
}

void PlayerCards::OnPlayerClicked(TrackingPlayer& p_player) {
  if (p_player.GetEntityType() == EntityType::Referee) return;
  if (PlayerSelection::SelectedObject() == Ref(p_player)) {  // the overlay's choice becomes a person's
    PlayerSelection::UnSelectObject(PlayerUnselectionInfo(UnselectionMethod::Tracking));
  }
  PlayerSelection::SelectObject(p_player, PlayerSelectionInfo(SelectionMethod::Tracking));
}

void PlayerCards::OnPlayerSelected(const Ref<TrackingPlayer>& p_player, const SelectionInfo& p_info) {
  // An open page follows the selection by its own handler, and a preview would only cover it.
  if (IsPageOpen.Value() || !IsAskedFor(p_info)) return;
  if (Preview->IsOf(*p_player)) {
    Preview->Show(true);
  } else {  // the lineups don't know him, and it still tells of the one before
    Preview->Hide(true);
  }
}

void PlayerCards::ShowPage() {
  IsPageOpen.SetValue(true);
  Preview->Hide(true);
  Page->Show(true);
}

void PlayerCards::HidePage() {
  IsPageOpen.SetValue(false);
  Page->Hide(true);
  const auto selected = PlayerSelection::SelectedObject();  // perhaps somebody else by now, who asks for no card
  // Without this test the preview could come back for somebody it doesn't tell of.
  if (selected && Preview->IsOf(*selected)) Preview->Show(true);
}

}  // namespace orlax
