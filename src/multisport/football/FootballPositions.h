#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "foundation/Builder.h"
#include "match_data/models/LineupModels.h"

namespace orlax {

class TrackingPlayersController;
struct TrackingFrame;

/// Position ids of the lineups.
enum FootballPosition { Goalkeeper = 0, Defender = 1, Midfielder = 2, Attacker = 3 };

struct FootballPositionsOptions final : Options {
  Ref<TrackingPlayersController> Players;

  bool Equals(const Options*) const override { return false; }
};

/// Who plays where, also when the lineups leave it open: of the bench many services only say that it is one, and a
/// defender who goes in goal stays a defender. Then the places on the pitch decide. A team without a goalkeeper has the
/// one who stays nearest to its goal; others of whom nothing is told join the line that they stay in.
///
///   Builder<FootballPositions>::Build(Instances::Match, options);
///   if (FootballPositions::Of(Instances::Match, player) == Goalkeeper) ...
class FootballPositions final : public IBuildable {
 public:
  /// Without such a service, as the lineups tell it.
  static int Of(const std::string& p_instanceId, const match::FootballLineup& p_player);

  void Init(const Options* p_options) override;

 private:
  struct Known {
    std::shared_ptr<const match::FootballLineup> player;
    float depth;            // from his own goal line to the other, lately; 0 to 1
    std::int64_t lastSeen;  // in the frames' time
    int position;
  };

  void OnFrame(const TrackingFrame& p_frame);
  static void Settle(const std::vector<Known*>& p_team);
  static Known* FindGoalkeeper(const std::vector<Known*>& p_team);

  std::map<std::string, Known> _players;  // by the lineups' ids
  std::int64_t _frameTime = 0;
  bool _isHomeOnLeft = false;
};

}  // namespace orlax
