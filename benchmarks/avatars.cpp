/*
 * Measures what the bodies of two tracked athletes cost: the time to build them, then the time and
 * heap allocations of posing them. Packets are prepared from the sample match beforehand, so that
 * the steady part holds only the work of Player::Pose. The two players share one Court, which must
 * outlive them. The program returns 1 if a figure misses its bar.
 */
#include "Allocations.h"
#include "Figures.h"
#include "engine/files/Files.h"
#include "engine/scene/Scenes.h"
#include "sample_match/SampleMatch.h"
#include "tracked_players/body/Athlete.h"
#include "tracked_players/body/LimbHelpers.h"
#include "tracked_players/skeleton/IPitchController.h"
#include "tracked_players/skeleton/SkeletonHandsControllers.h"
#include "tracked_players/skeleton/SkeletonPlayerController.h"
#include "tracked_players/skeleton/SkeletonPlayerSize.h"
#include "tracked_players/skeleton/SkeletonSmoothers.h"
#include "tracking_api/TrackingFrame.h"

using namespace orlax;

namespace {

// One object serves as both roots and all ratios are one, so that no scaling between pitch and
// tracking comes into the figures.
struct Court final : IPitchController {
  void Init(const Options*) override {}
  Ref<SceneObject> PitchRoot() const override { return root; }
  Ref<SceneObject> TrackingRoot() const override { return root; }
  std::optional<Vector2> GetFieldSizeScaled() const override { return Vector2{23.77f, 10.97f}; }
  std::optional<Vector2> GetFieldSizeUnScaled() const override { return Vector2{23.77f, 10.97f}; }
  Vector3 CalculateRatioScalePitch() const override { return Vector3::One(); }
  Vector3 CalculateRatioScalePitchUnscaled() const override { return Vector3::One(); }
  Ref<SceneObject> root = SceneObject::Create("Court");
};

// The references point to components in the scene, so a copy of a Player drives the same body,
// though with a size of its own.
struct Player {
  SkeletonPlayerController& avatar;
  SkeletonPlayerSize size;
  athlete::LimbHelpers& helpers;

  static Player Make(Court& p_court) {
    SceneObject& entity = SceneObject::Create("Player", p_court.root.Get());
    SkeletonPlayerController& avatar = AthleteTemplate({}).Make(&entity);
    avatar.Init(p_court,
                {std::make_shared<DefaultSkeletonSmoother>(),
                 std::make_shared<DefaultWithObjectSkeletonHandsController>(), nullptr},
                SkeletonType::Position);
    SkeletonPlayerSize::InitInfos infos;
    infos.PitchTransform = p_court.root;
    SkeletonPlayerSize size(infos);
    size.SetSkeletonPlayerController(avatar);
    return {avatar, std::move(size), *avatar.Object().GetComponent<athlete::LimbHelpers>()};
  }
  // The size is computed from the new skeleton before the avatar takes the packet, and the limb
  // helpers follow last, once the avatar has it.
  void Pose(const TrackingPacket& p_packet) {
    size.ComputeSizeOnPacketReceived(p_packet.skeleton);
    avatar.OnPacketReceived(p_packet);
    helpers.Follow();
  }
};

TrackingPacket PacketOf(const SampleFrame::Person& p_person) {
  TrackingPacket packet;
  packet.id = p_person.id;
  packet.type = 1;
  const auto place = [](Vector3 p) { return TrackingPosition{p.x, p.y, p.z}; };
  packet.skeleton.centroid = place(p_person.centroid);
  for (const auto& joint : p_person.joints) packet.skeleton.joints.Add(joint.type).position = place(joint.position);
  return packet;
}

}  // namespace

int main() {
  Files::SetAssetFolder(ORLAX_ASSETS);
  Figures figures;
  Court court;
  const auto start = std::chrono::steady_clock::now();
  std::vector<Player> players{Player::Make(court), Player::Make(court)};
  const std::chrono::duration<double, std::milli> growing = std::chrono::steady_clock::now() - start;
  figures.AtMost("growing an athlete's body, once", growing.count(), "ms", 1000);

  const SampleMatch match;
  // Made ahead, since building frames and packets takes time and heap memory that would count as
  // posing.
  std::vector<std::array<TrackingPacket, 2>> frames;
  for (int i = 0; i < 1000; ++i) {
    const SampleFrame frame = match.FrameAt(match.Start() + i * SampleMatch::FrameMilliseconds);
    frames.push_back({PacketOf(frame.people[0]), PacketOf(frame.people[1])});
  }
  std::size_t next = 0;
  const auto pose = [&] {
    for (std::size_t i = 0; i < 2; ++i) players[i].Pose(frames[next][i]);
    // Wraps from 999 to 0. The 2,700 calls in all go through the frames almost three times, so the
    // timing includes two jumps back to the start.
    next = (next + 1) % frames.size();
  };
  // Lets buffers reach their size before the count. The counted calls then use frames 200 to 699,
  // without a jump.
  for (int i = 0; i < 200; ++i) pose();
  const long before = s_allocations;
  for (int i = 0; i < 500; ++i) pose();
  // Taken before MedianMilliseconds, whose own list of times allocates through the same counter.
  const long allocations = s_allocations - before;
  figures.AtMost("posing, sizing and smoothing two players", MedianMilliseconds(2000, pose), "ms", 0.2);
  figures.AtMost("allocations in 500 steady frames of two players", static_cast<double>(allocations), "", 0);
  return figures.Result();
}
