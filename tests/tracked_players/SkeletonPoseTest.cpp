/*
 * Checks that an avatar's bones, skin and level of detail follow what it is given. Most tests send
 * one or more packets and compare bone directions with the joints in them, including packets that
 * lack joints and a court that changes its scale. One test skins the body parts itself from the
 * posed bones to measure stretched edges, and another moves a camera and counts the triangles that
 * the renderers hold.
 */
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "tracked_players/SkeletonFixture.h"
#include "tracked_players/body/AthleteBones.h"
#include "tracked_players/body/BodyParts.h"
#include "tracked_players/body/LimbHelpers.h"
#include "tracked_players/skeleton/Joints.h"
#include "tracked_players/skeleton/SkeletonPlayerSize.h"

namespace orlax {
namespace {

class SkeletonPoseTest : public SkeletonFixture {
 public:
  // The joint must be in the packet, because the result is dereferenced unchecked. The scale of
  // one fits a court that hasn't been scaled.
  Vector3 JointOf(const TrackingPacket& p_packet, int p_joint) {
    return *p_packet.GetJointPosition(p_joint, Vector3::One(), *pitch->root);
  }
};

TEST_F(SkeletonPoseTest, BonesPointAlongLimbs) {
  SkeletonPlayerController& avatar = MakeAvatar();
  const SampleMatch match;
  const TrackingPacket packet = PacketOf(match.FrameAt(match.Start() + 1000).people[0]);
  avatar.OnPacketReceived(packet);
  // The numbering is relied on here: the joint after each of these is the next one down the same
  // limb, as the elbow is after the shoulder. Numbers below Hips are the arms.
  for (const int joint : {Joint::RightShoulder, Joint::RightElbow, Joint::LeftShoulder, Joint::LeftElbow,
                          Joint::RightHip, Joint::RightKnee, Joint::LeftHip, Joint::LeftKnee}) {
    const Vector3 limb = JointOf(packet, joint + 1) - JointOf(packet, joint);
    const float most = joint < Joint::Hips ? 6.0f : 0.5f;  // arms give way for the hands to meet at the racket
    EXPECT_LT(Angle(avatar.GetAvatarBonePositionTransform(joint)->Up(), limb), most) << joint;
  }
  // Measured from the avatar's own bone rather than between two joints of the packet, as the bone
  // has to point at the neck from where it really is.
  const Vector3 toNeck = JointOf(packet, Joint::Neck) - avatar.GetAvatarBonePosition(Joint::UpperSpine);
  EXPECT_LT(Angle(avatar.GetAvatarBonePositionTransform(Joint::UpperSpine)->Up(), toNeck), 0.5f);
}

TEST_F(SkeletonPoseTest, WhatIsMissingStaysAsItIs) {
  SkeletonPlayerController& avatar = MakeAvatar();
  const auto knee = avatar.GetAvatarBonePositionTransform(Joint::RightKnee);
  const Quaternion before = knee->LocalRotation();
  avatar.OnPacketReceived(PacketOf({3, 1, 2}, {{Joint::Nose, {4, 1.7f, 2}}}));
  EXPECT_EQ(avatar.Object().Position(), Vector3(3, 1, 2));
  EXPECT_EQ(knee->LocalRotation(), before);
  // The nose is 1 m from the centroid along x, so the head has to face that way although no other
  // joint is known.
  EXPECT_GT(avatar.GetAvatarBonePositionTransform(Joint::Head)->Forward().x, 0.99f);

  // One toe alone is the target.
  const std::map<int, Vector3> leg{
      {Joint::RightKnee, {3, 0.5f, 2}}, {Joint::RightAnkle, {3, 0.1f, 2}}, {Joint::RightBigToe, {3.1f, 0.1f, 2.1f}}};
  // The toe is 0.1 further along x and z than the ankle, so the foot must point along (1, 0, 1).
  avatar.OnPacketReceived(PacketOf({3, 1, 2}, leg));
  EXPECT_LT(Angle(avatar.GetAvatarBonePositionTransform(Joint::RightAnkle)->Up(), {1, 0, 1}), 0.5f);
}

// Who follows a toss looks up, and keeps his front when the ball is right above him.
TEST_F(SkeletonPoseTest, FaceFollowsTheNose) {
  SkeletonPlayerController& avatar = MakeAvatar();
  const Vector3 head = avatar.GetAvatarBonePosition(Joint::Head);
  const auto face = [&](Vector3 p_nose) {
    // The centroid stays at the origin, so `head`, measured once before the first packet, remains
    // a fair base for the nose positions.
    avatar.OnPacketReceived(PacketOf({}, {{Joint::Nose, head + p_nose}}));
    return avatar.GetAvatarBonePositionTransform(Joint::Skull)->Forward();
  };
  // A nose 0.055 up and 0.108 ahead is about 27 degrees above the head bone, and that means a
  // level look. At 0.1 up and 0.07 ahead it is 55 degrees, so the face rises by about 28 and its y
  // nears 0.47. At 0 up it drops by 27, to about -0.45.
  EXPECT_LT(Angle(face({0, 0.055f, 0.108f}), {0, 0, 1}), 1);
  EXPECT_LT(Angle(face({0.108f, 0.055f, 0}), {1, 0, 0}), 1);
  EXPECT_GT(face({0, 0.1f, 0.07f}).y, 0.4f);
  EXPECT_LT(face({0, 0, 0.12f}).y, -0.4f);
  // Two millimetres to the side or back would turn the heading by 90 or 180 degrees if it were
  // taken from the nose alone. Only the heading is compared, as the face may well point upwards
  // here.
  for (const Vector3 above : {Vector3{0.002f, 0.12f, 0}, Vector3{-0.002f, 0.12f, 0}, Vector3{0, 0.12f, -0.002f}}) {
    const Vector3 forward = face(above);
    EXPECT_LT(Angle(Vector3{forward.x, 0, forward.z}, {0, 0, 1}), 5);
  }
}

TEST_F(SkeletonPoseTest, CourtMayBeScaledWhileItPlays) {
  SkeletonPlayerController& avatar = MakeAvatar();
  const std::map<int, Vector3> joints{{Joint::Nose, {2, 1.7f, 3}}};
  avatar.OnPacketReceived(PacketOf({1, 1, 1}, joints));
  pitch->ratio = 2;
  // Both scales have to change together: the ratio serves the joints, the object's scale serves
  // what hangs below it.
  pitch->root->SetLocalScale({2, 2, 2});
  avatar.OnPacketReceived(PacketOf({1, 1, 1}, joints));
  // The court's own scale enlarges the place below it; joints are scaled by the data's ratio.
  EXPECT_EQ(entity->LocalPosition(), Vector3(1, 1, 1));
  // The nose at (2, 1.7, 3) is doubled to (4, 3.4, 6). Height is dropped next, since the head bone
  // is only expected to turn towards the nose.
  const Vector3 toNose = Vector3(4, 3.4f, 6) - avatar.GetAvatarBonePosition(Joint::Head);
  const Vector3 level{toNose.x, 0, toNose.z};
  EXPECT_LT(Angle(avatar.GetAvatarBonePositionTransform(Joint::Head)->Forward(), level), 1.0f);
}

// A raised arm lifts its shoulder, whichever way the player looked at first.
TEST_F(SkeletonPoseTest, ShouldersLiftWhereverThePlayerLooks) {
  for (const float heading : {0.0f, 90.0f, 180.0f, 270.0f}) {
    // Every heading gets a new avatar, so that no avatar has looked another way before.
    SkeletonPlayerController& avatar = MakeAvatar();
    const Quaternion turn = Quaternion::AngleAxis(heading, Vector3::Up());
    const auto pose = [&](float p_elbowHeight) {
      std::map<int, Vector3> joints{{Joint::Neck, {0, 1.5f, 0}},
                                    {Joint::RightShoulder, {0.19f, 1.48f, 0}},
                                    {Joint::LeftShoulder, {-0.19f, 1.48f, 0}},
                                    {Joint::RightHip, {0.1f, 1, 0}},
                                    {Joint::LeftHip, {-0.1f, 1, 0}},
                                    {Joint::RightElbow, {0.4f, p_elbowHeight, 0}},
                                    {Joint::RightWrist, {0.5f, p_elbowHeight, 0.25f}}};
      // A turn about the vertical keeps all heights, so the same lift is expected for every
      // heading.
      for (auto& [type, position] : joints) position = turn * position;
      avatar.OnPacketReceived(PacketOf({0, 1, 0}, joints));
      const auto shoulder = avatar.GetAvatarBonePositionTransform(Joint::RightShoulder);
      // The lift shows in the bone above the shoulder joint: the further it tilts upwards, the
      // larger the y of its Up.
      return shoulder->Parent()->Up().y;
    };
    // The shoulder is at 1.48, so the elbow is 23 cm below it here and 27 cm above it in the
    // second pose. The lowered pose must come first, as the avatar's first look.
    const float lowered = pose(1.25f);
    EXPECT_GT(pose(1.75f), lowered + 0.2f) << heading;
  }
}

TEST_F(SkeletonPoseTest, RotationsGoToTheBones) {
  SkeletonPlayerController& avatar = MakeAvatar(SkeletonType::Rotation);
  const auto hips = avatar.GetAvatarBonePositionTransform(Joint::Hips);
  // The half turn is in place before any packet arrives, and it sits on the parent, so rotations
  // from the stream can go to the hips unchanged.
  EXPECT_EQ(hips->Parent()->LocalRotation(), Quaternion::Euler(0, 180, 0));
  avatar.OnPacketReceived(PacketOf({5, 1, 5}, {}));
  EXPECT_EQ(entity->LocalPosition(), Vector3());  // without joints nothing moves

  TrackingPacket packet = PacketOf({5, 1, 5}, {{Joint::Nose, {}}});
  packet.skeleton.joints.Add(Joint::RightElbow).rotation = Quaternion::Euler(10, 20, 30);
  avatar.OnPacketReceived(packet);
  EXPECT_EQ(entity->LocalPosition(), Vector3(5, 1, 5));
  EXPECT_EQ(avatar.GetAvatarBonePositionTransform(Joint::RightElbow)->LocalRotation(), Quaternion::Euler(10, 20, 30));
}

TEST_F(SkeletonPoseTest, AvatarWithoutSomeBonesStillMoves) {
  auto& avatar = SceneObject::Create("Half", entity.Get()).AddComponent<SkeletonPlayerController>();
  avatar.AddJoints({{Joint::RightKnee, SceneObject::Create("Knee", &avatar.Object())}});
  // The smoother may be null as well. Just one warning is expected for the bones that aren't
  // there, and the player is still moved.
  avatar.Init(pitch, {nullptr, std::make_shared<DefaultWithObjectSkeletonHandsController>(), nullptr},
              SkeletonType::Position);
  const SampleMatch match;
  avatar.OnPacketReceived(PacketOf(match.FrameAt(match.Start()).people[0]));
  EXPECT_EQ(CountLog("lacks the bones", LogLevel::Warning), 1);
  EXPECT_NE(entity->LocalPosition(), Vector3());
}

// Skin and cloth follow the bones without tearing: no edge becomes much longer than it was. Cloth below a raised arm
// gives most.
TEST_F(SkeletonPoseTest, BodyDoesNotTear) {
  using namespace athlete;
  SkeletonPlayerController& avatar = MakeAvatar();
  const SampleMatch match;
  std::size_t triangles = 0;
  std::map<std::string, const SceneObject*> bones;
  // Collects the whole tree by name, because the bone table below knows its bones by name only. It
  // is a std::function so that it can call itself.
  const std::function<void(const SceneObject&)> list = [&](const SceneObject& p_object) {
    bones[p_object.Name()] = &p_object;
    for (int i = 0; i < p_object.ChildCount(); ++i) list(p_object.Child(i));
  };
  list(avatar.Object());

  // Trophy pose, contact and landing of a serve; the longest reach of a forehand and a backhand
  for (const int time : {5000, 5460, 5700, 145840, 143380}) {
    // Twenty-one packets lead up to the moment, from 400 before it to the moment itself, because
    // the hands need several packets to settle.
    for (int before = 20; before >= 0; --before) {
      avatar.OnPacketReceived(PacketOf(match.FrameAt(match.Start() + time - before * 20).people[0]));
    }
    // No frame runs in this test, so the helpers are told to follow before the bones are read.
    avatar.Object().GetComponent<LimbHelpers>()->Follow();
    for (const BodyPart part : {BodyPart::Limbs, BodyPart::Top, BodyPart::Bottom, BodyPart::Shoes, BodyPart::Head}) {
      const SkinnedSurface& skin = Grown({}, part).At(Fineness::Near);
      std::vector<Matrix4> pose;
      for (const int number : skin.bones) {
        const Bone& bone = BonesOf(AthleteBuild::Man)[static_cast<std::size_t>(number)];
        // The inverse takes a vertex from the rest pose into the bone's space, and the bone's
        // present matrix takes it out to the world. The rest placements must belong to the same
        // build as the grown skin.
        pose.push_back(bones.at(bone.name)->LocalToWorld() *
                       Matrix4::Placement(bone.position, bone.rotation, Vector3::One()).Inverse());
      }
      const auto& positions = skin.surface.positions;
      std::vector<Vector3> posed(positions.size());
      for (std::size_t i = 0; i < positions.size(); ++i) {
        for (std::size_t k = 0; k < 4; ++k) {
          // The usual blend of up to four bones. It adds to a zero vector, so the weights of a
          // vertex have to sum to one for it to keep its size.
          posed[i] += pose[skin.weights[i].bones[k]].Point(positions[i]) * skin.weights[i].weights[k];
        }
      }
      float longest = 0;
      const auto& indices = skin.surface.indices;
      for (std::size_t i = 0; i < indices.size(); i += 3) {
        const float stretched = Distance(posed[indices[i]], posed[indices[i + 1]]);
        // Growth is a length, not a share: an edge that goes from 2 to 5 cm counts as 3 cm. Edges
        // that shrink never count, as `longest` starts at 0.
        longest = std::max(longest, stretched - Distance(positions[indices[i]], positions[indices[i + 1]]));
      }
      EXPECT_LT(longest, part == BodyPart::Top || part == BodyPart::Bottom ? 0.12f : 0.06f)
          << "part " << static_cast<int>(part) << " at " << time;
      // The parts are the same at every moment, so their triangles are added up at the first one
      // only.
      if (time == 5000) triangles += indices.size() / 3;
    }
  }
  EXPECT_LT(triangles, 30'000u);
}

// Most triangles are for close looks. The camera decides, and shadows never need them.
TEST_F(SkeletonPoseTest, SmallInThePictureItHasFewTriangles) {
  SceneObject& eye = SceneObject::Create("Camera");
  eye.SetTag("MainCamera");
  auto& camera = eye.AddComponent<Camera>();
  camera.fieldOfView = 30;
  Screen::Current().SetSize(1280, 720);
  const SkeletonPlayerController& avatar = MakeAvatar();
  // The pointer to member chooses between the mesh for the camera and the one for shadows, so both
  // are counted in the same way.
  const auto triangles = [&](std::shared_ptr<Mesh> SkinnedMeshRenderer::*p_mesh) {
    std::size_t count = 0;
    for (const auto& renderer : avatar.Object().GetComponentsInTree<SkinnedMeshRenderer>()) {
      const Mesh& mesh = *((*renderer).*p_mesh);
      if (mesh.submeshes.front().empty()) continue;  // eyes, from afar
      // Whichever mesh is in place, it needs one bind pose for each bone of its renderer, or
      // skinning would pair the wrong matrices.
      EXPECT_EQ(mesh.bindPoses.size(), renderer->bones.size()) << renderer->Name();
      count += mesh.submeshes.front().size() / 3;
    }
    return count;
  };
  eye.SetPosition({0, 1, -5});
  Frame();
  const std::size_t near = triangles(&SkinnedMeshRenderer::mesh);
  EXPECT_LT(near, 35'000u);
  EXPECT_LT(triangles(&SkinnedMeshRenderer::shadowMesh), near / 4);
  // Five times as far away, the avatar appears a fifth as tall.
  eye.SetPosition({0, 1, -25});
  Frame();
  EXPECT_LT(triangles(&SkinnedMeshRenderer::mesh), near / 4);
  // The picture grows by tan(15°) / tan(3°), about 5.1. That makes up for the fivefold distance,
  // so the avatar is as large as at 5 m and must have exactly the same triangles again.
  camera.fieldOfView = 6;  // a zoom brings it back
  Frame();
  EXPECT_EQ(triangles(&SkinnedMeshRenderer::mesh), near);
}

}  // namespace
}  // namespace orlax
