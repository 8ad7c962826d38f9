/*
 * Checks how an avatar takes, keeps and swaps its racket, and how its fingers close round the
 * handle. The tests send hand and racket positions as packets, then judge the result from the
 * posed bones alone: how far a finger is bent, and which wrist the racket is nearer to. What a
 * packet does depends on those before it, so the number and order of packets within a test matter.
 */
#include "tracked_players/SkeletonFixture.h"
#include "tracked_players/skeleton/Joints.h"

namespace orlax {
namespace {

/// Two fists and a racket that stands upright.
class HandsTest : public SkeletonFixture {
 public:
  // The base goes first, since MakeAvatar needs the court and the player object it creates.
  void SetUp() override {
    SkeletonFixture::SetUp();
    avatar = &MakeAvatar();
    racket = avatar->GetAvatarBonePositionTransform(Joint::HeldObject);
  }
  // A hand is given only by its thumb and pinky, 3 cm above and below the wanted place, so that
  // place is their midpoint. With the default handle at height 1 the throat is at 1.2, the top at
  // 1.6 and the side point 10 cm out at 1.5.
  void Hold(Vector3 p_left, Vector3 p_right, Vector3 p_handle = {0, 1, 0}) {
    const Vector3 thumb{0, 0.03f, 0};
    avatar->OnPacketReceived(PacketOf({0, 1, 0}, {{Joint::LeftThumb, p_left + thumb},
                                                  {Joint::LeftPinky, p_left - thumb},
                                                  {Joint::RightThumb, p_right + thumb},
                                                  {Joint::RightPinky, p_right - thumb},
                                                  {Joint::HeldObject, p_handle},
                                                  {Joint::HeldObjectThroat, p_handle + Vector3{0, 0.2f, 0}},
                                                  {Joint::HeldObjectTop, p_handle + Vector3{0, 0.6f, 0}},
                                                  {Joint::HeldObjectSide, p_handle + Vector3{0.1f, 0.5f, 0}}}));
  }
  bool IsClosed(const char* p_side) const {
    const std::string side = p_side;
    const SceneObject& palm =
        *avatar->GetAvatarBonePositionTransform(side == "Left" ? Joint::LeftWrist : Joint::RightWrist)
             ->FindChild(side + "Palm");
    // An open hand has its middle finger nearly in line with the palm; a bend of more than 15
    // degrees at the first bone counts as closed.
    return Angle(palm.FindChild(side + "Middle1")->Up(), palm.Up()) > 15;
  }
  /// The side whose hand the racket is at.
  std::string Holder() const {
    // This compares distances only, so it names a side even when the racket is hidden. Equal
    // distances give "Right".
    const auto distance = [&](int p_wrist) {
      return Distance(racket->Position(), avatar->GetAvatarBonePosition(p_wrist));
    };
    return distance(Joint::LeftWrist) < distance(Joint::RightWrist) ? "Left" : "Right";
  }

