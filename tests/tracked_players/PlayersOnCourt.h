/*
 * Builds the players' controller with real skeleton players and feeds it from the sample match.
 * OptionsOnCourt supplies the templates and the session, and the fixture adds how skeletons are
 * checked, smoothed, made and drawn. Tests turn a played frame into a tracked one with FrameOf,
 * give it to the controller and then advance the world by Step. The session id "3D" ties the
 * tracking, the options and the controller together, so it has to be the same in all three.
 */
#pragma once

#include "tracked_players/SkeletonFixture.h"
#include "tracked_players/SkeletonInstantiationProcess.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayerSkeleton.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracked_players/skeleton/SkeletonDataValidators.h"
#include "tracked_players/skeleton/SkeletonRenderers.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

/// What athletes and a ball of tennis are made with, in the session "3D".
inline std::shared_ptr<TrackingPlayersOptions> OptionsOnCourt(const Ref<SceneObject>& p_root) {
  // The function returns the component as its base type, so the controller deals with a
  // TrackingPlayer while a TrackingPlayerSkeleton is made.
  const auto templates = std::make_shared<TrackingTemplatesAsset>();
  const Template<TrackingPlayer> player(
      "Player", [](SceneObject& p_root) -> TrackingPlayer& { return p_root.AddComponent<TrackingPlayerSkeleton>(); });
  templates->PlayerTemplates = {{PlayerType::SkeletonPlayer, true, player}};
  const Template<TrackingBall> ball(
      "Ball", [](SceneObject& p_root) -> TrackingBall& { return p_root.AddComponent<TrackingBallTennis>(); });
  templates->BallTemplates = {{BallType::Tennis, ball}};
  const auto options = std::make_shared<TrackingPlayersOptions>();
  options->TrackingInstanceId = "3D";
  options->Root = p_root;
  options->TrackingTemplates = templates;
  // The two ids carry the names of the types under which the templates are listed above.
  options->PlayerTemplateId = "SkeletonPlayer";
  options->BallTemplateId = "Tennis";
  return options;
}

/// Both players of the sample match, made and fed as in the application.
class PlayersOnCourt : public SkeletonFixture {
 public:
  // Seconds from one tracked frame to the next, for Frame, while the sample match counts in
  // milliseconds.
  static constexpr double Step = SampleMatch::FrameMilliseconds * 0.001;

  void SetUp() override {
    // Comes first, because the pitch whose root the options need belongs to the base fixture.
    SkeletonFixture::SetUp();
    tracking = SceneObject::Create("Tracking").AddComponent<TrackingApiManager>();
    // Read once, here: a test that wants a stream has to set hasStream before this SetUp runs.
    if (hasStream) tracking->Build({TrackingType::Chunk, "3D"});
    const auto options = OptionsOnCourt(pitch->root);
    options->DeactivateReferees = true;
    options->GenericOptions = GenericOptions();
    SkeletonOptions& skeletons = options->SkeletonOptions.emplace();
    // Without smoothing a bone can be compared with the packet of the same frame; an average over
    // several frames would trail behind it.
    skeletons.SkeletonSmootherBuilder = [] { return std::make_shared<NoSmoothingSkeletonSmoother>(); };
    // This validator also lets a repeated packet through, which the default one refuses as frozen.
    skeletons.SkeletonDataValidatorBuilder = [] { return std::make_shared<AlwaysValidateSkeletonDataValidator>(); };
    skeletons.SkeletonRendererBuilder = [] { return std::make_shared<SkinTonedSkeletonRenderer>(); };
    skeletons.SkeletonInstantiationProcessBuilder = [] { return std::make_shared<SkinTonedInstantiationProcess>(); };
    const auto process = std::make_shared<SkinTonedSkeletonInstantiationProcessInfos>();
    process->SkeletonPlaceholder = AthleteTemplate({});
    skeletons.SkeletonInstantiationProcessInfos = process;
    // Built last, when the tracking of the session and all options are there.
    controller = Builder<TrackingPlayersController>::Build("3D", options);
  }

  // Leaves out referees and keeps the others in their order, so item 0 is the first player of the
  // sample. Tests rely on that when they pair items with players.
  static TrackingFramePtr FrameOf(const SampleFrame& p_played) {
    const auto frame = std::make_shared<TrackingFrame>();
    frame->time = p_played.time;
    for (const auto& person : p_played.people) {
      if (!person.isReferee) frame->items.push_back(PacketOf(person));
    }
    return frame;
  }

  bool hasStream = false;  // else the test hands the frames over itself
  Ref<TrackingApiManager> tracking;
  Ref<TrackingPlayersController> controller;
};

}  // namespace orlax
