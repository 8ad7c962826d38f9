#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/loop/Task.h"
#include "match_data/Listening.h"

namespace orlax {

/// The events of a match as far as the picture shows them; the database knows more. Tells of all of them, by time,
/// whenever the picture comes to another one or the database changes them:
///
///   void ShotMap::Show() {
///     const ReadOptions shots{.filters = {{.Name = "type.id", .Value = 4}}};
///     _shots.Follow(shots, [this] { return SynchroTimestamp(); }, {*this, &ShotMap::Draw});
///   }
///   void ShotMap::Hide() { _shots.Stop(); }
///
/// - The listener hears of a match without such events, too, and maybe within the call. What was told stays while the
///   database can't be read.
/// - What doesn't count is left out, see `EventRules`.
/// - The clock goes by the documents' own time, in milliseconds, as that of a team's statistics does.
class EventsSoFar final : public Referable {
 public:
  void Follow(const ReadOptions& p_options, std::function<std::int64_t()> p_clock,
              Callback<const DataCollection&> p_listener);
  void Stop();

 private:
  struct TimedEvent {
    std::int64_t time;
    DataDocument document;
  };

  void OnEventsReceived(const Received<DataCollection>& p_events);
  Task<> FollowClock();
  std::ptrdiff_t CountSoFar() const;
  void Tell();

  std::function<std::int64_t()> _clock;
  Callback<const DataCollection&> _listener;
  std::vector<TimedEvent> _events;  // by time
  std::ptrdiff_t _told = 0;
  Listening _listening;
  Task<> _following;
};

}  // namespace orlax
