/*
 * Adds three groups of football markers to those of the base class, which comes first both in Init
 * and in each update.
 */
#include "multisport/football/PlayerPersistentFootball.h"

#include "multisport/football/PlayerPersistentViewFootball.h"

namespace orlax {

void PlayerPersistentFootball::Init(const std::string& p_instanceId,
                                    const Ref<PlayerPersistentViewPoolController>& p_pool) {
  PlayerPersistent::Init(p_instanceId, p_pool);
  for (MarkedPlayers* marked : {&_linked, &_pressing, &_fast}) marked->Init(p_instanceId, p_pool);
}

void PlayerPersistentFootball::UpdatePlayersPersitentUI(PersistentStatusType p_status) {
  PlayerPersistent::UpdatePlayersPersitentUI(p_status);
  for (MarkedPlayers* marked : {&_linked, &_pressing, &_fast}) marked->Update();
}

void PlayerPersistentFootball::ChangeInfos(const FootballAdditionalInfos& p_infos) {
  // Kept as well as handed on, so that whoever is selected or gets the ball later is marked with
  // the same infos.
  _infos = std::make_shared<FootballAdditionalInfos>(p_infos);
  _selected.SetInfos(_infos);
  _holder.SetInfos(_infos);
}

}  // namespace orlax
