/*
 * Adds a name view to the skeleton avatar: it hands over the lineup entry and lets the name come
 * and go with the avatar.
 */
#include "tennis_experience/players/TrackingPlayerSkeletonKrondo.h"

#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/PlayerIdsManager.h"

namespace orlax {

void TrackingPlayerSkeletonKrondo::SetLineupPlayer() {
  if (GetEntityType() == EntityType::Player && PlayerIdsManager::IsInitialized()) {
    const auto id = PlayerIdsManager::TryGetStatId(PlayerId());
    const auto& players = LineupsCoreController::Lineups();
    // An unknown id ends like a missing entry: the view gets no player and stays hidden.
    const auto found = id ? players.find(*id) : players.end();
    if (found != players.end()) SkeletonNameView->SetPlayer(*found->second);
  }
  TrackingPlayerSkeleton::SetLineupPlayer();
}

Task<> TrackingPlayerSkeletonKrondo::ToggleVisibilityAsync(bool p_visible, bool p_withAnim) {
  // The name goes before the avatar starts to hide, and comes only once the avatar has finished
  // appearing.
  if (!p_visible) SkeletonNameView->Disable();
  co_await TrackingPlayerSkeleton::ToggleVisibilityAsync(p_visible, p_withAnim);
  if (p_visible) SkeletonNameView->Enable();
}

}  // namespace orlax
