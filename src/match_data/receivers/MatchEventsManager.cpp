/*
 * Stores match events by id in one process-wide map and tells listeners when one is filed or
 * removed. The map changes before the listeners are called, so one that reads it sees the new
 * state.
 */
#include "match_data/receivers/MatchEventsManager.h"

#include <utility>

#include "engine/core/Event.h"
#include "engine/core/ProcessWide.h"

namespace orlax {

namespace {

struct Events {
  std::map<std::string, MatchEventsManager::MatchEventPtr> known;
  Event<const match::MatchEvent&> added, removed;
};
ProcessWide<Events> s_events;

}  // namespace

// The event must not be null. A known id gets the new event and raises added again, with no
// removal in between.
void MatchEventsManager::AddMatchEvent(MatchEventPtr p_event) {
  s_events->known[p_event->id] = p_event;
  s_events->added.Raise(*p_event);
}

void MatchEventsManager::RemoveMatchEvent(const std::string& p_id) {
  // The extracted node keeps the event alive while listeners read it; an unknown id raises
  // nothing.
  const auto removed = s_events->known.extract(p_id);
  if (removed) s_events->removed.Raise(*removed.mapped());
}

const std::map<std::string, MatchEventsManager::MatchEventPtr>& MatchEventsManager::MatchEventsForPlayer() {
  return s_events->known;
}

void MatchEventsManager::RegisterToNewMatchEvent(const EventCallback& p_callback, bool p_willRefreshImmediatly) {
  s_events->added.Add(p_callback);
  if (!p_willRefreshImmediatly) return;
  // A copy, because a callback may add or remove events during the loop.
  const auto known = s_events->known;
  for (const auto& [id, event] : known) p_callback(*event);
}
void MatchEventsManager::UnregisterToNewMatchEvent(const EventCallback& p_callback) {
  s_events->added.Remove(p_callback);
}
void MatchEventsManager::RegisterToRemoveMatchEvent(const EventCallback& p_callback) {
  s_events->removed.Add(p_callback);
}
void MatchEventsManager::UnregisterToRemoveMatchEvent(const EventCallback& p_callback) {
  s_events->removed.Remove(p_callback);
}

// Raises no removal for the events it drops.
void MatchEventsManager::StopMatchEventReception() {
  s_events->known.clear();
}

}  // namespace orlax
