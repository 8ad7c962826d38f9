/*
 * Checks that a crowd looks to the end of the court where the ball is and claps once a rally is
 * won and the ball is dead. Hand-made frames are raised on the tracking controller's event, and
 * the outcome is read from the values set on the crowd's renderer. Time has to be played after a
 * frame before the crowd's reaction is checked.
 */
#include "engine/render/Renderer.h"
#include "tennis_experience/Mode3DFixture.h"
#include "tennis_experience/WatchingCrowd.h"
#include "tennis_experience/marks/ShotData.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {
namespace {

class WatchingCrowdTest : public Mode3DFixture {
 public:
  void AddCrowd() {
    auto& renderer = SceneObject::Create("Crowd").AddComponent<MeshRenderer>();
    renderer.Object().SetPosition({0, 5, 15});
    auto& watching = renderer.Object().AddComponent<WatchingCrowd>();
    watching.Crowds = {renderer};
    // Always allowed, so that applause depends on the frames alone.
    watching.CanApplaud = [] { return true; };
    crowd = renderer;
  }

  struct Moment {
    float ball;  // along the court
    bool isAlive = true;
    const char* event = nullptr;  // of a stroke
  };
  static void Send(const Moment& p_moment) {
    TrackingFrame frame;
    TrackingPacket& ball = frame.items.emplace_back();
    ball.id = "ball";
    ball.type = 2;
    ball.position.x = p_moment.ball;
    frame.metadata.Set("ballAlive", p_moment.isAlive);
    // A stroke sets two entries, the general one and the one named by the event; without an event
    // neither is present.
    if (p_moment.event) {
      frame.metadata.Set("ballEvent", 1);
      frame.metadata.Set(p_moment.event, 1);
    }
    Builder<TrackingPlayersController>::GetInstance("3D")->TrackingFrameReceivedEvent.Raise(frame);
  }
  // A value that was never set reads as a default vector instead of failing the lookup.
  Vector4 Value(const char* p_name) const {
    const auto* entry = crowd->Values().Find(p_name);
    return entry ? entry->value : Vector4();
  }

  Ref<MeshRenderer> crowd;
};

TEST_F(WatchingCrowdTest, FollowsTheBallAndApplaudsWhenAPointIsOver) {
  ASSERT_TRUE(Open());
  Builder<TrackingPlayersController>::GetInstance("3D")->Enable(false, false);  // all frames come from here
  AddCrowd();
  Play(0.05);
  // The two components have to agree before an end is reported. With -1 and 1 the result is 0,
  // which matches neither end the test expects.
  const auto end = [this] { return Value("_Eyes").x == Value("_Eyes").y ? Value("_Eyes").x : 0; };
  const auto claps = [this] { return Value("_Applause").x > 0; };

  Send({.ball = -0.4f, .event = "shotType"});
  Play(0.5);
  EXPECT_EQ(end(), -1);
  // The ball is dead but no frame named a rally winner, so the crowd turns without clapping.
  Send({.ball = 0.3f, .isAlive = false});  // a fault
  Play(0.5);
  EXPECT_EQ(end(), 1);
  EXPECT_FALSE(claps());

  Send({.ball = -0.4f, .event = "shotType"});
  Send({.ball = 0.4f, .event = "rallyWinner"});
  Play(0.5);
  EXPECT_FALSE(claps()) << "the ball still flies";
  // The winner was named in the frame before, while the ball was alive, so the crowd has to
  // remember it until this one.
  Send({.ball = -0.5f, .isAlive = false});
  Play(1);
  EXPECT_TRUE(claps());
  EXPECT_EQ(end(), -1);
  Play(5);
  EXPECT_FALSE(claps());
}

}  // namespace
}  // namespace orlax
