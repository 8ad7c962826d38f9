/*
 * Feeds hand-made packets to a TrackingPlayersController and checks which players and balls it
 * creates, places, shows, hides and throws away. EntitiesTest registers a pitch and simple
 * templates under "3D"; a test may still change the options, then builds the controller and passes
 * frames to it with Send. Time moves on only through Frame and Advance, so each timeout and fade
 * can be checked from both sides. ClassicPlayersTest puts capsules and cones in place of the
 * simple figure, and a last test checks the colours of the ball's trail without any controller.
 */
#include <string>

#include "engine/interface/Canvas.h"
#include "engine/interface/Picture.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "foundation/picture/ImageLoader.h"
#include "support/TestWorld.h"
#include "tracked_players/IFaceCamera.h"
#include "tracked_players/KnownPlayers.h"
#include "tracked_players/TennisPersistentTrail.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayerCapsule.h"
#include "tracked_players/TrackingPlayerConeWithImage.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracked_players/skeleton/IPitchController.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {
namespace {

/// A court of 20 by 10 whose object is twice as large.
struct FlatPitch final : IPitchController {
  void Init(const Options*) override { root = SceneObject::Create("Pitch"); }
  Ref<SceneObject> PitchRoot() const override { return root; }
  Ref<SceneObject> TrackingRoot() const override { return root; }
  // Players are placed by this size and the ball by the unscaled one, so the two differ by the
  // factor of two that the tests can see in the positions.
  std::optional<Vector2> GetFieldSizeScaled() const override { return Vector2{40, 20}; }
  std::optional<Vector2> GetFieldSizeUnScaled() const override { return Vector2{20, 10}; }
  Vector3 CalculateRatioScalePitch() const override { return {2, 2, 2}; }
  Vector3 CalculateRatioScalePitchUnscaled() const override { return {1, 1, 1}; }
  Ref<SceneObject> root;
};

/// Fades for a second.
struct Figure final : TrackingPlayerClassic {
  void Init(const std::string& p_id, EntityType p_type, TrackingPlayersOptionsPtr p_options) override {
    TrackingPlayerClassic::Init(p_id, p_type, std::move(p_options));
    // Thrown after the base class has done its part, so the controller meets a player who is
    // already half made.
    if (p_id == "faceless") throw InvalidOperation("nobody knows what that one looks like");
  }
  Task<> ToggleVisibilityAsync(bool p_visible, bool p_withAnim) override {
    TrackingPlayer::ToggleVisibilityAsync(p_visible, p_withAnim);
    // The running fade is cancelled before the next takes its place, so that only the latest
    // request has a fade that runs to its end.
    _change.Cancel();
    _change = Fade(p_withAnim ? 1 : 0);
    co_await Task<>(_change);
  }
  void OnFirstPacketReceived(const TrackingPacket&) override { ++firstPackets; }
  float GetPosY() const override { return 0; }
  int firstPackets = 0;

 private:
  Task<> Fade(double p_seconds) {
    // With zero seconds nothing is awaited, and a change without animation is over at once.
    if (p_seconds > 0) co_await Seconds(p_seconds);
  }
  Task<> _change;
};

class EntitiesTest : public TestWorld {
 public:
  void SetUp() override {
    SceneObject::Create("Tracking").AddComponent<TrackingApiManager>();
    // The pitch is registered under the id that the options use as TrackingInstanceId; a
    // controller with another id has to name it through PitchInstanceId.
    Builder<IPitchController>::Build<FlatPitch>("3D");
    const auto templates = std::make_shared<TrackingTemplatesAsset>();
    const Template<TrackingPlayer> figure(
        "Figure", [](SceneObject& p_root) -> TrackingPlayer& { return p_root.AddComponent<Figure>(); });
    const Template<TrackingBall> ball(
        "Ball", [](SceneObject& p_root) -> TrackingBall& { return p_root.AddComponent<TrackingBallTennis>(); });
    // Both kinds are built from the same template and differ in the flag, so a switch between them
    // shows what the controller does and not what the figures do.
    templates->PlayerTemplates = {{PlayerType::Capsule, true, figure}, {PlayerType::CapsuleStadium, false, figure}};
    templates->BallTemplates = {{BallType::Tennis, ball}};
    options.TrackingInstanceId = "3D";
    options.Root = SceneObject::Create("Root");
    options.TrackingTemplates = templates;
    options.PlayerTemplateId = "capsule";
    options.BallTemplateId = "Tennis";
    options.GenericOptions = GenericOptions();
  }

