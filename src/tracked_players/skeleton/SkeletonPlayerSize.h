#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "tracked_players/skeleton/ISkeletonPlayerController.h"

namespace orlax {

struct Skeleton;

/// Finds out how tall a tracked person is, and stretches the avatar's limbs to the lengths that were tracked.
///
/// The size is the length of shin, thigh and one side of the trunk together. It is known after 60 plausible bodies and
/// refined now and then; some streams carry it, and then theirs counts.
class SkeletonPlayerSize {
 public:
  struct InitInfos {
    std::function<void()> ReadyEvent;
    std::function<void(float p_size)> SizeChangedEvent;
    Ref<SceneObject> PitchTransform;  // the court's tracking root; may be none
    orlax::SkeletonType SkeletonType = orlax::SkeletonType::Position;
    bool ActivateBoneScaling = true;
  };

  explicit SkeletonPlayerSize(InitInfos p_infos);

  /// For each valid packet, before the pose.
  void ComputeSizeOnPacketReceived(const Skeleton& p_skeleton);
  /// The avatar has another model now.
  void SetSkeletonPlayerController(Ref<ISkeletonPlayerController> p_controller);
  /// 0, with a warning, while it isn't known.
  float GetSize() const;

  /// Below 0 when no body has such lengths.
  static float ComputeAvatarScale(const Skeleton& p_skeleton);

 private:
  enum class SizeMethod { Internal, FromTrackingdata };
  /// A limb between two joints, and the lengths measured so far.
  struct Limb {
    int joint;
    int parent;
    std::optional<float> length;  // that the avatar shall have
    float sum = 0;
    int count = 0;
  };

  void ComputeGlobalSize(const Skeleton& p_skeleton);
  void ComputeLimbs(const Skeleton& p_skeleton);
  void TakeGlobalSize(const Skeleton& p_skeleton);
  void TakeLimbs(const Skeleton& p_skeleton);
  void SetReady();
  void UpdateBone(const Limb& p_limb) const;

  InitInfos _infos;
  Ref<ISkeletonPlayerController> _skeletonPlayerController;
  bool _sizeIsReady = false;
  bool _modelIsReady = false;
  SizeMethod _sizeMethod = SizeMethod::Internal;
  float _skeletonSize = 0;
  int _nbFrames = 0;
  int _countMeanSizeInternalComputation = 0;
  std::vector<Limb> _limbs;
  std::vector<std::size_t> _limbOrder;  // in which their lengths became known
};

}  // namespace orlax
