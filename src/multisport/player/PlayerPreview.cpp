/*
 * Shows a card for the player selected on the pitch and keeps it in step with the lineups, the
 * teams and the camera. The selection sets the current player, while hiding the card or opening
 * the page is left to the owner, who is asked through events. `Initialize` registers five
 * listeners and `DestroyView` removes the same five, so a listener added to one belongs in the
 * other too.
 */
#include "multisport/player/PlayerPreview.h"

#include "court/angles/MultiAnglesController.h"
#include "court/angles/PlayerCameraAngle.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/player/PlayerInfos.h"
#include "multisport/player/PlayerPageController.h"
#include "multisport/player/SlidingCard.h"
#include "tracked_players/TrackingPlayer.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

// --- The card

void PlayerPreviewView::OnWake() {
  // A swipe goes the same way as any other closing, but brings its own method, which is passed on
  // when the player is unselected.
  _Card->Dismissed.Add(*this, [this] { DoClose(UnselectionMethod::SwipePreview); });
}

void PlayerPreviewView::SetPlayer(const match::Lineup& p_player) {
  _PlayerImage->SetTexture({});  // the last player's would stay until this one's comes
  ImageLoaderHelper::CreatePlayerImage(*_PlayerImage, p_player.id);
  WriteNames(p_player);
}

void PlayerPreviewView::WriteNames(const match::Lineup& p_player) {
  const TeamOfPlayer team(p_player);
  _TeamColorImage->SetColor(team.color);
  Write(*_PlayerNameText, p_player.ShortName());
  Write(*_PlayerPosText, p_player.ShirtNumberAnd(team.shortName));
}

void PlayerPreviewView::TooglePreviewInteraction(bool p_canInteract) {
  // Both ways of closing change together: with only the button gone, the card could still be
  // swiped away.
  _CloseButtonUIRoot->SetActive(p_canInteract);
  _Card->SetDraggable(p_canInteract);
}

// --- Whom it shows

PlayerPreviewView& PlayerPreviewController::PreviewView() const {
  // A missing view and one of another type both give null here, so either raises the error.
  auto* view = dynamic_cast<PlayerPreviewView*>(View.Get());
  if (!view) throw InvalidOperation("View not set");
  return *view;
}

void PlayerPreviewController::OnWake() {
  PreviewView().CloseClickedEvent.Add(*this, &PlayerPreviewController::OnCloseClicked);
  PreviewView().PlayerPageClickedEvent.Add(*this, &PlayerPreviewController::OnPlayerPageClicked);
}

void PlayerPreviewController::Initialize(const IViewOptions& p_options) {
  DestroyView();  // of the match before
  ViewController::Initialize(p_options);
  PlayerSelection::RegisterToObjectSelectedEvent({*this, &PlayerPreviewController::OnPlayerSelected});
  PlayerSelection::RegisterToObjectUnSelectedEvent({*this, &PlayerPreviewController::OnPlayerUnselected});
  MultiAnglesController::CameraAngleChangedEvent().Add(*this, &PlayerPreviewController::OnCameraAngleChanged);
  LineupsCoreController::LineupPlayersChangedEvent().Add(*this, &PlayerPreviewController::OnLineupsUpdated);
  TwoTeamsStaticMatchInfosController::Current().TeamsChanged.Add(*this, &PlayerPreviewController::OnTeamsChanged);
}

void PlayerPreviewController::DestroyView() {
  ViewController::DestroyView();
  PlayerSelection::UnregisterToObjectSelectedEvent({*this, &PlayerPreviewController::OnPlayerSelected});
  PlayerSelection::UnregisterToObjectUnSelectedEvent({*this, &PlayerPreviewController::OnPlayerUnselected});
  MultiAnglesController::CameraAngleChangedEvent().Remove(*this, &PlayerPreviewController::OnCameraAngleChanged);
  LineupsCoreController::LineupPlayersChangedEvent().Remove(*this, &PlayerPreviewController::OnLineupsUpdated);
  TwoTeamsStaticMatchInfosController::Current().TeamsChanged.Remove(*this, &PlayerPreviewController::OnTeamsChanged);
}

void PlayerPreviewController::Show(bool p_anim, Callback<> p_callbackDone) {
  // True only until the first selection: `_currentPlayer` is replaced but not cleared, so after an
  // unselection the card still knows the last player. `p_callbackDone` isn't called on this path.
  if (!_currentPlayer) return HidePreviewEvent.Raise();
  PreviewView()._Card->Show(p_anim, std::move(p_callbackDone));
}

void PlayerPreviewController::Hide(bool p_anim, Callback<> p_callbackDone) {
  PreviewView()._Card->Hide(p_anim, std::move(p_callbackDone));
}

bool PlayerPreviewController::IsOf(const TrackingPlayer& p_player) const {
  const match::LineupPtr player = LineupOf(p_player);
  // Compared by id and not by pointer, because a lineup update can bring a new object for the same
  // player.
  return player && _currentPlayer && player->id == _currentPlayer->id;
}

void PlayerPreviewController::OnPlayerSelected(const Ref<TrackingPlayer>& p_player, const SelectionInfo& p_info) {
  // A selection that is turned down here, or a player without a lineup, leaves the card with
  // whoever it showed before.
  if (!IsAskedFor(p_info)) return;
  const match::LineupPtr player = LineupOf(*p_player);
  if (!player) return;
  _currentPlayer = player;
  PreviewView().SetPlayer(*player);
}

void PlayerPreviewController::OnPlayerUnselected(const Ref<TrackingPlayer>&, const UnselectionInfo&) {
  HidePreviewEvent.Raise();
}

void PlayerPreviewController::OnLineupsUpdated() {
  if (!_currentPlayer) return;
  const auto player = TwoTeamsLineupsCoreController::TryGetLineupPlayer(_currentPlayer->id);
  // If the new lineups don't list him, the card keeps its old data; the same object means there is
  // nothing to rewrite. Otherwise the id is unchanged, so the names are enough and the photo can
  // stay.
  if (!player || player == _currentPlayer) return;
  _currentPlayer = player;
  PreviewView().WriteNames(*_currentPlayer);
}

void PlayerPreviewController::OnTeamsChanged() {
  if (_currentPlayer) PreviewView().WriteNames(*_currentPlayer);
}

void PlayerPreviewController::OnCloseClicked(UnselectionMethod p_method) {
  // With a player selected, ending the selection leads to `OnPlayerUnselected`, which asks for the
  // card to be hidden. With nobody selected there is nothing to end, so the request is made
  // directly.
  if (PlayerSelection::SelectedObject()) {
    PlayerSelection::UnSelectObject(PlayerUnselectionInfo(p_method));
  } else {
    HidePreviewEvent.Raise();
  }
}

void PlayerPreviewController::OnPlayerPageClicked() {
  // Comes before the event, because whoever handles that is to show the page of `CurrentPlayer`.
  PlayerPageController::SetCurrentPlayer(_currentPlayer);
  ShowPlayerPageEvent.Raise();
}

void PlayerPreviewController::OnCameraAngleChanged(const AngleVirtualCamera& p_angle) {
  // The card can't be closed while the camera is a `PlayerCameraAngle`. For another camera, or
  // none, the cast gives null and closing is allowed.
  PreviewView().TooglePreviewInteraction(!dynamic_cast<const PlayerCameraAngle*>(p_angle.VirtualCamera.Get()));
}

}  // namespace orlax
