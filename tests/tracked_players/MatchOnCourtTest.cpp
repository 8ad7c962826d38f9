/*
 * Plays a sample match through the tracking controller and measures how far the drawn players
 * stray from what was tracked. After each picture a Watcher compares the bones of one player with
 * the packet of that moment and keeps the worst value of each kind with its time. The limits are
 * checked once at the end, so a failure names the worst moment of the whole match. One test looks
 * at pictures on the tracked frames, the other at pictures halfway between them.
 */
#include <array>

#include "tracked_players/PlayersOnCourt.h"
#include "tracked_players/TrackingPlayerSkeleton.h"
#include "tracked_players/skeleton/Joints.h"

namespace orlax {
namespace {

/// The largest value that was seen, and when.
struct Peak {
  float value = 0;
  double at = 0;
  std::string what;

  // Values start from 0, so a negative one, such as a toe well above the ground, leaves no trace.
  // On a tie the earlier moment stays.
  void See(float p_value, double p_at, const std::string& p_what = "") {
    if (p_value > value) *this = {p_value, p_at, p_what};
  }
};
testing::AssertionResult Below(const Peak& p_peak, float p_limit) {
  if (p_peak.value < p_limit) return testing::AssertionSuccess();
  return testing::AssertionFailure() << p_peak.what << " reaches " << p_peak.value << " at " << p_peak.at << " s";
}

using MatchOnCourtTest = PlayersOnCourt;

/// What a spectator would notice about one player.
class Watcher {
 public:
  // Bone needs _avatar, so _avatar has to be declared before _racket, as members are initialised
  // in the order of their declaration.
  explicit Watcher(const TrackingPlayerSkeleton& p_player)
      : _player(p_player), _avatar(*p_player.SkeletonController()), _racket(*Bone(Joint::HeldObject)) {
    // List stops at the palms, so the racket is entered by itself and is measured even when it
    // hangs from a hand.
    List(*Bone(Joint::Hips));
    _bones.push_back({&_racket, {}});
  }

  void Look(const TrackingPacket& p_packet, const SceneObject& p_court, double p_time) {
    // Every joint asked for must be in the packet, since the result is dereferenced without a
    // check.
    const auto joint = [&](int p_joint) { return *p_packet.GetJointPosition(p_joint, Vector3::One(), p_court); };
    // Either 0 or 1, so a single picture without the player or his racket breaks a limit of 0.5.
    hidden.See(_player.IsVisible() && _player.Object().IsActive() && _racket.IsActive() ? 0 : 1, p_time, "hiding");

    for (const int ankle : {Joint::RightAnkle, Joint::LeftAnkle}) {
      const SceneObject& foot = *Bone(ankle);
      const SceneObject& toes = *foot.FindChild(ankle == Joint::RightAnkle ? "RightToes" : "LeftToes");
      // Counts from 2 cm above the ground: toes at a height of 5 mm give 0.015.
      below.See(0.02f - toes.Position().y, p_time, "the ball of a foot");
      below.See(-toes.ToWorld({0, 0.085f, -0.02f}).y, p_time, "the tip of a shoe");
      const int bigToe = ankle == Joint::RightAnkle ? Joint::RightBigToe : Joint::LeftBigToe, heel = bigToe + 2;
      // From the heel to the middle between two toe joints. This local vector hides the member of
      // the same name, which is used further down.
      const Vector3 way = (joint(bigToe) + joint(bigToe + 1)) * 0.5f - joint(heel);
      knees.See(FromKneeToFoot(ankle, way), p_time, "a knee that points away from its foot");
    }
    for (int i = Joint::Neck; i <= Joint::LeftAnkle; ++i) {
      const Vector3 away = Bone(i)->Position() - joint(i);
      const bool isLeg = i >= Joint::Hips;
      (isLeg ? legsAway : armsAway).See(away.Length(), p_time, "joint " + std::to_string(i));
      // A steady offset between bone and joint is no slip, only its change is: from 1 cm to 3 cm
      // on the same side gives 0.02.
      if (_looked) slip.See(Distance(away, _away[static_cast<std::size_t>(i)]), p_time, "joint " + std::to_string(i));
      _away[static_cast<std::size_t>(i)] = away;
    }

    // From the middle of the nearer closed hand to the handle's axis, and from there to the finger that is farthest off
    float fromHandle = 1, farthest = 1, leastAslant = 90;
    // One hand on the handle is enough, so the better hand counts in each measure.
    for (const char* side : {"Right", "Left"}) {
      const SceneObject& hand = *Bone(side[0] == 'R' ? Joint::RightWrist : Joint::LeftWrist);
      const SceneObject& palm = *hand.FindChild(side + std::string("Palm"));
      farthest = std::min(farthest, FarthestFinger(palm, side));
      leastAslant = std::min(leastAslant, MostAslant(palm, side));
      const SceneObject& finger = *palm.FindChild(side + std::string("Middle1"));
      const Vector3 inRacket = _racket.ToLocal((finger.Position() + finger.Child(0).Child(0).Position()) * 0.5f);
      // A hand beside the first 20 cm of the handle is not considered. If neither hand is there,
      // the distance stays at 1 m and breaks the limit.
      if (inRacket.z > 0 && inRacket.z < 0.2f)
        fromHandle = std::min(fromHandle, Vector2{inRacket.x, inRacket.y}.Length());
    }
    grip.See(fromHandle, p_time, "hand to handle");
    fingers.See(farthest, p_time, "a finger to the handle");
    aslant.See(leastAslant, p_time, "a finger along the handle in place of round it");
    // Grows as the middle lines of the forearms come closer than 10 cm; the limit of 0.04 lets
    // them come as near as 6 cm.
    forearms.See(0.1f - BetweenForearms(), p_time, "a forearm in the other one");
    trunk.See(std::max(DepthInTrunk(Joint::RightElbow), DepthInTrunk(Joint::LeftElbow)), p_time,
              "a forearm in the trunk");
    // The point on the racket's own axis that is as far out as joints 200 and 202 are apart has to
    // meet joint 202. That way a wrong direction shows, but not a different length of the model.
    racketAway.See(Distance(_racket.ToWorld({0, 0, Distance(joint(202), joint(200))}), joint(202)), p_time,
                   "the racket's tip");

    for (auto& [bone, before] : _bones) {
      const Quaternion now = bone->Rotation();
      // The racket may turn faster than a body, so it has a peak of its own. The first look has
      // nothing to compare with and just stores the rotations.
      if (_looked) (bone == &_racket ? racketTurn : turn).See(Angle(before, now), p_time, bone->Name());
      before = now;
    }
    const Vector3 place = _player.Object().Position();
    if (_looked) way.See(Distance(place, _place), p_time, "way of the body");
    _place = place;
    _looked = true;
  }

