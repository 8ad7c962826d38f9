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

void PlayerPersistentFootball::ShowNames(bool p_areShown, bool p_withArrow) {
  const auto names = std::make_shared<FootballAdditionalInfos>();
  names->ShowNameInPlayerSelectedState = p_areShown;
  names->ArrowEnabled = p_withArrow;
  _names = names;
  _selected.SetInfos(names);
  _holder.SetInfos(names);
}

}  // namespace orlax
