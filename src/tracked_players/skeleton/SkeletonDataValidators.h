#pragma once

#include <functional>
#include <vector>

#include "engine/maths/Vector.h"
#include "tracked_players/skeleton/ISkeletonPlayerController.h"

namespace orlax {

struct TrackingPlayersOptions;

/// Decides for each packet whether its skeleton is good enough to pose the avatar, and may hide the avatar meanwhile.
class ISkeletonDataValidator {
 public:
  using ToggleVisibility = std::function<void(bool p_visible)>;

  virtual ~ISkeletonDataValidator() = default;

  virtual void Init(ToggleVisibility p_toggleVisibility, SkeletonType p_skeletonType,
                    const TrackingPlayersOptions& p_buildInfos) = 0;
  virtual bool IsDataValid(const TrackingPacket& p_packet) = 0;
  /// Once the avatar has a model: what `IsDataValid` said.
  virtual void UpdateFrameHistory(bool p_isDataValid) = 0;
  virtual void ClearFrameHistory() = 0;
  /// As `SkeletonPlayerSize::ComputeAvatarScale` measures it.
  virtual void SetAvatarSize(float p_size) = 0;
};

/// Asks only for the joints that the sizing needs, and never hides the avatar.
class AlwaysValidateSkeletonDataValidator final : public ISkeletonDataValidator {
 public:
  void Init(ToggleVisibility, SkeletonType, const TrackingPlayersOptions&) override {}
  bool IsDataValid(const TrackingPacket& p_packet) override;
  void UpdateFrameHistory(bool) override {}
  void ClearFrameHistory() override {}
  void SetAvatarSize(float) override {}
};

/// Rejects frozen or jumping bodies, wrong sizes and flips, and hides the avatar after too many of them.
class DefaultSkeletonDataValidator final : public ISkeletonDataValidator {
 public:
  void Init(ToggleVisibility p_toggleVisibility, SkeletonType p_skeletonType,
            const TrackingPlayersOptions& p_buildInfos) override;
  bool IsDataValid(const TrackingPacket& p_packet) override;
  void UpdateFrameHistory(bool p_isDataValid) override;
  void ClearFrameHistory() override;
  void SetAvatarSize(float p_size) override { _currentAvatarSize = p_size; }

 private:
  Vector3 _currentCentroid;  // zero: none to compare with
  Vector3 _previousHipsUp;   // likewise
  int _maxFrames = 60;
  int _maxInvalidFrames = 5;
  int _forceWrongFrameCount = 0;    // packets still to be rejected after a jump
  std::vector<bool> _frameHistory;  // a ring of the last `_maxFrames` answers
  int _frameCount = 0;
  int _nextFrame = 0;
  int _invalidFrameCount = 0;
  SkeletonType _skeletonType = SkeletonType::None;
  ToggleVisibility _toggleVisibilityAction;
  bool _isVisible = true;
  float _currentAvatarSize = -1;
};

}  // namespace orlax
