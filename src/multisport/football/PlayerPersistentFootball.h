#pragma once

#include "multisport/PlayerMarkers.h"

namespace orlax {

struct FootballAdditionalInfos;

/// Keeps the markers of a football match.
class PlayerPersistentFootball final : public PlayerPersistent {
 public:
  void Init(const std::string& p_instanceId, const Ref<PlayerPersistentViewPoolController>& p_pool) override;
  void UpdatePlayersPersitentUI(PersistentStatusType p_status) override;

  /// Of who has the ball and who is selected.
  void ChangeInfos(const FootballAdditionalInfos& p_infos);

  void ChangePlayerOwningBall(const Ref<TrackingPlayer>& p_player) { _holder.Mark(p_player, _infos); }
  // Each says who they all are.
  void ChangePlayersLinked(const std::vector<Ref<TrackingPlayer>>& p_players) { _linked.Mark(p_players); }
  void SetPressuringPlayers(const std::vector<Ref<TrackingPlayer>>& p_players) { _pressing.Mark(p_players); }
  void ChangePlayersHighSpeed(const std::vector<Ref<TrackingPlayer>>& p_players) { _fast.Mark(p_players); }

 protected:
  void ChangePlayerSelected(const Ref<TrackingPlayer>& p_player) override { _selected.Mark(p_player, _infos); }

 private:
  MarkedPlayers _linked{PlayerViewState::Linked};
  MarkedPlayers _pressing{PlayerViewState::Pressure};
  MarkedPlayers _fast{PlayerViewState::HighSpeed};
  MarkerInfosPtr _infos;
};

}  // namespace orlax
