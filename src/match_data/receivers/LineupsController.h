#pragma once

#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "match_data/DataDocument.h"
#include "match_data/models/LineupModels.h"

namespace orlax {

using LineupsUpdatedCallback = Callback<const std::vector<match::LineupPtr>&>;

/// The players of the current match.
namespace LineupsCoreController {

/// How a sport's players are read. None when the document isn't one.
using ReadPlayer = match::LineupPtr (*)(const DataDocument& p_document);
template <class T>
match::LineupPtr ReadPlayerAs(const DataDocument& p_document) {
  auto player = p_document.ConvertTo<T>();
  if (!player) return nullptr;
  if constexpr (std::is_base_of_v<match::TwoTeamsLineup, T>) {
    if (player->lastName.empty()) player->lastName = player->shirtName;
    if (player->lastName.empty()) {  // the only name that there is stands where the family name would
      player->lastName = player->fullName.empty() ? player->firstName : player->fullName;
      player->firstName.clear();
    }
    // Shirts are in capitals, and some services know only a few of them.
    if (player->shirtName == ToUpperCase(player->lastName)) player->shirtName = player->lastName;
  }
  return std::make_shared<T>(*std::move(player));
}

/// Starts to receive. Calls back once, when the match document and the players have been asked for and answered,
/// whether there are players or not. Other sports than tennis say how theirs are read: `&ReadPlayerAs<FootballLineup>`.
void Init(Callback<> p_firstReception, ReadPlayer p_read = &ReadPlayerAs<match::TennisLineup>);
void Destroy();

/// By player id; empty while none are known.
const match::LineupsById& Lineups();
/// What the match document says.
bool LineupsAvailable();
/// It says otherwise now.
Event<>& LineupsAvailableEvent();

/// Called with all players at every update, and at once when some are known. An id that is taken gets the new callback.
void RegisterToLineupsUpdated(const LineupsUpdatedCallback& p_callback, const std::string& p_callbackId);
void UnregisterToLineupsUpdated(const std::string& p_callbackId);
/// After each update. Players may become known long after the first ones: who misses somebody looks again then.
Event<>& LineupPlayersChangedEvent();

}  // namespace LineupsCoreController

/// The two sides of a tennis match: the first player of each.
namespace TennisLineupsCoreController {

/// Empty records until they are known.
const match::TennisLineup& PlayerA();
const match::TennisLineup& PlayerB();
/// Whether an id belongs to side A, in doubles also the partner's.
bool IsOnSideA(const std::string& p_id);

}  // namespace TennisLineupsCoreController

/// The players of a match between two teams, by their ids in the lineups. The static match infos say which team is at
/// home.
namespace TwoTeamsLineupsCoreController {

using PlayerPtr = std::shared_ptr<const match::TwoTeamsLineup>;

/// None for an unknown id, and in tennis.
PlayerPtr TryGetLineupPlayer(const std::string& p_id);
bool IsHomePlayer(const std::string& p_id);
std::vector<PlayerPtr> HomeLineups();
std::vector<PlayerPtr> AwayLineups();

}  // namespace TwoTeamsLineupsCoreController

}  // namespace orlax
