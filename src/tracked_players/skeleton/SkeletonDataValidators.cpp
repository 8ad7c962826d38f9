/*
 * Judges each packet's skeleton before it may pose an avatar, and hides the avatar when too many
 * are rejected. The default validator compares a packet with what earlier ones left behind
 * (centroid, lean of the body, known size) and stores new values as it goes, so `IsDataValid` has
 * to run once per packet and in order. Its answer then goes to `UpdateFrameHistory`, which counts
 * rejections in a ring and calls the visibility action only when the verdict changes. Types other
 * than `Position` pass there unchecked and uncounted. The simpler validator looks for the sizing
 * joints and remembers nothing.
 */
#include "tracked_players/skeleton/SkeletonDataValidators.h"

#include "engine/core/Log.h"
#include "tracked_players/TrackingPlayersOptions.h"
#include "tracked_players/skeleton/Joints.h"
#include "tracked_players/skeleton/SkeletonPlayerSize.h"
#include "tracking_api/TrackingFrame.h"

namespace orlax {

namespace {

constexpr float LongestStep = 2.0f;            // metres between two packets
constexpr float SizeTolerance = 0.2f;          // share of the known size
constexpr float LargestTilt = 45.0f;           // degrees between two packets
constexpr float SquaredShoulderWidth = 0.05f;  // square metres, at least

bool HasSizingJoints(const JointMap& p_joints) {
  return p_joints.ContainsKey(Joint::LeftKnee) && p_joints.ContainsKey(Joint::LeftAnkle) &&
         p_joints.ContainsKey(Joint::LeftHip) && p_joints.ContainsKey(Joint::LeftShoulder);
}

}  // namespace

bool AlwaysValidateSkeletonDataValidator::IsDataValid(const TrackingPacket& p_packet) {
  return HasSizingJoints(p_packet.skeleton.joints);
}

void DefaultSkeletonDataValidator::Init(ToggleVisibility p_toggleVisibility, SkeletonType p_skeletonType,
                                        const TrackingPlayersOptions& p_buildInfos) {
  if (!p_toggleVisibility) {
    Log::Error("[Skeleton Validator Error] no toggle visibility action provided !");
    return;
  }
  _toggleVisibilityAction = std::move(p_toggleVisibility);
  if (p_buildInfos.SkeletonOptions && p_buildInfos.SkeletonOptions->DataValidationInfos) {
    const DataValidationInfos& infos = *p_buildInfos.SkeletonOptions->DataValidationInfos;
    if (infos.maxFrames > 0) _maxFrames = infos.maxFrames;
    if (infos.maxInvalidFrames > 0) _maxInvalidFrames = infos.maxInvalidFrames;
  }
  _frameHistory.assign(static_cast<std::size_t>(_maxFrames), true);
  _skeletonType = p_skeletonType;
}

bool DefaultSkeletonDataValidator::IsDataValid(const TrackingPacket& p_packet) {
  if (_skeletonType != SkeletonType::Position) return true;
  // After a jump or a flip the next packets are refused unseen, and the value that was cleared is
  // then taken afresh. With a limit of 5, the jumping packet and five more are rejected.
  if (_forceWrongFrameCount > 0) {
    --_forceWrongFrameCount;
    return false;
  }
  const JointMap& joints = p_packet.skeleton.joints;
  const SkeletonJoint* neck = joints.TryGetValue(Joint::Neck);
  const SkeletonJoint* hips = joints.TryGetValue(Joint::Hips);
  const SkeletonJoint* rightShoulder = joints.TryGetValue(Joint::RightShoulder);
  if (!HasSizingJoints(joints) || !neck || !hips || !rightShoulder) return false;

  // Unless the body jumped, the new place stays stored even if a later check refuses the packet,
  // so the next one is measured against it.
  const Vector3 previous = _currentCentroid;
  _currentCentroid = p_packet.skeleton.centroid.ToVector3Simple();
  if (_currentCentroid.y < 0) return false;
  if (previous != Vector3()) {
    if (previous == _currentCentroid) return false;  // frozen
    if (Distance(previous, _currentCentroid) > LongestStep) {
      _currentCentroid = {};
      _forceWrongFrameCount = _maxInvalidFrames;
      return false;
    }
  }

  const float size = SkeletonPlayerSize::ComputeAvatarScale(p_packet.skeleton);
  if (size <= 0) return false;
  // The size starts at -1, which skips this check. With a known size of 1.0, a measured 1.15
  // passes and 1.25 doesn't.
  if (_currentAvatarSize > 0 && std::abs(size - _currentAvatarSize) >= SizeTolerance * _currentAvatarSize) return false;

  const Vector3 hipsUp = neck->ToVector3Simple() - hips->ToVector3Simple();
  if (_previousHipsUp != Vector3() && Angle(_previousHipsUp, hipsUp) > LargestTilt) {
    _previousHipsUp = {};
    _forceWrongFrameCount = _maxInvalidFrames;
    return false;
  }
  _previousHipsUp = hipsUp;
  const Vector3 shoulders = rightShoulder->ToVector3Simple() - joints.Item(Joint::LeftShoulder).ToVector3Simple();
  return shoulders.SquaredLength() >= SquaredShoulderWidth;
}

void DefaultSkeletonDataValidator::UpdateFrameHistory(bool p_isDataValid) {
  if (_skeletonType != SkeletonType::Position || _frameHistory.empty()) return;
  const auto place = static_cast<std::size_t>(_nextFrame);
  // In a full ring, the answer about to be overwritten leaves the count first. With 60 and 5, the
  // fifth rejection within 60 packets hides the avatar, and it returns when fewer than five
  // remain.
  if (_frameCount == _maxFrames) {
    if (!_frameHistory[place]) --_invalidFrameCount;
  } else {
    ++_frameCount;
  }
  _frameHistory[place] = p_isDataValid;
  _nextFrame = (_nextFrame + 1) % _maxFrames;
  if (!p_isDataValid) ++_invalidFrameCount;

  const bool visible = _invalidFrameCount < _maxInvalidFrames;
  if (visible == _isVisible) return;
  _isVisible = visible;
  _toggleVisibilityAction(visible);
}

void DefaultSkeletonDataValidator::ClearFrameHistory() {
  if (_skeletonType != SkeletonType::Position) return;
  _frameCount = 0;
  _nextFrame = 0;
  _invalidFrameCount = 0;
  _currentCentroid = {};
  _previousHipsUp = {};
}

}  // namespace orlax
