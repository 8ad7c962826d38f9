/*
 * Keeps the events that a handler delivers and runs an overlay's callbacks as the match clock
 * passes them. OnMatchEvent and OnRemoveMatchEvent keep _knownMatchEvents in order of time, and
 * from it UpdateAvailableEvents derives the list that may show. Follow asks the owner's clock
 * every updateRate frames, FindNearest chooses an event, and UpdateTimestamp turns a difference
 * from _currentEvent into showing, happening and hiding.
 */
#include "multisport/data/EventsFollowerController.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "multisport/data/EventsHandlers.h"
#include "multisport/data/TimestampedDataRetriever.h"

namespace orlax {

EventsFollowerController::EventsFollowerController() = default;
EventsFollowerController::~EventsFollowerController() {
  OnDestroy();
}

void EventsFollowerController::Init(InitInfos p_infos) {
  // Init may come again, so the former handler and clock loop go before _infos is replaced.
  OnDestroy();
  _infos = std::move(p_infos);
  _handler = MakeEventsHandler(_infos.matchEventRecepetionMethod);
  // Bound before the handler's own Init, which may already deliver.
  _handler->NewMatchEventEvent = {*this, &EventsFollowerController::OnMatchEvent};
  _handler->RemoveMatchEvent = {*this, &EventsFollowerController::OnRemoveMatchEvent};
  _handler->Init(_infos);
  _isEnabled = true;
  if (_infos.getFollowingTimestamp) _following = Follow();
}

void EventsFollowerController::OnDestroy() {
  Disable();
  _following.Cancel();
  _handler.reset();
  _knownMatchEvents.clear();
  _availableMatchEvents.clear();
}

void EventsFollowerController::Disable() {
  _isEnabled = false;
  _currentEvent = {};
  _hasEventHappened = false;
}

// --- What is known

void EventsFollowerController::OnMatchEvent(const MatchEventPtr& p_event) {
  // An event with a known id is a correction and replaces the old one. The upper bound then puts
  // it behind those of the same time.
  std::erase_if(_knownMatchEvents, [&](const MatchEventPtr& p_known) { return p_known->id == p_event->id; });
  const auto time = [](const MatchEventPtr& p_known) { return p_known->GetTimestamp(); };
  const auto place = std::ranges::upper_bound(_knownMatchEvents, time(p_event), {}, time);
  _knownMatchEvents.insert(place, p_event);
  UpdateAvailableEvents();
}

void EventsFollowerController::OnRemoveMatchEvent(const std::string& p_id) {
  std::erase_if(_knownMatchEvents, [&](const MatchEventPtr& p_known) { return p_known->id == p_id; });
  UpdateAvailableEvents();
  if (_currentEvent && _currentEvent->id == p_id) HideCurrentEvent();
}

/// Of shots that a team takes within a minute only the last one counts, and none beside a goal.
void EventsFollowerController::UpdateAvailableEvents() {
  constexpr int shot = 4, goal = 5, ownGoal = 13;
  constexpr std::int64_t close = 59'999;
  _availableMatchEvents.clear();
  MatchEventPtr previous;
  for (const MatchEventPtr& event : _knownMatchEvents) {
    const int type = event->type.id;
    if (type == shot || type == goal || type == ownGoal) {
      // Each shot is measured against the one before, so a run can last over a minute: shots at
      // 0:00 and 0:40 and a goal at 1:20 leave just the goal.
      const bool isClose = previous && previous->teamId == event->teamId && TimeOf(*event) - TimeOf(*previous) <= close;
      const bool leadsOn = isClose && previous->type.id == shot;
      if (leadsOn) std::erase(_availableMatchEvents, previous);
      previous = event;
      if (isClose && !leadsOn && type == shot) continue;
    }
    _availableMatchEvents.push_back(event);
  }
}

// --- What shows

std::int64_t EventsFollowerController::TimeOf(const match::MatchEvent& p_event) const {
  return p_event.GetTimestamp().ToMilliseconds() + TimestampedDataToMatchTime(_infos.synchroController);
}

Task<> EventsFollowerController::Follow() {
  while (true) {
    co_await NextFrame();
    if (_isEnabled && Time::Frame() % _infos.updateRate == 0) UpdateTimestamp(_infos.getFollowingTimestamp());
  }
}

MatchEventPtr EventsFollowerController::FindNearest(std::int64_t p_timestamp) const {
  MatchEventPtr nearest;
  for (const MatchEventPtr& event : _availableMatchEvents) {
    const std::int64_t time = TimeOf(*event);
    // With 5000 before and 10000 after, events at 100,000 and 108,000 are both in their windows at
    // 104,000, each 4000 away.
    if (p_timestamp < time - _infos.offsetBefore || p_timestamp > time + _infos.offsetAfter) continue;
    const bool isNearer =
        !nearest || std::abs(time - p_timestamp) <= std::abs(TimeOf(*nearest) - p_timestamp);  // the later of two
    if (isNearer) nearest = event;
  }
  return nearest;
}

void EventsFollowerController::UpdateTimestamp(std::int64_t p_timestamp) {
  const MatchEventPtr event = FindNearest(p_timestamp);
  if (_currentEvent && (!event || event->id != _currentEvent->id)) HideCurrentEvent();
  if (!event) return;
  if (!_currentEvent) {
    _currentEvent = event;
    CurrentPlayProgression.SetValue(0);
    _infos.matchEventShow(*event);
    return;
  }
  _currentEvent = event;  // it may have been corrected
  const std::int64_t time = TimeOf(*event);
  // Fires once per showing: a seek back inside the window doesn't repeat it, but leaving the
  // window and coming back does.
  if (time < p_timestamp && !std::exchange(_hasEventHappened, true)) _infos.onMatchEvent(*event);
  const auto window = static_cast<float>(_infos.offsetBefore + _infos.offsetAfter);
  // For an event at 100,000 with 5000 before and 10000 after, a clock at 104,000 gives 9000 /
  // 15000 = 0.6.
  CurrentPlayProgression.SetValue(static_cast<float>(p_timestamp - time + _infos.offsetBefore) / window);
}

void EventsFollowerController::HideCurrentEvent() {
  // Callers make sure that there is one. It is cleared before the callbacks, which then find
  // nothing showing, and kept here for matchEventHided.
  const MatchEventPtr hidden = std::exchange(_currentEvent, {});
  _hasEventHappened = false;
  _infos.matchEventHide();
  _infos.matchEventHided(*hidden);
}

}  // namespace orlax
