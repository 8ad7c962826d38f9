/*
 * Settles the size of a tracked person and stretches the avatar's limbs to the tracked lengths.
 * Sizes and lengths come with the packets or are averaged from joint positions, and readiness is
 * announced once. Limb lengths are kept as they arrive but reach the bones only when both the size
 * and the model are ready, so SetSkeletonPlayerController catches up on the earlier ones.
 */
#include "tracked_players/skeleton/SkeletonPlayerSize.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "tracked_players/skeleton/Joints.h"
#include "tracking_api/TrackingFrame.h"

namespace orlax {

namespace {

constexpr float MinAcceptableSize = 0.6f;
constexpr float MaxAcceptableSize = 1.8f;
constexpr int FramesBeforeUpdatingSize = 250;
constexpr int FramesBeforeSendingReadyEvent = 60;
constexpr float SizeWithoutPositions = 1.35f;

}  // namespace

SkeletonPlayerSize::SkeletonPlayerSize(InitInfos p_infos)
    : _infos(std::move(p_infos)), _limbs{{Joint::RightElbow, Joint::RightShoulder, {}},
                                         {Joint::RightWrist, Joint::RightElbow, {}},
                                         {Joint::LeftElbow, Joint::LeftShoulder, {}},
                                         {Joint::LeftWrist, Joint::LeftElbow, {}},
                                         {Joint::RightKnee, Joint::RightHip, {}},
                                         {Joint::RightAnkle, Joint::RightKnee, {}},
                                         {Joint::LeftKnee, Joint::LeftHip, {}},
                                         {Joint::LeftAnkle, Joint::LeftKnee, {}}} {
  _limbOrder.reserve(_limbs.size());
}

float SkeletonPlayerSize::ComputeAvatarScale(const Skeleton& p_skeleton) {
  const auto position = [&](int p_joint) { return p_skeleton.joints.Item(p_joint).ToVector3Simple(); };
  const Vector3 knee = position(Joint::LeftKnee);
  const Vector3 hip = position(Joint::LeftHip);
  const float size =
      Distance(knee, position(Joint::LeftAnkle)) + Distance(hip, knee) + Distance(position(Joint::LeftShoulder), hip);
  // The sum covers shin, thigh and trunk on the left side, not the full height. 0.40 + 0.45 + 0.50
  // = 1.35 is accepted; 0.1 + 0.1 + 0.3 = 0.5 is not, and -1 tells the caller to drop the
  // measurement.
  return size >= MinAcceptableSize && size <= MaxAcceptableSize ? size : -1.0f;
}

void SkeletonPlayerSize::ComputeSizeOnPacketReceived(const Skeleton& p_skeleton) {
  // Until the size is ready each packet is looked at, afterwards only when the count is a multiple
  // of 250. Once a packet has brought a size the method stays with the data, and packets without
  // one change nothing.
  if (!_sizeIsReady || _nbFrames % FramesBeforeUpdatingSize == 0) {
    if (_sizeMethod == SizeMethod::Internal && p_skeleton.size) _sizeMethod = SizeMethod::FromTrackingdata;
    if (_sizeMethod == SizeMethod::FromTrackingdata) {
      TakeGlobalSize(p_skeleton);
      if (_infos.ActivateBoneScaling) TakeLimbs(p_skeleton);
    } else if (_infos.SkeletonType != SkeletonType::Position) {
      // Rotations give nothing to measure, so a fixed size makes the person ready at once.
      _skeletonSize = SizeWithoutPositions;
      SetReady();
      return;
    } else {
      ComputeGlobalSize(p_skeleton);
      if (_infos.ActivateBoneScaling) ComputeLimbs(p_skeleton);
    }
  }
  ++_nbFrames;
}

void SkeletonPlayerSize::SetReady() {
  if (_sizeIsReady) return;
  // Set ahead of the event, so that a listener calling GetSize already gets the size.
  _sizeIsReady = true;
  if (_infos.ReadyEvent) _infos.ReadyEvent();
}

void SkeletonPlayerSize::ComputeGlobalSize(const Skeleton& p_skeleton) {
  const float size = ComputeAvatarScale(p_skeleton);
  if (size < 0) return;
  const int count = ++_countMeanSizeInternalComputation;
  // Running mean over accepted measurements: 1.2 and then 1.3 give (1.3 + 1.2 * 1) / 2 = 1.25. The
  // 60th makes the size ready, and from there on each one raises SizeChangedEvent.
  _skeletonSize = (size + _skeletonSize * static_cast<float>(count - 1)) / static_cast<float>(count);
  if (count < FramesBeforeSendingReadyEvent) return;
  SetReady();
  if (_infos.SizeChangedEvent) _infos.SizeChangedEvent(_skeletonSize);
}

void SkeletonPlayerSize::TakeGlobalSize(const Skeleton& p_skeleton) {
  if (!p_skeleton.size || *p_skeleton.size == _skeletonSize) return;
  _skeletonSize = *p_skeleton.size;
  if (!_sizeIsReady) {
    // A size that is not above 0 cannot make the person ready; the next different one gets another
    // try.
    if (_skeletonSize <= 0) return;
    SetReady();
  }
  if (_infos.SizeChangedEvent) _infos.SizeChangedEvent(_skeletonSize);
}

void SkeletonPlayerSize::ComputeLimbs(const Skeleton& p_skeleton) {
  for (std::size_t i = 0; i < _limbs.size(); ++i) {
    Limb& limb = _limbs[i];
    const SkeletonJoint* joint = p_skeleton.joints.TryGetValue(limb.joint);
    const SkeletonJoint* parent = p_skeleton.joints.TryGetValue(limb.parent);
    if (!joint || !parent || !joint->position || !parent->position) continue;
    limb.sum += Distance(joint->ToVector3Simple(), parent->ToVector3Simple());
    // One measurement alone is not used. With 0.30 and then 0.34 the length becomes 0.64 / 2 =
    // 0.32, and the limb enters _limbOrder once, when it first gets a length.
    if (++limb.count == 1) continue;
    if (!limb.length) _limbOrder.push_back(i);
    limb.length = limb.sum / static_cast<float>(limb.count);
    UpdateBone(limb);
  }
}

void SkeletonPlayerSize::TakeLimbs(const Skeleton& p_skeleton) {
  for (std::size_t i = 0; i < _limbs.size(); ++i) {
    Limb& limb = _limbs[i];
    const SkeletonJoint* joint = p_skeleton.joints.TryGetValue(limb.joint);
    // While there is no length yet, a size of 0 counts as unchanged and is passed over.
    if (!joint || !joint->size || *joint->size == limb.length.value_or(0.0f)) continue;
    if (!limb.length) _limbOrder.push_back(i);
    limb.length = joint->size;
    UpdateBone(limb);
  }
}

void SkeletonPlayerSize::UpdateBone(const Limb& p_limb) const {
  if (!_sizeIsReady || !_modelIsReady || !_skeletonPlayerController) return;
  const Ref<SceneObject> bone = _skeletonPlayerController->GetAvatarBonePositionTransform(p_limb.joint);
  SceneObject* parent = bone ? bone->Parent() : nullptr;
  if (!parent) return;
  const auto onCourt = [&](const SceneObject& p_object) {
    return _infos.PitchTransform ? _infos.PitchTransform->ToLocal(p_object.Position()) : p_object.Position();
  };
  // Measured in the pitch's own space where there is one, so the pitch's scale does not count as
  // limb length.
  const float present = Distance(onCourt(*bone), onCourt(*parent));
  // Bones at one place have no length that could be stretched.
  const float factor = *p_limb.length > 0 && present > 1e-5f ? *p_limb.length / present : 1.0f;
  // For 0.33 wanted and 0.30 present the factor is 1.1: the parent grows by it and the bone
  // shrinks by it, so what hangs below keeps its size. Applying the same length again gives a
  // factor of 1.
  parent->SetLocalScale(parent->LocalScale() * factor);
  bone->SetLocalScale(bone->LocalScale() / factor);
}

void SkeletonPlayerSize::SetSkeletonPlayerController(Ref<ISkeletonPlayerController> p_controller) {
  _modelIsReady = true;
  if (!_infos.ActivateBoneScaling) return;
  _skeletonPlayerController = std::move(p_controller);
  // The size goes out before the limbs, so whatever a listener does to the avatar's scale is
  // already in the lengths UpdateBone measures.
  if (_sizeIsReady && _infos.SizeChangedEvent) _infos.SizeChangedEvent(_skeletonSize);
  for (const std::size_t limb : _limbOrder) UpdateBone(_limbs[limb]);
}

float SkeletonPlayerSize::GetSize() const {
  if (_sizeIsReady) return _skeletonSize;
  Log::Warning("Getting skeleton size but size is not ready. Returning 0");
  return 0;
}

}  // namespace orlax
