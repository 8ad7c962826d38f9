/*
 * Sets up the scene that the avatar tests share: a court of fixed size, a player object below it,
 * and helpers that turn joint maps or sample people into tracking packets. SetUp has to run before
 * MakeAvatar, because the avatar is made below `entity` and initialised with `pitch`. A test then
 * hands packets to the returned controller and reads the bones back from it.
 */
#pragma once

#include <map>
#include <memory>

#include "sample_match/SampleMatch.h"
#include "support/TestWorld.h"
#include "tracked_players/body/Athlete.h"
#include "tracked_players/skeleton/IPitchController.h"
#include "tracked_players/skeleton/SkeletonHandsControllers.h"
#include "tracked_players/skeleton/SkeletonPlayerController.h"
#include "tracked_players/skeleton/SkeletonSmoothers.h"
#include "tracking_api/TrackingFrame.h"

namespace orlax {

/// A court of real size at the origin. `ratio` stands for its object's scale.
struct RealPitch final : IPitchController {
  void Init(const Options*) override { root = SceneObject::Create("Pitch"); }
  Ref<SceneObject> PitchRoot() const override { return root; }
  Ref<SceneObject> TrackingRoot() const override { return root; }
  std::optional<Vector2> GetFieldSizeScaled() const override { return Vector2{23.77f, 10.97f} * ratio; }
  std::optional<Vector2> GetFieldSizeUnScaled() const override { return Vector2{23.77f, 10.97f}; }
  Vector3 CalculateRatioScalePitch() const override { return Vector3::One() * ratio; }
  Vector3 CalculateRatioScalePitchUnscaled() const override { return Vector3::One(); }
  Ref<SceneObject> root;
  // Changing this doesn't touch `root`. A test that scales the court sets both, or data and scene
  // disagree. At 2 the scaled field is 47.54 by 21.94.
  float ratio = 1;
};

inline TrackingPosition PlaceOf(Vector3 p) {
  return {p.x, p.y, p.z};
}

inline TrackingPacket PacketOf(Vector3 p_centroid, const std::map<int, Vector3>& p_joints) {
  TrackingPacket packet;
  packet.id = "player";
  packet.type = 1;
  packet.skeleton.centroid = PlaceOf(p_centroid);
  for (const auto& [type, position] : p_joints) packet.skeleton.joints.Add(type).position = PlaceOf(position);
  return packet;
}

inline TrackingPacket PacketOf(const SampleFrame::Person& p_person) {
  std::map<int, Vector3> joints;
  // If a person lists a joint type twice, the later position wins.
  for (const auto& joint : p_person.joints) joints[joint.type] = joint.position;
  TrackingPacket packet = PacketOf(p_person.centroid, joints);
  packet.id = p_person.id;
  return packet;
}

/// An avatar on a court.
class SkeletonFixture : public TestWorld {
 public:
  void SetUp() override {
    pitch = Builder<IPitchController>::Build<RealPitch>("3D");
    entity = SceneObject::Create("Player", pitch->root.Get());
  }

  // Each call adds a further avatar below the same `entity` and removes none, so earlier avatars
  // share its movement.
  SkeletonPlayerController& MakeAvatar(SkeletonType p_type = SkeletonType::Position) {
    SkeletonPlayerController& avatar = AthleteTemplate({}).Make(entity.Get());
    avatar.Init(pitch,
                {std::make_shared<NoSmoothingSkeletonSmoother>(),
                 std::make_shared<DefaultWithObjectSkeletonHandsController>(), nullptr},
                p_type);
    return avatar;
  }

  Ref<RealPitch> pitch;
  Ref<SceneObject> entity;
};

}  // namespace orlax
