#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "match_data/models/PointModels.h"
#include "support/TestWorld.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "tennis_experience/KrondoTrackingController.h"
#include "tennis_experience/OrlaxMode3DController.h"
#include "tennis_experience/PitchManager.h"
#include "tennis_experience/SampleNetwork.h"
#include "tennis_experience/UIManager.h"

namespace orlax {

/// The 3D mode with the sample match, from the opened database on. Its people are points without a body.
class Mode3DFixture : public TestWorld {
 public:
  static constexpr double LiveSeconds = 900;

  /// Loads the match and shows it. False when the loading fails or stands still.
  bool Open();
  /// The mode's own frames. The network brings its news in each.
  void Play(double p_seconds);

  /// A point of the first set, by its place from 0.
  PointInfos Point(int p_index) const;

  /// The one check for all: who is on the court stands where the frame says that is due now, the score on the screen is
  /// that of this frame, and the clock runs.
  testing::AssertionResult IsRight() const;

  struct Shown {
    std::int64_t time = 0;  // in the time of the data
    bool isReplay = false;
  };
  /// The frame that the people on the court belong to; none while it is empty.
  std::optional<Shown> OnCourt() const;
  /// What the score on the screen should be at a time of the data.
  std::string ScoreAt(std::int64_t p_time) const;

  SampleNetwork* network = nullptr;
  Ref<OrlaxMode3DController> mode;

 protected:
  SampleService::Face face = SampleService::Face::Live;
  double liveSeconds = LiveSeconds;

  /// With as little of a screen as it needs.
  virtual OrlaxMode3DController& MakeMode();
  /// `Open` does it, unless the network has to be prepared first.
  void MakeScene();
};

}  // namespace orlax
