#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/core/Callback.h"
#include "match_data/models/MatchEventModels.h"

namespace orlax {

/// The events of a match between two teams, for those who show them. A sport with teams files its events here; tennis
/// has none.
namespace MatchEventsManager {

using MatchEventPtr = std::shared_ptr<const match::MatchEvent>;
using EventCallback = Callback<const match::MatchEvent&>;

/// Files an event under its id, and tells who listens.
void AddMatchEvent(MatchEventPtr p_event);
void RemoveMatchEvent(const std::string& p_id);
/// By id.
const std::map<std::string, MatchEventPtr>& MatchEventsForPlayer();

/// `p_willRefreshImmediatly` calls back at once with every event that is known.
void RegisterToNewMatchEvent(const EventCallback& p_callback, bool p_willRefreshImmediatly);
void UnregisterToNewMatchEvent(const EventCallback& p_callback);
void RegisterToRemoveMatchEvent(const EventCallback& p_callback);
void UnregisterToRemoveMatchEvent(const EventCallback& p_callback);

/// Forgets the events, for the next match. Those who listen stay.
void StopMatchEventReception();

}  // namespace MatchEventsManager

}  // namespace orlax