  // To be called after the picture of the shot has been made, as it uses the racket where it is
  // now.
  void LookAtShot(Vector3 p_ball, double p_time) {
    constexpr Vector3 middleOfStrings{0, -0.01f, 0.515f};
    missed.See(Distance(_racket.ToLocal(p_ball), middleOfStrings), p_time, "ball to strings");
  }

  // Metres and degrees
  Peak hidden, below, armsAway, legsAway, grip, fingers, aslant, forearms, knees, racketAway, missed;
  Peak trunk;                        // as a share of its thickness
  Peak slip, turn, racketTurn, way;  // from one frame to the next

 private:
  // The callers dereference the result at once, so the avatar must have a bone for every joint
  // they name.
  SceneObject* Bone(int p_joint) const { return _avatar.GetAvatarBonePositionTransform(p_joint).Get(); }
  /// The middle lines of its two outer bones touch a handle at 2.4 cm.
  float FarthestFinger(const SceneObject& p_palm, const std::string& p_side) const {
    // Takes the nearest point of each finger, then the worst of the five fingers, so one finger
    // that sticks out is enough to be noticed.
    float farthest = 0;
    for (const char* name : {"Thumb1", "Index1", "Middle1", "Ring1", "Pinky1"}) {
      const SceneObject& middle = p_palm.FindChild(p_side + name)->Child(0);
      const Vector3 start = middle.Position(), way = middle.Child(0).Position() - start;
      float nearest = 1;
      // Runs from 0 to 1.8. Up to 1 it follows the middle bone; beyond that the same line is drawn
      // on in place of the last bone.
      for (float share = 0; share < 1.9f; share += 0.15f) {
        // The axis of the handle lies 1 cm below the racket's origin, as the middle of the strings
        // does, so it is moved to y = 0 before measuring.
        const Vector3 p = _racket.ToLocal(start + way * share) + Vector3{0, 0.01f, 0};
        if (p.z > 0 && p.z < 0.2f) nearest = std::min(nearest, Vector2{p.x, p.y}.Length());
      }
      // A finger without a point beside the handle keeps its 1 m and decides the result.
      farthest = std::max(farthest, nearest);
    }
    return farthest;
  }
  /// How far the middle bone of a finger is from lying square across the handle.
  float MostAslant(const SceneObject& p_palm, const std::string& p_side) const {
    float most = 0;
    // The thumb is left out here, though FarthestFinger includes it.
    for (const char* name : {"Index1", "Middle1", "Ring1", "Pinky1"}) {
      const SceneObject& middle = p_palm.FindChild(p_side + name)->Child(0);
      const Vector3 way = middle.Child(0).Position() - middle.Position();
      // A finger at 70 degrees to the handle gives 20, one that lies along it gives 90.
      most = std::max(most, std::abs(Angle(way, _racket.Forward()) - 90));
    }
    return most;
  }
  // Compares eleven points on each forearm, from elbow to wrist, pair by pair. The result is never
  // less than the true distance and at most 1 m.
  float BetweenForearms() const {
    const std::array<Vector3, 2> elbow{Bone(Joint::RightElbow)->Position(), Bone(Joint::LeftElbow)->Position()};
    const std::array<Vector3, 2> wrist{Bone(Joint::RightWrist)->Position(), Bone(Joint::LeftWrist)->Position()};
    float nearest = 1;
    // The bound lies half a step above 1, so that rounding in the sum cannot drop the wrist.
    for (float right = 0; right < 1.05f; right += 0.1f) {
      const Vector3 place = LerpUnclamped(elbow[0], wrist[0], right);
      for (float left = 0; left < 1.05f; left += 0.1f)
        nearest = std::min(nearest, Distance(place, LerpUnclamped(elbow[1], wrist[1], left)));
    }
    return nearest;
  }
  /// 0 on the skin, 1 in the spine.
  float DepthInTrunk(int p_elbow) const {
    const Vector3 hips = Bone(Joint::Hips)->Position();
    const Vector3 up = (Bone(Joint::Neck)->Position() - hips).Normalised();
    const Vector3 across = Bone(Joint::RightShoulder)->Position() - Bone(Joint::LeftShoulder)->Position();
    // Takes out the part along the spine, so that sideways stays square to it even when the
    // shoulders are tilted.
    const Vector3 side = (across - up * Dot(across, up)).Normalised();
    const Vector3 elbow = Bone(p_elbow)->Position(), wrist = Bone(p_elbow + 1)->Position();
    float depth = 0;
    // Begins a tenth of the way down the forearm, so the elbow itself does not count.
    for (float share = 0.1f; share < 1.05f; share += 0.1f) {
      const Vector3 place = LerpUnclamped(elbow, wrist, share) - hips;
      // Only heights from 10 cm below the hips to 50 cm above them belong to the trunk.
      if (Dot(place, up) < -0.1f || Dot(place, up) > 0.5f) continue;
      // The trunk is an ellipse with half axes of 17 cm sideways and 11 cm to the front. A point
      // 8.5 cm to the side of the spine gives 1 - 0.5 = 0.5; outside the ellipse the value is
      // negative and 0 stays.
      depth = std::max(depth, 1 - std::hypot(Dot(place, side) / 0.17f, Dot(place, Cross(side, up)) / 0.11f));
    }
    return depth;
  }
  /// Seen from above; 0 for a leg that is nearly straight.
  float FromKneeToFoot(int p_ankle, Vector3 p_foot) const {
    // Relies on the joint numbers of a leg running hip, knee, ankle without a gap.
    const Vector3 hip = Bone(p_ankle - 2)->Position(), toKnee = Bone(p_ankle - 1)->Position() - hip;
    const Vector3 leg = (Bone(p_ankle)->Position() - hip).Normalised();
    // What is left is how far the knee stands out from the straight line between hip and ankle.
    const Vector3 knee = toKnee - leg * Dot(toKnee, leg);
    // Below 5 cm the direction of the knee is mostly noise, so no angle is taken from it.
    return knee.Length() < 0.05f ? 0 : Angle(Vector3{knee.x, 0, knee.z}, Vector3{p_foot.x, 0, p_foot.z});
  }
  void List(const SceneObject& p_bone) {
    if (p_bone.Name().find("Palm") != std::string::npos) return;  // fingers close at once
    _bones.push_back({&p_bone, {}});
    for (int i = 0; i < p_bone.ChildCount(); ++i) List(p_bone.Child(i));
  }