  // Copies the options at each call, so a change to them has to come before it and doesn't reach a
  // controller built earlier.
  TrackingPlayersController& Controller() {
    return *Builder<TrackingPlayersController>::Build("3D", std::make_shared<TrackingPlayersOptions>(options));
  }
  void Send(TrackingPlayersController& p_controller, std::vector<TrackingPacket> p_packets, Metadata p_metadata = {}) {
    const auto frame = std::make_shared<TrackingFrame>();
    frame->items = std::move(p_packets);
    frame->metadata = std::move(p_metadata);
    p_controller.OnPacketReceived(frame);
  }
  // The x and z of a position are fractions of the court: an x of 0.5 on a scaled length of 40
  // puts a player at 20.
  static TrackingPacket Packet(std::string p_id, EntityType p_type, float p_x = 0.5f) {
    TrackingPacket packet;
    packet.id = std::move(p_id);
    packet.type = static_cast<int>(p_type);
    packet.position = {p_x, 1, 0.1f};
    return packet;
  }

  TrackingPlayersOptions options;
};

TEST_F(EntitiesTest, APersonAppearsWithItsPacketsAndLeavesWithoutThem) {
  auto& controller = Controller();
  int created = 0;
  controller.PlayerCreatedEvent.Add(controller, [&](TrackingPlayer&) { ++created; });
  // Neither the packet without an id nor the one of unknown type makes a player, so the event is
  // raised once.
  Send(controller, {Packet("7", EntityType::Player), Packet("", EntityType::Player), Packet("8", EntityType::Unknown)});
  const auto player = controller.TryGetPlayer("7");
  ASSERT_TRUE(player);
  EXPECT_EQ(created, 1);
  EXPECT_EQ(player->Object().Name(), "Player_7");
  // 0.5 of 40 gives 20 and 0.1 of 20 gives 2; the height comes from GetPosY, which is 0 here, and
  // not from the packet's 1.
  EXPECT_EQ(player->Object().LocalPosition(), Vector3(20, 0, 2));
  EXPECT_TRUE(player->Object().IsActive() && controller.PlayerIsOnPitch("7"));

  // The time without packets is checked at 0.4 and 0.6 seconds, so the limit has to lie between
  // the two.
  Advance(0.4);
  EXPECT_TRUE(controller.PlayerIsOnPitch("7"));
  Advance(0.2);
  EXPECT_FALSE(controller.PlayerIsOnPitch("7"));
  EXPECT_TRUE(player->Object().IsActive());  // still fading
  // PlayerIsOnPitch turns false when the fade begins, but the object stays active until the fade's
  // one second is over.
  Advance(1.1);
  EXPECT_FALSE(player->Object().IsActive());

  Send(controller, {Packet("7", EntityType::Player)});
  EXPECT_TRUE(player->Object().IsActive());
  // Whoever comes back gets the same object again, so the event of creation isn't raised a second
  // time.
  EXPECT_EQ(created, 1);
}

TEST_F(EntitiesTest, APausedSessionKeepsItsPersons) {
  auto& controller = Controller();
  Send(controller, {Packet("7", EntityType::Player), Packet("ball", EntityType::Ball)});
  controller.TrackingPlayPauseEvent.Raise(false);
  // Five seconds are far beyond the limit, yet the time without packets doesn't count while the
  // session is paused.
  Advance(5);
  EXPECT_TRUE(controller.PlayerIsOnPitch("7"));
  EXPECT_TRUE(controller.TryGetCurrentBall()->IsOnPitch());
  controller.TrackingPlayPauseEvent.Raise(true);
  // After the pause the count starts from nothing: 0.4 seconds are still too few, and 0.6 are
  // enough.
  Advance(0.4);
  EXPECT_TRUE(controller.PlayerIsOnPitch("7"));
  Advance(0.2);
  EXPECT_FALSE(controller.PlayerIsOnPitch("7"));
  EXPECT_FALSE(controller.TryGetCurrentBall()->IsOnPitch());
}

TEST_F(EntitiesTest, OneTrackingFrameForEachFrameUnlessItIsAKeyFrame) {
  auto& controller = Controller();
  int frames = 0;
  controller.TrackingFrameReceivedEvent.Add(controller, [&](const TrackingFrame&) { ++frames; });
  Metadata key;
  key.Set("keyFrame", true);
  Send(controller, {Packet("7", EntityType::Player)});
  // Sent within the same frame as the one before, this one is dropped; the key frame after it gets
  // through all the same.
  Send(controller, {Packet("7", EntityType::Player)});
  EXPECT_EQ(frames, 1);
  Send(controller, {Packet("7", EntityType::Player)}, key);
  EXPECT_EQ(frames, 2);
  Frame();
  // An empty key frame neither counts nor uses up this frame's turn, so the ordinary one behind it
  // is still taken and makes three.
  Send(controller, {}, key);
  Send(controller, {Packet("7", EntityType::Player)});
  EXPECT_EQ(frames, 3) << "one without packets is none";
}

TEST_F(EntitiesTest, AnotherRepresentationKnowsTheSamePersons) {
  auto& controller = Controller();
  Send(controller, {Packet("7", EntityType::Player), Packet("umpire", EntityType::Referee)});
  const auto before = controller.TryGetPlayer("7");
  controller.SetPlayerTemplate(PlayerType::CapsuleStadium);
  const auto after = controller.TryGetPlayer("umpire");
  EXPECT_EQ(after->GetEntityType(), EntityType::Referee);
  EXPECT_FALSE(controller.IsRealScale());
  Frame();
  Send(controller, {Packet("7", EntityType::Player)});
  EXPECT_FALSE(before->Object().IsActive());
  EXPECT_TRUE(controller.TryGetPlayer("7")->Object().IsActive());
  // Only "7" has had a packet since the switch; the umpire is known in the new form but doesn't
  // stand on the pitch.
  EXPECT_EQ(controller.GetPlayersOnPitchCount(), 1) << "nobody stands there in two forms";
  controller.SetPlayerTemplate(PlayerType::Capsule);
  EXPECT_EQ(controller.TryGetPlayer("7"), before);
  // Two persons in two forms make four: the players of the form not in use are kept, which is why
  // switching back finds the same object.
  EXPECT_EQ(controller.GetPlayers().size(), 4u);
}

TEST_F(EntitiesTest, HidingAllWaitsForTheFadesAndCanBeTakenBack) {
  auto& controller = Controller();
  Send(controller, {Packet("7", EntityType::Player), Packet("ball", EntityType::Ball)});
  controller.Enable(false, true);
  EXPECT_FALSE(controller.TryGetCurrentBall()->IsOnPitch());
  // The root has to stay active while the player fades, since switching it off would cut the fade
  // short.
  EXPECT_TRUE(options.Root->IsActiveSelf());
  // Half of the one-second fade has passed when all are shown again. The two seconds after that
  // would be enough for the first request to finish, and it must no longer switch the root off.
  Advance(0.5);
  controller.Enable(true, true);
  Advance(2);
  EXPECT_TRUE(options.Root->IsActiveSelf());
  controller.Enable(false, false);
  EXPECT_FALSE(options.Root->IsActiveSelf());
  // While all are hidden, packets don't even create a player.
  Send(controller, {Packet("9", EntityType::Player)});
  EXPECT_FALSE(controller.TryGetPlayer("9"));
}

TEST_F(EntitiesTest, AListenerMayHideAllInTheMiddleOfAFrame) {
  auto& controller = Controller();
  // The listener runs inside OnPacketReceived, so the controller has to cope with being switched
  // off before it is done with the frame, and may not show "7" afterwards.
  controller.TrackingFrameReceivedEvent.Add(controller, [&](const TrackingFrame&) { controller.Enable(false, false); });
  Send(controller, {Packet("7", EntityType::Player)});
  EXPECT_EQ(controller.GetPlayersOnPitchCount(), 0);
}

TEST_F(EntitiesTest, APersonWhoCannotBeMadeTakesNobodyAlong) {
  auto& controller = Controller();
  for (int i = 0; i < 3; ++i) {
    Send(controller, {Packet("faceless", EntityType::Player), Packet("7", EntityType::Player)});
    Frame();
  }
  EXPECT_TRUE(controller.PlayerIsOnPitch("7"));
  // Three frames ask for the same player but the error is logged once: the one who failed stays in
  // the list, which therefore holds two, and isn't tried again with each packet.
  EXPECT_EQ(CountLog("nobody knows what that one looks like", LogLevel::Error), 1);
  EXPECT_EQ(controller.GetPlayers().size(), 2u);
}

TEST_F(EntitiesTest, AJumpHidesAtOnceAndTheNextPacketShowsAgain) {
  auto& controller = Controller();
  Send(controller, {Packet("7", EntityType::Player), Packet("ball", EntityType::Ball)});
  controller.TrackingJumpedEvent.Raise();
  const auto player = controller.TryGetPlayer("7");
  // Checked without any time passing, so a jump can't have waited for the one-second fade.
  EXPECT_FALSE(player->IsVisible());
  EXPECT_FALSE(controller.TryGetCurrentBall()->Object().IsActive());
  // The next ordinary packet is taken only in a new frame.
  Frame();
  Send(controller, {Packet("7", EntityType::Player)});
  EXPECT_TRUE(player->IsVisible());
}

// A replayed point has a stream of its own, and stands on the match's court.
TEST_F(EntitiesTest, AReplayFollowsItsOwnSession) {
  auto& match = Controller();
  options.TrackingInstanceId = "Rally";
  // No pitch is registered under "Rally", so the replay has to be told to use that of the match.
  options.PitchInstanceId = "3D";
  auto& rally = *Builder<TrackingPlayersController>::Build("Rally", std::make_shared<TrackingPlayersOptions>(options));
  Send(rally, {Packet("7", EntityType::Player), Packet("ball", EntityType::Ball)});
  EXPECT_FALSE(match.TryGetPlayer("7"));
  const auto player = rally.TryGetPlayer("7");
  rally.TrackingPlayPauseEvent.Raise(false);
  // Two seconds without packets would remove them if the replay's own pause didn't count, and the
  // jump of the other session right after must not touch them either.
  Advance(2);
  match.TrackingJumpedEvent.Raise();
  EXPECT_TRUE(player->IsVisible() && rally.TryGetCurrentBall()->IsOnPitch());
  rally.TrackingJumpedEvent.Raise();
  EXPECT_FALSE(player->IsVisible() || rally.TryGetCurrentBall()->IsOnPitch());
}

TEST_F(EntitiesTest, WhoIsLongGoneStaysUnlessThereAreTooMany) {
  auto& controller = Controller();
  const auto add = [&](int p_from, int p_to) {
    for (int i = p_from; i < p_to; ++i) {
      Send(controller, {Packet("7", EntityType::Player), Packet("noise " + std::to_string(i), EntityType::Player)});
      // Each step lasts 15 seconds, so every "noise" player is long gone when the next one comes,
      // while "7" is seen in each step.
      Frame(15);
    }
  };
  add(0, 20);
  // With about twenty players nobody is thrown away; after two hundred the list has to be back at
  // 60 or fewer, still with "7" in it.
  EXPECT_TRUE(controller.TryGetPlayer("noise 0"));
  add(20, 200);
  EXPECT_TRUE(controller.TryGetPlayer("7"));
  EXPECT_LE(controller.GetPlayers().size(), 60u);
}

TEST_F(EntitiesTest, SaysWhenThereIsNothingToShowThemWith) {
  options.TrackingTemplates = std::make_shared<TrackingTemplatesAsset>();
  // An asset without templates has to fail when the controller is built, not when the first packet
  // comes.
  EXPECT_THROW(Controller(), ArgumentError);
}

TEST_F(EntitiesTest, TheBallFollowsInMetresAndTheTrailItsShots) {
  auto& controller = Controller();
  TrackingPacket packet = Packet("ball", EntityType::Ball, 0.25f);
  packet.metadata.Set("speed", 250.0f);
  Send(controller, {packet});
  auto& ball = *controller.TryGetCurrentBall();
  // The ball is placed by the unscaled court, 0.25 of 20 and 0.1 of 10, and keeps the packet's
  // height of 1.
  EXPECT_EQ(ball.Object().LocalPosition(), Vector3(5, 1, 1));
  EXPECT_TRUE(ball.BallAlive());

  auto& trail = SceneObject::Create("Trail", &ball.Object()).AddComponent<TennisPersistentTrail>();
  Frame();
  Metadata bounce, shot;
  bounce.Set("ballEvent", 2);
  shot.Set("ballEvent", 1);
  Send(controller, {packet}, bounce);
  // The event belongs to the frame and the speed to the ball's packet. Event 2 leaves the trail's
  // speed alone, and event 1 takes over the 250.
  EXPECT_EQ(trail._CurrentSpeed, 0);
  Frame();
  ball.Object().SetActive(false);
  Send(controller, {packet}, shot);
  EXPECT_EQ(trail._CurrentSpeed, 250);
  EXPECT_TRUE(ball.Object().IsActive()) << "each packet shows it, whoever hid it";
}

// --- Capsules and cones

class ClassicPlayersTest : public EntitiesTest {
 public:
  // Stands in for the real component and notes only whether it was switched on.
  struct Face final : Component, IFaceCamera {
    void Activate() override { isActive = true; }
    void Deactivate() override { isActive = false; }
    bool isActive = false;
  };

