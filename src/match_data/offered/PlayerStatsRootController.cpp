/*
 * Holds the one instance that stands for a running reception and ends that reception by the
 * instance's database id. Instance() hands out the slot itself, so the caller fills it.
 */
#include "match_data/offered/PlayerStatsRootController.h"

#include <utility>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "match_data/DataApiManager.h"

namespace orlax {

namespace {
ProcessWide<std::unique_ptr<PlayerStatsRootController>> s_instance;
}

PlayerStatsRootController::PlayerStatsRootController(std::string p_databaseInstanceId)
    : _databaseInstanceId(std::move(p_databaseInstanceId)) {}

std::unique_ptr<PlayerStatsRootController>& PlayerStatsRootController::Instance() {
  return *s_instance;
}

void PlayerStatsRootController::Destroy() {
  // The slot is emptied first; `ended` keeps the id alive for StopListening.
  const auto ended = std::exchange(*s_instance, nullptr);
  if (!ended) {
    Log::Warning("Found no instance to destroy");
  } else if (DataApiManager::IsInitialized()) {
    DataApiManager::Instance()->StopListening(CallbackId, ended->_databaseInstanceId);
  }
}

}  // namespace orlax
