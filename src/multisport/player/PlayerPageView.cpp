/*
 * Drives the panel of the player page: it slides the card in and out and writes the player's
 * photo, names, club and team colour. Dragging the card away only raises `CloseClickedEvent`; the
 * owner still has to call `Hide`, which also brings back the exit button that `Show` took away.
 */
#include "multisport/player/PlayerPageView.h"

#include <utility>

#include "app_shell/analytics/Analytics.h"
#include "app_shell/host/ExitAppButton.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/interface/Pointers.h"
#include "multisport/player/PlayerInfos.h"
#include "multisport/player/PlayerPageItems.h"
#include "multisport/player/SlidingCard.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/controls/ScrollViewHelper.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

void PlayerPageView::OnWake() {
  _Card->Dismissed.Add(*this, &PlayerPageView::Close);
  _ClickOutsideButton->SetActive(false);
  for (const auto& [list, name] : {std::pair(_ScrollViewPlayersRoot, "Player"), {_PlayerStatItemRoot, "Stat"}}) {
    list->Parent()->AddComponent<PointerTrigger>().DragBegan.Add(*this, [name](const PointerEvent&) {
      Analytics::LogEvent("Scroll_player_page", {{"Object", name}});
    });
  }
}

void PlayerPageView::Show(bool p_withAnim, Callback<> p_callback) {
  if (const auto exit = ExitAppButton::Instance()) exit->Show(false);  // the page's own button stands there
  // Has to be read before the card is shown, since that activates it. A page shown again while it
  // is still open isn't logged a second time.
  if (!_Card->Object().IsActiveSelf()) Analytics::LogEvent("Open_player_page");
  _ClickOutsideButton->SetActive(true);
  _Card->Show(p_withAnim, std::move(p_callback));
}

void PlayerPageView::Hide(bool p_withAnim, Callback<> p_callback) {
  if (const auto exit = ExitAppButton::Instance()) exit->Show(true);
  _ClickOutsideButton->SetActive(false);
  _Card->Hide(p_withAnim, std::move(p_callback));
}

void PlayerPageView::SetPlayer(const match::Lineup& p_player) {
  _PlayerImage->SetTexture({});  // the last player's would stay until this one's comes
  ImageLoaderHelper::CreatePlayerImage(*_PlayerImage, p_player.id);
  WriteNames(p_player);
}

// Kept apart from `SetPlayer` so that changed names or teams can be written without blanking the
// photo.
void PlayerPageView::WriteNames(const match::Lineup& p_player) {
  const TeamOfPlayer team(p_player);
  ImageLoaderHelper::CreateClubImage(*_ClubImage, team.isHome);
  _TeamColorImage->SetColor(team.color);
  Write(*_PlayerForeNameText, p_player.firstName);
  Write(*_PlayerLastNameText, p_player.lastName);
  // Only football players get a position, for example "Goalkeeper | ABC". For other lineups the
  // cast gives null and the team's short name stands alone.
  const auto* footballer = dynamic_cast<const match::FootballLineup*>(&p_player);
  const std::string position = footballer ? Translate(footballer->PositionName()) + " | " : "";
  Write(*_PlayerInfosText, p_player.ShirtNumberAnd(position + team.shortName));
}

void PlayerPageView::CenterScrollView(const PlayerItem& p_item) {
  _ScrollViewHelper->CenterScrollViewAnimation(*p_item.Object().FindComponent<Rectangle>());
}

}  // namespace orlax
