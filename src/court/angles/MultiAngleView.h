#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "app_shell/views/ViewController.h"
#include "court/angles/BaseCameraAngle.h"
#include "engine/animation/Ease.h"
#include "engine/core/Event.h"

namespace orlax {

/// One of the angles that a person can choose.
struct AngleVirtualCamera {
  std::string Name;  // "POV1", "Broadcast": for code and the statistics of use
  Ref<BaseCameraAngle> VirtualCamera;
  std::string TranslationKey;  // of what the screen calls it
  bool IsUsable = true;
  std::optional<MultiAnglesConfig> BaseConfig{};  // in place of the controller's
};

/// What the screen offers to choose the angle with. Each kind raises those events that it has buttons for.
class MultiAngleView : public UIView {
 public:
  Event<> OnMultiAngleButtonClicked;  // the next one
  Event<std::string_view> OnAngleClicked;
  Event<> OnResetAngleButtonClicked;
  Event<> OnPlayerAngleButtonClicked;

  // Set by the scene
  Ref<orlax::CanvasGroup> _CanvasGroupOfftimeCamera;  // hidden while an off-time camera is in use; may be missing
  Ref<Rectangle> _ButtonRoot;

  virtual void Init() = 0;
  virtual void DestroyAngleView() = 0;
  virtual void ShowAngle(const AngleVirtualCamera& p_newAngle) = 0;
  virtual void ResetUI() = 0;
  virtual void SetAngleUsable(std::string_view /*p_angleId*/, bool /*p_usable*/) {}
  /// A person has moved the camera away from the angle.
  virtual void CurrentCameraNoLongerUsed() {}
  virtual void SetPlayerSelected(const Ref<TrackingPlayer>& /*p_player*/) {}
  /// A kind without a tip raises `InvalidOperation`.
  virtual void ShowTip(float p_animationTime);
  virtual void HideTip(float p_animationTime);

  void OnUseOfftimeCamera();
  void OnUseAngleCamera();
  void ChangeYOffset(float p_offset, float p_animationTime, Ease p_ease);
};

}  // namespace orlax
