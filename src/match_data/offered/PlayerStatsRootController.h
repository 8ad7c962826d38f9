#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/documents/Record.h"

namespace orlax {

/// What a team sport's service tells of all its players at once.
struct TwoTeamsPlayerStatsRoot {
  std::vector<std::string> onFire, playersHasPlayed;  // ids
  ORLAX_RECORD(TwoTeamsPlayerStatsRoot, onFire, playersHasPlayed)
};

/// Stands for the one reception of that document, so that the reset before a new match can end it. A sport that has it
/// adds the key "playerStatsRoot", and listens with `CallbackId`:
///
///   PlayerStatsRootController::Instance() = std::make_unique<PlayerStatsRootController>(dataApiId);
class PlayerStatsRootController {
 public:
  static constexpr const char* CallbackId = "PlayerStatsRootController";

  static std::unique_ptr<PlayerStatsRootController>& Instance();
  /// Ends the reception. Warns when there is none.
  static void Destroy();

  explicit PlayerStatsRootController(std::string p_databaseInstanceId = {});

 private:
  std::string _databaseInstanceId;
};

}  // namespace orlax
