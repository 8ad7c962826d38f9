/*
 * Runs a sample stream with one player whose model is a bundle in a temporary folder, and follows
 * that model through a failed download, a later success, an unload and a second load. SetUp makes
 * the player known, waits for the stream, builds the controller with a built-in placeholder and
 * starts playback. The test then tells the two models apart by the mesh of their hat.
 */
#include "engine/files/AssetBundle.h"
#include "engine/files/Files.h"
#include "engine/render/Renderer.h"
#include "foundation/cache/TextLoader.h"
#include "sample_match/SampleService.h"
#include "support/TestFolder.h"
#include "tracked_players/KnownPlayers.h"
#include "tracked_players/PlayersOnCourt.h"
#include "tracked_players/SkeletonInstantiationProcess.h"
#include "tracked_players/TrackingPlayerSkeleton.h"
#include "tracked_players/skeleton/SkeletonRenderers.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {
namespace {

/// Players of a running stream, one of whom has a model of his own.
class DownloadedModelTest : public SkeletonFixture {
 public:
  void SetUp() override {
    SkeletonFixture::SetUp();
    SceneObject::Create("Loader").AddComponent<TextLoader>();
    const SampleMatch match;
    // The id comes from the sample match itself, so the player made known here is one whom the
    // stream carries.
    id = match.FrameAt(match.Start()).people[0].id;
    // The address stops at "model-" because the platform's name is added to it: the test finds
    // model-Android in the log and writes its bundle under that name.
    KnowPlayer(id, Value::Map({{"id", id},
                               {"skeletonAssets", Value::Map({{"url", (folder.path / "model-").string()},
                                                              {"type", Value::Map({{"id", 1}})}})}}));

    auto& tracking = SceneObject::Create("Tracking").AddComponent<TrackingApiManager>();
    ConnectionInfos stream;
    stream.SetPath(service.StreamUrl("3D") + "/manifest.yaml");
    tracking.Build({TrackingType::Chunk, "3D"});
    tracking.Initialize("3D", stream);
    ASSERT_TRUE(AdvanceUntil([&] { return tracking.TrackingIdExistsAndIsReady("3D"); }));

    const auto options = OptionsOnCourt(pitch->root);
    options->SkeletonOptions.emplace().SkeletonRendererBuilder = [] {
      return std::make_shared<SkinTonedSkeletonRenderer>();
    };
    const auto process = std::make_shared<DefaultSkeletonInstantiationProcessInfos>();
    process->SkeletonPlaceholder = AthleteTemplate({});
    options->SkeletonOptions->SkeletonInstantiationProcessInfos = process;
    controller = Builder<TrackingPlayersController>::Build("3D", options);
    Play();
  }
  void Play() {
    TrackingApiManager::Instance()->StartTracking("3D", SampleMatch::DefaultStart + 2000, 0, {}, PlaybackMode::Main);
  }
  /// The built-in model wears a headband, the downloaded one nothing.
  bool HasOwnModel() const {
    const auto player = controller->TryGetPlayer(id).As<TrackingPlayerSkeleton>();
    // Without a player, a skeleton or an active object there is no model to judge, so callers can
    // poll this from the first frame on.
    if (!player || !player->SkeletonController() || !player->Object().IsActive()) return false;
    const SceneObject* hat = player->SkeletonController()->GetRoot().FindChild("hat");
    // Both models have a child named "hat"; with headwear "None" its mesh has no vertices.
    return hat->GetComponent<SkinnedMeshRenderer>()->mesh->positions.empty();
  }

  TestFolder folder;
  SampleService service;
  std::string id;
  Ref<TrackingPlayersController> controller;
};

TEST_F(DownloadedModelTest, ComesWhenItCanBeHadAndAgainAfterAnUnload) {
  ASSERT_TRUE(AdvanceUntil([&] { return controller->PlayerIsOnPitch(id); }));  // the built-in model stands in
  // Models wait until the stream has what it needs.
  TrackingApiManager::Instance()->SeekTracking("3D", SampleMatch::DefaultStart + 300'000);
  // The folder is still empty, so the first attempt has to fail, and with a single warning.
  ASSERT_TRUE(AdvanceUntil([&] { return CountLog("AssetBundle download failed", LogLevel::Warning) == 1; }));
  EXPECT_EQ(CountLog("retry in 10s ... Failed to download bundle model-Android"), 1) << "it says why";
  EXPECT_FALSE(HasOwnModel());
  const AssetBundle bundle{{{"model", R"({"headwear": "None", "shirt": "#803030"})"}}};
  Files::Write(folder.path / "model-Android", bundle.Write());
  Advance(10);  // until it is tried again
  ASSERT_TRUE(AdvanceUntil([&] { return HasOwnModel(); }));

  // This reference doesn't keep the object alive: it turns false once the model is destroyed,
  // which the checks below rely on.
  const Ref<SceneObject> own =
      controller->TryGetPlayer(id).As<TrackingPlayerSkeleton>()->SkeletonController()->GetRoot();
  TrackingApiManager::Instance()->StopTracking("3D");
  // Four seconds stay below the five after which a hidden model goes, and the three that follow
  // bring it to seven.
  Advance(4);
  EXPECT_TRUE(own);
  Advance(3);
  EXPECT_FALSE(own) << "hidden for five seconds, it is unloaded";
  Play();
  EXPECT_TRUE(AdvanceUntil([&] { return HasOwnModel(); }));
}

}  // namespace
}  // namespace orlax
