#pragma once

#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingAutoDelayer.h"

namespace orlax {

/// The clock of the 3D mode: the match's tracking stream and the main data API follow it.
class Mode3DSynchroController final : public SynchroController {
 private:
  void InitSynchroTracking() override;
  void InitSynchroDatabase() override;
  void InitTimestampController() override;

  TrackingAutoDelayer _delayer;
};

}  // namespace orlax
