#pragma once

#include <string_view>

#include "engine/scene/Template.h"
#include "tennis_experience/marks/ShotPinController.h"

namespace orlax {

struct TrackingFrame;

/// Two pins that follow a tracking session: one for the latest serve, one for the shot that ended the latest rally. In
/// a replay they stand where the ball was.
class PersistentPin final : public Component {
 public:
  Template<ShotPinController> ShotPinTemplate;
  Template<ShotPinController> ShotPinLastShotTemplate;

  void Init(std::string_view p_instanceId, SceneObject& p_root);
  void Enable() { _isEnabled = true; }
  void Disable();
  void Clear();

  void OnTrackingFrameReceived(const TrackingFrame& p_frame);

 private:
  void ShowServe(const TrackingFrame& p_frame, bool p_isFirst);
  void ShowLastShot(const TrackingFrame& p_frame);
  /// What serves and other shots have in common.
  ShotPinInfos Read(const TrackingFrame& p_frame) const;

  Ref<ShotPinController> _shotPinServe;
  Ref<ShotPinController> _shotPinLastShot;
  bool _isEnabled = true;
  bool _isLive = false;
  Vector2 _pitchSize;
};

}  // namespace orlax
