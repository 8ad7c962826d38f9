/*
 * Keeps one process-wide table that pairs tracking ids with the ids of the lineups, which arrive
 * through the listener that `Init` registers. With "StatsId" a pair is entered as soon as its
 * lineup arrives. Otherwise a pair is made when `TryGetStatId` first asks for a tracking id, so
 * that question changes the state, and `TryGetTrackingId` finds nothing for a player nobody has
 * asked about. `Destroy` ends the listening and empties the tables, after which `Init` may choose
 * another method.
 */
#include "match_data/receivers/PlayerIdsManager.h"

#include <algorithm>
#include <map>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "match_data/receivers/LineupsController.h"

namespace orlax {

namespace {

class PlayerIds final : public Referable {
 public:
  void Init(const std::string& p_method) {
    if (!_listenerId.empty()) return;
    if (p_method != "StatsId" && p_method != "Automatic") {
      Log::Error("mapping id method hasn't been recognized so Automatic mapping has been assigned by default");
    }
    // Whatever isn't "StatsId" is automatic, an unknown method too.
    _isAutomatic = p_method != "StatsId";
    _listenerId = _isAutomatic ? "PlayerIdsManager_Automatic" : "PlayerIdsManager_StatsId";
    LineupsCoreController::RegisterToLineupsUpdated({*this, &PlayerIds::OnLineupsUpdated}, _listenerId);
  }
  void Destroy() {
    if (_listenerId.empty()) return;
    LineupsCoreController::UnregisterToLineupsUpdated(_listenerId);
    _listenerId.clear();
    _lineups.clear();
    _statIds.clear();
  }
  bool IsInitialized() const { return !_listenerId.empty(); }

  std::optional<std::string> StatId(const std::string& p_trackingId) {
    const auto known = _statIds.find(p_trackingId);
    if (known != _statIds.end()) return known->second;
    if (!_isAutomatic) return std::nullopt;
    // The first lineup id that has no tracking id yet. With lineups {a, b} and 7 paired with a,
    // asking for 9 gives b; a further id gets none until more lineups arrive.
    const auto free = std::ranges::find_if(_lineups, [&](const std::string& p_id) { return !TrackingId(p_id); });
    if (free == _lineups.end()) return std::nullopt;
    _statIds[p_trackingId] = *free;
    return *free;
  }
  // Searches by value, as the map is keyed by tracking id.
  std::optional<std::string> TrackingId(const std::string& p_statId) const {
    const auto found = std::ranges::find(_statIds, p_statId, [](const auto& p_entry) { return p_entry.second; });
    return found == _statIds.end() ? std::nullopt : std::optional(found->first);
  }

  Event<> updated;

 private:
  void OnLineupsUpdated(const std::vector<match::LineupPtr>& p_lineups) {
    if (p_lineups.empty()) {
      Log::Warning("Received empty lineups array");
      return;
    }
    for (const auto& lineup : p_lineups) {
      // An update may repeat ids. Skipping them keeps the order of arrival, on which automatic
      // pairs depend; ids that an update leaves out stay.
      if (std::ranges::find(_lineups, lineup->id) != _lineups.end()) continue;
      _lineups.push_back(lineup->id);
      if (!_isAutomatic) _statIds.emplace(lineup->id, lineup->id);
    }
    // Raised even when the update brought no new id.
    updated.Raise();
  }

  std::string _listenerId;  // empty while there is no mapping
  bool _isAutomatic = false;
  std::vector<std::string> _lineups;            // ids, in order of arrival
  std::map<std::string, std::string> _statIds;  // by tracking id
};

ProcessWide<PlayerIds> s_playerIds;

}  // namespace

void PlayerIdsManager::Init(const std::string& p_method) {
  s_playerIds->Init(p_method);
}
void PlayerIdsManager::Destroy() {
  s_playerIds->Destroy();
}
bool PlayerIdsManager::IsInitialized() {
  return s_playerIds->IsInitialized();
}
std::optional<std::string> PlayerIdsManager::TryGetStatId(const std::string& p_trackingId) {
  return IsInitialized() ? s_playerIds->StatId(p_trackingId) : std::nullopt;
}
std::optional<std::string> PlayerIdsManager::TryGetTrackingId(const std::string& p_statId) {
  return s_playerIds->TrackingId(p_statId);
}
Event<>& PlayerIdsManager::PlayerIdsUpdated() {
  return s_playerIds->updated;
}

}  // namespace orlax