  // The references are not owned: the player, his avatar and his racket must outlive the watcher.
  const TrackingPlayerSkeleton& _player;
  const ISkeletonPlayerController& _avatar;
  const SceneObject& _racket;
  std::vector<std::pair<const SceneObject*, Quaternion>> _bones;
  std::array<Vector3, Joint::LeftAnkle + 1> _away;
  Vector3 _place;
  // False until the first Look has stored where everything was; before that, differences between
  // frames would mean nothing.
  bool _looked = false;
};

// Each frame is handed over and drawn before the watchers compare the result with the same packet.
TEST_F(MatchOnCourtTest, TenMinutesWithoutAJump) {
  const SampleMatch match;
  std::vector<Watcher> watchers;
  for (int frame = 0; frame < 600 * 50; ++frame) {
    const SampleFrame played = match.FrameAt(match.Start() + frame * SampleMatch::FrameMilliseconds);
    const TrackingFramePtr tracked = FrameOf(played);
    controller->OnPacketReceived(tracked);
    Frame(Step);
    if (frame < 100) continue;  // until the lengths of their limbs are known
    if (watchers.empty()) {
      for (const auto& player : controller->GetPlayers()) watchers.emplace_back(*player.As<TrackingPlayerSkeleton>());
      ASSERT_EQ(watchers.size(), 2u);
    }
    // The watchers follow the order of GetPlayers, so this needs the controller to list the
    // players in the order of the packets. The shots below count the players in the same way.
    for (std::size_t i = 0; i < 2; ++i) watchers[i].Look(tracked->items[i], *pitch->root, frame * Step);
    // A negative number means that nobody hits the ball in this frame.
    if (played.shot < 0) continue;
    const int player = match.Shots()[static_cast<std::size_t>(played.shot)].player;
    watchers[static_cast<std::size_t>(player)].LookAtShot(played.ball, frame * Step);
  }
  for (const Watcher& seen : watchers) {
    EXPECT_TRUE(Below(seen.hidden, 0.5f));
    // Leaves the ball of a foot at least 5 mm above the ground and lets the tip of a shoe sink by
    // less than 1.5 cm.
    EXPECT_TRUE(Below(seen.below, 0.015f));
    EXPECT_TRUE(Below(seen.legsAway, 0.005f));
    EXPECT_TRUE(Below(seen.armsAway, 0.045f));
    EXPECT_TRUE(Below(seen.grip, 0.036f));
    EXPECT_TRUE(Below(seen.fingers, 0.03f));
    EXPECT_TRUE(Below(seen.aslant, 30));
    EXPECT_TRUE(Below(seen.forearms, 0.04f));
    EXPECT_TRUE(Below(seen.trunk, 0.35f));
    EXPECT_TRUE(Below(seen.knees, 50));
    EXPECT_TRUE(Below(seen.racketAway, 0.07f));
    EXPECT_TRUE(Below(seen.missed, 0.07f));
    EXPECT_TRUE(Below(seen.slip, 0.04f));
    EXPECT_TRUE(Below(seen.turn, 50));
    EXPECT_TRUE(Below(seen.racketTurn, 60));
    EXPECT_TRUE(Below(seen.way, 0.2f));
  }
}

/// Twice as many pictures as frames: every second one is held against what was really played then.
TEST_F(MatchOnCourtTest, BetweenTwoFramesPlayersStandWhereTheyWere) {
  const SampleMatch match;
  std::vector<Watcher> watchers;
  TrackingFramePtr next = FrameOf(match.FrameAt(match.Start()));
  for (int frame = 0; frame < 60 * 50; ++frame) {
    const std::int64_t time = match.Start() + frame * SampleMatch::FrameMilliseconds;
    const TrackingFramePtr last = next;
    next = FrameOf(match.FrameAt(time + SampleMatch::FrameMilliseconds));
    controller->OnPacketReceived(last);
    Frame(Step / 2);
    // Asks for the middle between the last frame and the next one, after half the time between
    // them has passed.
    controller->MoveOn({last.get(), next.get(), 0.5f});
    Frame(Step / 2);
    if (frame < 100) continue;
    if (watchers.empty()) {
      for (const auto& player : controller->GetPlayers()) watchers.emplace_back(*player.As<TrackingPlayerSkeleton>());
    }
    // The sample match can be asked for any moment, so the truth halfway is known and need not be
    // interpolated.
    const TrackingFramePtr played = FrameOf(match.FrameAt(time + SampleMatch::FrameMilliseconds / 2));
    // Looks come once per frame here too, so turns are measured over a whole step and not over
    // half of one. With fewer than two players, at() throws.
    for (std::size_t i = 0; i < 2; ++i) watchers.at(i).Look(played->items[i], *pitch->root, frame * Step);
  }
  for (const Watcher& seen : watchers) {
    EXPECT_TRUE(Below(seen.below, 0.015f));
    EXPECT_TRUE(Below(seen.legsAway, 0.05f));  // of a foot that comes down within the frame
    EXPECT_TRUE(Below(seen.armsAway, 0.06f));
    EXPECT_TRUE(Below(seen.grip, 0.036f));
    EXPECT_TRUE(Below(seen.fingers, 0.03f));
    EXPECT_TRUE(Below(seen.aslant, 30));
    EXPECT_TRUE(Below(seen.racketAway, 0.1f));
    EXPECT_TRUE(Below(seen.turn, 60));
    EXPECT_TRUE(Below(seen.racketTurn, 60));
  }
}

}  // namespace
}  // namespace orlax
