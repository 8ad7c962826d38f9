/*
 * Writes name and number when the marker gets another player, and decides from his states what is
 * visible. The second step reads the name back from its label, so the texts have to be set first.
 */
#include "multisport/basketball/PlayerPersistentViewBasketball.h"

#include "engine/interface/Label.h"
#include "engine/interface/Pictogram.h"
#include "engine/interface/Picture.h"
#include "multisport/TeamPlayers.h"
#include "tracked_players/TrackingPlayer.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

void PlayerPersistentViewBasketball::OnPlayerChanged() {
  const auto lineup = TeamPlayers::TryGetLineup(*CurrentPlayer());
  Write(*_PlayerNameText, lineup ? lineup->lastName : "");
  Write(*_PlayerPosText, lineup ? lineup->GetShirtNumber() : "");
}

void PlayerPersistentViewBasketball::UpdatePlayerViewUI() {
  using enum PlayerViewState;
  const bool isSelected = Has(Selected);
  // Being selected outweighs the ball: a selected player whose state shows no name has no ring
  // either, even while he owns the ball.
  const bool isShown = isSelected ? Infos(Selected).ShowNameInPlayerSelectedState : Has(OwningBall);
  const Color& color = isSelected ? _ColorPlayerSelected : _ColorPlayerUnselected;
  _Circle->Object().SetActive(isShown);
  // The border grows with the ring: a width of 50 gives 4.
  _Circle->SetBorder(_Circle->GetRectangle().Width() * 0.08f, color);
  _Arrow->Object().SetActive(isShown);
  _Arrow->SetColor(color);
  _PlayerInfos->SetActive(isShown && !_PlayerNameText->Text().empty());
  _PlayerPosText->SetColor(color);
  _PlayerTip->SetActive(Has(Tip));
}

}  // namespace orlax