  /// The lineups know player 7, who has no photo.
  void SetUp() override {
    EntitiesTest::SetUp();
    KnowPlayer("7", Value::Map({{"id", "7"}}));
    SceneObject::Create("Images").AddComponent<ImageLoader>();
  }
  // Has to be called before Controller(), which copies the options. The asset itself is copied
  // too, so the ball's template stays while the player templates are replaced. p_fill runs for
  // each player made, so whatever it captures by reference must live as long as players can
  // appear.
  template <class T>
  void Use(std::function<void(SceneObject&, T&)> p_fill) {
    const auto templates = std::make_shared<TrackingTemplatesAsset>(*options.TrackingTemplates);
    templates->PlayerTemplates = {
        {PlayerType::Capsule, true, Template<TrackingPlayer>("Player", [=](SceneObject& p_root) -> TrackingPlayer& {
           T& player = p_root.AddComponent<T>();
           p_fill(p_root, player);
           return player;
         })}};
    options.TrackingTemplates = templates;
  }
};

TEST_F(ClassicPlayersTest, CapsulesOfKnownPlayersStandOnTheGround) {
  Use<TrackingPlayerCapsule>([](SceneObject& p_root, TrackingPlayerCapsule&) { p_root.SetLocalScale({1, 0.9f, 1}); });
  auto& controller = Controller();
  Send(controller, {Packet("7", EntityType::Player), Packet("8", EntityType::Player)});
  // With a vertical scale of 0.9 the capsule of the known player is raised by 0.9, while that of
  // the unknown one stays at 0.
  EXPECT_FLOAT_EQ(controller.TryGetPlayer("7")->Object().LocalPosition().y, 0.9f);
  EXPECT_EQ(controller.TryGetPlayer("8")->Object().LocalPosition().y, 0);
}

TEST_F(ClassicPlayersTest, ConesShowAFaceAndNeverShareADepth) {
  const auto placeholder = Texture::FromColor(Color::White());
  Use<TrackingPlayerConeWithImage>([&](SceneObject& p_root, TrackingPlayerConeWithImage& p_player) {
    const auto child = [&](const char* p_name) -> SceneObject& { return SceneObject::Create(p_name, &p_root); };
    p_player._Cone = child("Cone").AddComponent<MeshRenderer>();
    p_player._BottomCircle = child("Circle").AddComponent<SpriteRenderer>();
    SceneObject& pin = child("Pin");
    p_player._PinCanvas = pin.AddComponent<Canvas>(CanvasSpace::World);
    p_player._FaceCamera = pin.AddComponent<Face>();
    p_player._Image = SceneObject::Create("Photo", &pin).AddComponent<Picture>();
    p_player.PlayerPlaceholder = placeholder;
  });
  auto& controller = Controller();
  Send(controller,
       {Packet("9", EntityType::Referee), Packet("7", EntityType::Player), Packet("8", EntityType::Player)});
  Frame();
  const auto cone = [&](const char* p_id) { return controller.TryGetPlayer(p_id).As<TrackingPlayerConeWithImage>(); };
  EXPECT_EQ(cone("7")->_Image->GetTexture(), placeholder);
  EXPECT_TRUE(cone("7")->_FaceCamera.As<Face>()->isActive);
  // Tiny heights keep the discs apart: the player is raised by 0.001 and the cone within him by
  // another 0.0001. Cones of unknown persons stay at zero.
  EXPECT_FLOAT_EQ(cone("7")->_Cone->Object().LocalPosition().y, 0.0001f);
  EXPECT_FLOAT_EQ(cone("7")->Object().LocalPosition().y, 0.001f);
  for (const char* id : {"8", "9"}) {
    EXPECT_FALSE(cone(id)->_PinCanvas->Object().IsActive()) << "an empty disc: nobody knows who that is";
    EXPECT_EQ(cone(id)->_Cone->Object().LocalPosition(), Vector3());
  }
  DataCollection lineups;
  for (const char* id : {"7", "8"}) lineups.Documents.emplace_back(id, Value::Map({{"id", id}}));
  // The cast to a reference throws if the database isn't the fake one, so a wrong set-up ends the
  // test here.
  dynamic_cast<FakeDatabase&>(*DatabaseManager::Instance()).SetCollection("m/match/players", lineups);
  // No new packet is sent in between: the player already standing there has to notice the lineups
  // himself.
  Frame();
  EXPECT_EQ(cone("8")->_Image->GetTexture(), placeholder) << "the lineups came later";
  EXPECT_TRUE(cone("8")->_PinCanvas->Object().IsActive());
  EXPECT_TRUE(cone("7")->_Cone->IsEnabled() && cone("7")->_PinCanvas->IsEnabled());
  controller.TrackingJumpedEvent.Raise();
  // A jump disables the cone and the canvas, and the next packet has to enable the parts again.
  EXPECT_FALSE(cone("7")->_Cone->IsEnabled() || cone("7")->_PinCanvas->IsEnabled());
  Frame();
  Send(controller, {Packet("7", EntityType::Player)});
  EXPECT_TRUE(cone("7")->_Image->IsEnabled() && cone("7")->_BottomCircle->IsEnabled());
}

TEST_F(EntitiesTest, EndingTheServiceEndsItsEntities) {
  auto& controller = Controller();
  Send(controller, {Packet("7", EntityType::Player)});
  const auto player = controller.TryGetPlayer("7");
  Builder<TrackingPlayersController>::Destroy("3D");
  // The reference turns false and the root is empty once this frame has passed.
  Frame();
  EXPECT_FALSE(player);
  EXPECT_EQ(options.Root->ChildCount(), 0);
}

TEST(TennisPersistentTrail, ColoursGrowWithTheSpeed) {
  TennisPersistentTrail trail;
  trail._ColorMin = Color::Hex(0xffffff);
  trail._ColorMid = Color::Hex(0xffff00);
  trail._ColorMax = Color::Hex(0xff0000);
  trail._SpeedTresholds = {10, 20, 30, 40, 50};
  trail._IntensityMultColor1 = 2;
  trail._IntensityMultColor2 = 3;
  // Below the first threshold the colour is the minimum. 15 lies halfway between 10 and 20, so
  // blue falls halfway from 1 to 0, and at 20 the middle colour is reached. At 30 the maximum is
  // multiplied by 2, alpha included: 0.8 becomes 1.6. At 60 the second colour is red times 3, with
  // an alpha of 0.
  EXPECT_EQ(trail.ColorsFor(5).first, Color(1, 1, 1, 0.8f));
  EXPECT_EQ(trail.ColorsFor(15).first, Color(1, 1, 0.5f, 0.8f));
  EXPECT_EQ(trail.ColorsFor(20).first, Color(1, 1, 0, 0.8f));
  EXPECT_EQ(trail.ColorsFor(30).first, Color(2, 0, 0, 1.6f));
  EXPECT_EQ(trail.ColorsFor(60).second, Color(3, 0, 0, 0));
}

}  // namespace
}  // namespace orlax
