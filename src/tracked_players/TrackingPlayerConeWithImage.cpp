/*
 * Dresses a player's cone with his photo and the colour of his team. The first packet hides the
 * pin, then looks the player up at once and again whenever ids or teams change, since either may
 * arrive after him. Once the lookup succeeds, the pin appears and photo and colours are set. A
 * referee's pin stays hidden.
 */
#include "tracked_players/TrackingPlayerConeWithImage.h"

#include "engine/interface/Canvas.h"
#include "engine/interface/Picture.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "foundation/picture/ImageLoader.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "tracked_players/IFaceCamera.h"

namespace orlax {

void TrackingPlayerConeWithImage::OnFirstPacketReceived(const TrackingPacket&) {
  _PinCanvas->Object().SetActive(false);              // until somebody's photo belongs there
  if (GetEntityType() != EntityType::Player) return;  // a referee must take no player's id
  _PinCanvas->SetEventCamera(Camera::Main());
  _FaceCamera->Activate();
  ShowWhoHeIs();
  PlayerIdsManager::PlayerIdsUpdated().Add(*this, &TrackingPlayerConeWithImage::ShowWhoHeIs);  // lineups may come later
  TwoTeamsStaticMatchInfosController::Current().TeamsChanged.Add(*this, &TrackingPlayerConeWithImage::ShowWhoHeIs);
}

void TrackingPlayerConeWithImage::ShowWhoHeIs() {
  const auto id = PlayerIdsManager::TryGetStatId(PlayerId());
  const auto& lineups = LineupsCoreController::Lineups();
  const auto player = id ? lineups.find(*id) : lineups.end();
  if (player == lineups.end()) return;
  // The pin's active flag marks the first successful lookup. Later calls skip this block, or the
  // offset would be added to the cone again each time.
  if (!_PinCanvas->Object().IsActiveSelf()) {
    _PinCanvas->Object().SetActive(true);
    // Cones that overlap would flicker at the same height.
    constexpr float step = 0.0001f;
    // Even places go down and odd ones up: index 2 gives -0.0002 and index 3 gives 0.0003, so no
    // two siblings get the same offset.
    const int index = Object().SiblingIndex();
    const float offset = static_cast<float>(index % 2 == 0 ? -index : index) * step;
    _Cone->Object().SetLocalPosition(_Cone->Object().LocalPosition() + Vector3::Up() * offset);
  }
  const std::string photo =
      match::FindSharpImageUrl(player->second->images, match::Lineup::Head, match::Lineup::Medium);
  ImageLoader::LoadInto(*_Image, photo, PlayerPlaceholder);
  const auto* member = dynamic_cast<const match::TwoTeamsLineup*>(player->second.get());
  // An entry of another lineup type brings no team here, so it gets the photo but no new colours.
  if (!member) return;
  const auto& teams = TwoTeamsStaticMatchInfosController::Current();
  const Color& color = (teams.IsHomeTeam(member->teamId) ? teams.Home : teams.Away).first;
  _Cone->SharedMaterial()->SetColor("_Color", color);
  _BottomCircle->SetColor(color.WithAlpha(0.5f));
}

Task<> TrackingPlayerConeWithImage::ToggleVisibilityAsync(bool p_visible, bool) {
  TrackingPlayer::ToggleVisibilityAsync(p_visible, false);
  // Switching the components leaves the pin object's own active flag alone, on which ShowWhoHeIs
  // relies.
  _Image->SetEnabled(p_visible);
  _Cone->SetEnabled(p_visible);
  _BottomCircle->SetEnabled(p_visible);
  _PinCanvas->SetEnabled(p_visible);
  co_return;
}

}  // namespace orlax
