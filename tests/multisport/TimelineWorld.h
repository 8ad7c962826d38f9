#pragma once

#include <memory>
#include <string>

#include "match_data/DatabaseWorld.h"
#include "tracked_players/SynchroController.h"

namespace orlax {

/// A match database, and a clock that runs from second 100 of the match.
class TimelineWorld : public DatabaseWorld {
 public:
  TimelineWorld() {
    synchro.InitTimestampController();
    playback = synchro.MainTimestampController();
    Seek(100'000);
  }

  void Seek(std::int64_t p_timestamp) {
    playback->SetTimestamp(p_timestamp, -1);
    Settle();
  }
  /// Frames that take no time, until answers of the database and of workers have arrived.
  void Settle() {
    for (int i = 0; i < 6; ++i) Frame(0);
  }

  /// Has the same kickoff everywhere.
  struct Synchro final : SynchroController {
    using SynchroController::InitTimestampController;
  };
  Synchro synchro;
  Ref<TimestampController> playback;
};

}  // namespace orlax
