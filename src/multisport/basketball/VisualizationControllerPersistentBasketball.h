#pragma once

#include <optional>

#include "app_shell/views/ITipsable.h"
#include "court/angles/BaseCameraAngle.h"
#include "multisport/PersistentVisualization.h"

namespace orlax {

struct AngleVirtualCamera;
class StanchionController;

/// The live overlay of a basketball match: the ball's trail, who has it, who is selected, and whom a tip is about. It
/// also sets the clocks over the baskets.
/// Close behind the selected player his marker is in the way, so there it leaves after three seconds.
class VisualizationControllerPersistentBasketball final : public VisualizationControllerPersistent, public ITipsable {
 public:
  // Set by the template
  Ref<BallPersistent> _BallPersistent;
  Ref<PlayerPersistent> _PlayerPersistent;
  Ref<PlayerPersistentViewPoolController> _PlayerViewPoolController;

  void Init(const std::string& p_instanceId, const InitInfos& p_infos) override;
  void Release() override;
  void Show() override;
  void Hide() override;
  void OnLateStep() override;

  void ShowTip(float) override { _PlayerPersistent->FollowTips(true); }
  void HideTip(float) override { _PlayerPersistent->FollowTips(false); }

 protected:
  void OnBallControllerFound(TrackingBall& p_ball) override;
  void HideVisusWhenNotClockRunning(bool p_isClockRunning) override;
  void UpdatePersistentVisualization() override;

 private:
  void OnFrame(const TrackingFrame& p_frame);
  void OnChangePlayerSelected(const Ref<TrackingPlayer>& p_player, const SelectionInfo& p_info);
  void OnCameraAngleChanged(const AngleVirtualCamera& p_angle);
  void UpdateAngleId(AngleId p_angle);
  void SetActivePlayerSelectedName(bool p_isShown);
  Task<> HideSelectedName();

  std::vector<Ref<StanchionController>> _baskets;
  AngleId _currentAngleId = AngleId::None;
  std::optional<bool> _isClockRunning;
  Task<> _hideSelectedNameRoutine;
};

}  // namespace orlax