  SkeletonPlayerController* avatar = nullptr;
  Ref<SceneObject> racket;
};

const Vector3 Away{2, 1, 0};
const Vector3 AtHandle{0, 1.02f, 0};

TEST_F(HandsTest, RacketIsHiddenUntilAHandTakesIt) {
  Hold(Away, Away);
  EXPECT_FALSE(racket->IsActive());
  EXPECT_FALSE(IsClosed("Left"));
  EXPECT_FALSE(IsClosed("Right"));
  for (int i = 0; i < 10; ++i) Hold(Away, AtHandle);  // no hand closes at once
  EXPECT_TRUE(racket->IsActive());
  EXPECT_TRUE(IsClosed("Right"));
  EXPECT_FALSE(IsClosed("Left"));
  // Forward runs from the handle to the top, here straight up. The racket's points lie in the x-y
  // plane, so its Up must be along z, and either sign will do.
  EXPECT_LT(Angle(racket->Forward(), Vector3::Up()), 0.5f);
  EXPECT_LT(std::abs(racket->Up().z), 1.01f);
  EXPECT_GT(std::abs(racket->Up().z), 0.99f);  // the strings look out of the plane of the three points
  Hold(Away, Away);
  EXPECT_TRUE(racket->IsActive()) << "the last hand keeps it";
}

TEST_F(HandsTest, RacketStaysInItsHandWhileNothingTellsWhereItIs) {
  const auto walk = [&](float p_x) { avatar->OnPacketReceived(PacketOf({p_x, 1, 0}, {})); };
  walk(0);
  EXPECT_FALSE(racket->IsActive()) << "no hand has held it";
  for (int i = 0; i < 10; ++i) Hold(Away, AtHandle);
  const SceneObject& wrist = *avatar->GetAvatarBonePositionTransform(Joint::RightWrist);
  // Taken in the wrist's own space, the place doesn't change as the player walks, so any
  // difference is the racket slipping in the hand.
  const Vector3 place = wrist.ToLocal(racket->Position());
  for (int i = 0; i < 10; ++i) walk(static_cast<float>(i));
  EXPECT_TRUE(racket->IsActive());
  EXPECT_LT(Distance(wrist.ToLocal(racket->Position()), place), 0.02f);
}

// Near is 10 cm from the handle or its middle, and 5 cm from the place above the throat.
TEST_F(HandsTest, HandsAreNearByThreeDistances) {
  // This is 10 cm above the throat at 1.2 and 30 cm above the handle's point. The offsets of 6 and
  // 4 cm lie on either side of the 5 cm limit.
  const Vector3 aboveThroat{0, 1.3f, 0};
  Hold(Away, aboveThroat + Vector3{0.06f, 0, 0});
  EXPECT_FALSE(racket->IsActive());
  Hold(Away, aboveThroat + Vector3{0.04f, 0, 0});
  EXPECT_TRUE(racket->IsActive());
}

TEST_F(HandsTest, RacketChangesHandsOnlyAfterTwentyOnePackets) {
  Hold(Away, AtHandle);
  EXPECT_EQ(Holder(), "Right");
  // Both hands are in reach, the left 2 cm and the right 7 cm from the handle's point. The left is
  // nearer from the first of these packets on, yet twenty of them don't move the racket; the next
  // one does.
  for (int i = 0; i < 20; ++i) Hold(AtHandle, AtHandle + Vector3{0, 0.05f, 0});
  EXPECT_TRUE(IsClosed("Left"));
  EXPECT_TRUE(IsClosed("Right"));
  EXPECT_EQ(Holder(), "Right");
  Hold(AtHandle, AtHandle + Vector3{0, 0.05f, 0});
  EXPECT_EQ(Holder(), "Left");
}

// However the racket lies in them: all fingers of the hands that hold it touch the handle, and none goes through it.
TEST_F(HandsTest, FingersLieOnTheHandle) {
  const SampleMatch match;
  int fingers = 0, touching = 0, inside = 0;
  for (int frame = 0; frame < 500; ++frame) {
    // Steps of 40 over 500 frames cover 20,000 units of match time, so the grip is seen in many
    // poses.
    avatar->OnPacketReceived(PacketOf(match.FrameAt(match.Start() + 600'000 + frame * 40).people[0]));
    for (const std::string side : {"Left", "Right"}) {
      const SceneObject& palm =
          *avatar->GetAvatarBonePositionTransform(side == "Left" ? Joint::LeftWrist : Joint::RightWrist)
               ->FindChild(side + "Palm");
      // Open hands and a hidden racket don't count as misses; they are left out of `fingers`
      // altogether.
      if (!racket->IsActive() || !IsClosed(side.c_str())) continue;
      for (const std::string finger : {"Index", "Middle", "Ring", "Pinky"}) {
        const SceneObject* bone = palm.FindChild(side + finger + "1");
        float nearest = 1;
        // Follows the first child from bone to bone, so a finger needs three bones in a chain. The
        // null after the last one is never read, because the loop ends first.
        for (int phalanx = 0; phalanx<3; ++phalanx, bone = bone->ChildCount()> 0 ? &bone->Child(0) : nullptr) {
          for (const float along : {0.008f, 0.016f}) {
            // Taking away the part along the racket leaves the distance from its axis: with the
            // axis upright, a point at (0.02, 0.3, 0) is 0.02 away.
            const Vector3 way = bone->Position() + bone->Up() * along - racket->Parent()->Position();
            const Vector3 ahead = racket->Forward();
            nearest = std::min(nearest, (way - ahead * Dot(way, ahead)).Length());
          }
        }
        // Measured from the axis, a finger touches below 0.015 + 0.012 = 27 mm and is inside below
        // 0.015 + 0.006 - 0.004 = 17 mm. A finger that is inside counts as touching too.
        constexpr float handle = 0.015f, thinnest = 0.006f, thickest = 0.012f;
        ++fingers;
        touching += nearest < handle + thickest;
        inside += nearest < handle + thinnest - 0.004f;
      }
    }
  }
  // Guards the two shares below against passing on a handful of samples. At most 500 * 2 * 4 =
  // 4000 fingers can be counted.
  ASSERT_GT(fingers, 1000);
  EXPECT_GT(touching, fingers * 9 / 10);
  EXPECT_LT(inside, fingers / 10);
}

TEST_F(HandsTest, StreamsWithRotationsNameTheHand) {
  SkeletonPlayerController& turned = MakeAvatar(SkeletonType::Rotation);
  // Holder reads these members, so they have to point at the new avatar instead of the one from
  // SetUp.
  avatar = &turned;
  racket = turned.GetAvatarBonePositionTransform(Joint::HeldObject);
  TrackingPacket packet = PacketOf({0, 1, 0}, {{Joint::Nose, {}}});
  struct Case {
    HeldIn hand;
    float left, right;
    const char* holder;  // none: hidden
    Quaternion rotation = Quaternion::Euler(0, 0, 90);
  };
  // A named hand holds the racket even when both numbers are 0. With Both, the larger number
  // decides and a tie goes to the left. The last case names a hand but has a default rotation, and
  // the racket stays hidden.
  for (const Case& c :
       {Case{HeldIn::Right, 0, 0.1f, "Right"}, Case{HeldIn::Left, 0.1f, 0, "Left"}, Case{HeldIn::Left, 0, 0, "Left"},
        Case{HeldIn::Both, 0, 0.1f, "Right"}, Case{HeldIn::Both, 0.1f, 0.1f, "Left"},
        Case{HeldIn::None, 0.1f, 0.1f, nullptr}, Case{HeldIn::Right, 0, 0.1f, nullptr, Quaternion()}}) {
    packet.equipment = {c.hand, true, true, c.left, c.right, c.rotation};
    turned.OnPacketReceived(packet);
    EXPECT_EQ(racket->IsActive(), c.holder != nullptr);
    if (c.holder) {
      EXPECT_EQ(Holder(), c.holder) << static_cast<int>(c.hand) << " " << c.left;
    }
  }
}

}  // namespace
}  // namespace orlax
