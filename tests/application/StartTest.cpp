#include <algorithm>

#include "app_shell/LoadingView.h"
#include "app_shell/MatchData.h"
#include "app_shell/main_scene/MainSceneManager.h"
#include "engine/documents/Record.h"
#include "engine/loop/Workers.h"
#include "match_data/ClientAsset.h"
#include "sample_match/ClientConfiguration.h"
#include "sample_match/SampleService.h"
#include "scenes/StartScenes.h"
#include "support/TestFolder.h"
#include "support/TestWorld.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {
namespace {

/// The application from its first scene on, against a sample service.
class StartTest : public TestWorld {
 public:
  void Open(SampleService::Face p_face = SampleService::Face::Finished) {
    SampleService::Options options;
    options.face = p_face;
    options.now = [this] { return clock.WallMilliseconds(); };
    service = std::make_unique<SampleService>(std::move(options));
    Launch();
  }

  void Launch() {
    const Value configuration = SampleClientConfiguration(service->Url());
    Scenes::Current().SetBuildList(StartScenes(std::make_shared<ClientAsset>(ReadRecord<ClientAsset>(configuration))));
    MainSceneManager::LoadingPhaseChangedEvent().Add([this](LoadingPhase p_phase) { phases.push_back(p_phase); });
    Scenes::Current().Load(0);
  }

  bool IsShown() const { return !phases.empty() && phases.back() == LoadingPhase::StartMainExperience; }
  int PlayersOnCourt() {
    const auto players = Builder<TrackingPlayersController>::GetInstance("3D");
    return players ? players->GetPlayersOnPitchCount() : 0;
  }

  TestFolder folder;
  std::unique_ptr<SampleService> service;
  std::vector<LoadingPhase> phases;
};

TEST_F(StartTest, LeadsFromTheFirstSceneToTheCourt) {
  Open();
  EXPECT_TRUE(AdvanceUntil([&] { return IsShown(); }));
  EXPECT_TRUE(AdvanceUntil([&] { return PlayersOnCourt() == 2; }));
  EXPECT_EQ(phases, (std::vector{LoadingPhase::PreLoading, LoadingPhase::LoadingDone,
                                 LoadingPhase::PreStartMainExperience, LoadingPhase::StartMainExperience}));
  EXPECT_EQ(CountLog("", LogLevel::Warning), 0);
}

}  // namespace
}  // namespace orlax
