#pragma once

#include <array>
#include <string_view>

#include "engine/scene/SceneObject.h"
#include "tracked_players/skeleton/HandGrip.h"
#include "tracked_players/skeleton/ISkeletonHandsController.h"

namespace orlax {

/// Turns the wrists to the tracked fists.
class DefaultSkeletonHandsController : public ISkeletonHandsController {
 public:
  void Init(const ISkeletonPlayerController::BoneMap& p_bones, GetJointPosMethod p_getJointPosMethod,
            std::shared_ptr<const SkeletonHandsControllerInfos> p_options) override;
  void UpdateScale(Vector3) override {}
  void OnPositionsPacketReceived(const TrackingPacket& p_packet, std::optional<Vector3> p_rightWrist,
                                 std::optional<Vector3> p_leftWrist) override;
  void OnRotationsPacketReceived(const Equipment&) override {}

 protected:
  static constexpr int Left = 0;
  static constexpr int Right = 1;
  static constexpr std::size_t MiddleFinger = 2;

  /// The joints of one hand in the last packet.
  struct Fist {
    std::optional<Vector3> thumb, pinky;
    bool IsKnown() const { return thumb && pinky; }
    Vector3 Middle() const { return *thumb + (*pinky - *thumb) * 0.5f; }
  };

  virtual void GetHandJoints();
  Ref<SceneObject> Bone(int p_joint) const;
  std::optional<Vector3> GetJointPos(const TrackingPacket& p_packet, int p_joint) const {
    return _getJointPosMethod(p_packet, p_joint);
  }
  /// 0 opens the hand, 1 closes it.
  void SetFingers(int p_hand, float p_blend);
  /// Between the first and the last bone of the middle finger: what a closed hand holds goes through there.
  std::optional<Vector3> GripOf(int p_hand) const;

  std::array<Ref<SceneObject>, 2> _hands;
  std::array<Fist, 2> _fists;
  std::array<HandGrip::Fingers, 2> _fingersJoints;  // see HandsPositions

 private:
  void AssignFinger(int p_hand, std::size_t p_finger);

  const ISkeletonPlayerController::BoneMap* _bones = nullptr;
  GetJointPosMethod _getJointPosMethod;
  std::shared_ptr<const SkeletonHandsControllerInfos> _options;
  std::array<int, 2> _lastPosNb{-1, -1};
};

/// Also finds the hand that holds the racket, closes it, and puts the racket there.
class DefaultWithObjectSkeletonHandsController final : public DefaultSkeletonHandsController {
 public:
  void Init(const ISkeletonPlayerController::BoneMap& p_bones, GetJointPosMethod p_getJointPosMethod,
            std::shared_ptr<const SkeletonHandsControllerInfos> p_options) override;
  void UpdateScale(Vector3 p_scale) override;
  void OnPoseBegins(float p_share, bool p_isKept) override;
  void OnPositionsPacketReceived(const TrackingPacket& p_packet, std::optional<Vector3> p_rightWrist,
                                 std::optional<Vector3> p_leftWrist) override;
  void OnRotationsPacketReceived(const Equipment& p_equipment) override;

 private:
  enum class HandObjectPosition { None = 0, Left = 1, Right = 2, Both = 3 };
  /// What each pose takes over from the one before.
  struct Memory {
    std::array<Vector3, 2> acrossHandles{};  // from the handle to the fingers
    std::array<float, 2> slants{};           // degrees of the handle in the palm, toward the index finger
    Vector3 lastWay = Vector3::Forward();    // of the racket, to its head
    Quaternion inHand;                       // how the racket lies in the hand that holds it
    std::array<float, 2> holds{};            // shares: no hand opens or closes at once
    std::array<Vector3, 2> reaches{};        // how far each hand leaves its tracked place, in its forearm's axes
    HandObjectPosition lastNonNullHandObjectPosition = HandObjectPosition::None;
    int countSuccessiveHandObjectPosToNone = 0;
    int lastIndexMainHand = -1;
    int countBeforeChangingHand = 0;
  };

  void GetHandJoints() override;
  void FixRacketPivot();
  void PoseWithObject(const TrackingPacket& p_packet);
  HandObjectPosition FindHolders(Vector3 p_handle, Vector3 p_throat, Vector3 p_top);
  void HideObject();
  /// Nothing tells where the racket is: it stays in the hand that held it, as it lay there.
  void KeepObject();
  /// As a hand that holds something does.
  void BendWrist(int p_hand);
  void ChooseMainHand(int p_wanted);
  void SetHandObjectPosToHandPos();
  void Grip(int p_hand, bool p_holds);
  void TurnPalm(int p_hand);
  void BringHandsToHandle();
  /// Metres along the racket, and aside from it
  Vector2 FromOtherHand(int p_hand) const;
  void Reach(int p_hand, Vector3 p_place, float p_farthest);
  void CloseHand(int p_hand);

  Ref<SceneObject> _handObject;
  std::array<HandGrip, 2> _grips;  // of avatars whose hands can close around a handle
  Memory _memory;
  float _share = 1;  // of the time from one packet to the next that has passed since the remembered pose
  bool _isKept = true;
  /// Arms as they were tracked, from the wrist up, while they reach for the handle.
  std::array<std::array<std::optional<Quaternion>, 3>, 2> _trackedArms;
  Vector3 _scale = Vector3::One();
  float _threshold = 0;
  float _threshold2 = 0;
  float _stickForwardOffset = 0;
};

}  // namespace orlax
