/*
 * Hands a listener the events up to the clock's time, in time order, and does so again when their
 * count changes. A successful read replaces the whole list and restarts the frame loop, which
 * begins with `Tell`, so an edited event is passed on even if the count stays the same. `_told`
 * keeps the count last handed over; a clock that goes back lowers it, and the listener gets the
 * shorter list.
 */
#include "multisport/data/EventsSoFar.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/loop/Waits.h"
#include "multisport/data/EventRules.h"

namespace orlax {

namespace {

/// When the tracking shows it, if that is known.
std::int64_t TimeOf(const DataDocument& p_event) {
  const auto at = [&](const char* p_field) {
    return p_event.GetClassValueOrSetDefault<Timestamp>(p_field).ToMilliseconds();
  };
  const std::int64_t tracked = at("trackingTimestamp");
  return tracked > 0 ? tracked : at("timestamp");
}

}  // namespace

void EventsSoFar::Follow(const ReadOptions& p_options, std::function<std::int64_t()> p_clock,
                         Callback<const DataCollection&> p_listener) {
  Stop();
  _clock = std::move(p_clock);
  _listener = std::move(p_listener);
  _listening = Listen<DataCollection>("events", {*this, &EventsSoFar::OnEventsReceived}, p_options);
}

void EventsSoFar::Stop() {
  _listening.Stop();
  _following.Cancel();
}

void EventsSoFar::OnEventsReceived(const Received<DataCollection>& p_events) {
  if (!p_events) return;
  _events.clear();
  for (const DataDocument& event : p_events->Documents) {
    if (EventRules::Counts(event)) _events.push_back({TimeOf(event), event});
  }
  // `CountSoFar` searches by halves and needs this order. Events with equal times stay as they
  // were received.
  std::ranges::stable_sort(_events, {}, &TimedEvent::time);
  _following.Cancel();
  _following = FollowClock();
}

Task<> EventsSoFar::FollowClock() {
  Tell();
  while (true) {
    co_await NextFrame();
    if (CountSoFar() != _told) Tell();
  }
}

// Times 1000, 2000 and 2000 with the clock at 2000 give 3.
std::ptrdiff_t EventsSoFar::CountSoFar() const {
  return std::ranges::upper_bound(_events, _clock(), {}, &TimedEvent::time) - _events.begin();
}

void EventsSoFar::Tell() {
  _told = CountSoFar();
  DataCollection events;
  std::transform(_events.begin(), _events.begin() + _told, std::back_inserter(events.Documents),
                 [](const TimedEvent& p_event) { return p_event.document; });
  _listener(events);
}

}  // namespace orlax
