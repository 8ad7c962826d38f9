#pragma once

#include <string>
#include <vector>

#include "court/angles/MultiAngleView.h"

namespace orlax {

class CustomHoverButton;
class Label;

/// A name that is shown for a few seconds.
struct PassingName {
  // Set by the scene; without a text nothing happens
  Ref<Label> Text;
  Ref<orlax::CanvasGroup> CanvasGroup;

  void Show(std::string_view p_name);
  void Clear();

 private:
  Tween _animation;
};

/// One button for each angle.
class MultipleButtonsMultiAngleView final : public MultiAngleView {
 public:
  struct AngleInfos {
    std::string AngleId;  // the angle's `Name`
    Ref<CustomHoverButton> AngleButton;
    PassingName AngleName;
    bool IsUsable = true;
  };

  // Set by the scene
  std::vector<AngleInfos> _Angles;
  Ref<orlax::CanvasGroup> _TipCanvasGroup;
  Ref<Label> _TipMultiAngleText;

  void Init() override;
  void DestroyAngleView() override;
  void ShowAngle(const AngleVirtualCamera& p_newAngle) override;
  void ResetUI() override;
  void SetAngleUsable(std::string_view p_angleId, bool p_usable) override;
  void ShowTip(float p_animationTime) override;
  void HideTip(float p_animationTime) override;

 private:
  void Mark();

  std::string _currentAngle;
};

/// One button that goes to the next angle. For a player's angle it grows, and names him.
class SingleButtonMultiAngleView final : public MultiAngleView {
 public:
  // Set by the scene; only the first must be there
  Ref<CustomHoverButton> _MultiAngleButton;
  PassingName _AngleName;
  Ref<CustomHoverButton> _PlayerAngleButton;
  PassingName _PlayerName;
  Ref<orlax::CanvasGroup> _PlayerBackgroundCanvasGroup;
  Ref<orlax::CanvasGroup> _TipCanvasGroup;
  Ref<Label> _TipMultiAngleText;

  void Init() override;
  void DestroyAngleView() override;
  void ShowAngle(const AngleVirtualCamera& p_newAngle) override;
  void ResetUI() override;
  void SetPlayerSelected(const Ref<TrackingPlayer>& p_player) override;
  void ShowTip(float p_animationTime) override;
  void HideTip(float p_animationTime) override;

 private:
  float _baseBackgroundHeight = 0;
  std::string _player;
};

/// One button that leads back to the angle that a person has left.
class SingleButtonResetAngleView final : public MultiAngleView {
 public:
  Ref<CustomHoverButton> _ResetAngleButton;  // set by the scene

  void Init() override;
  void DestroyAngleView() override;
  void ShowAngle(const AngleVirtualCamera& p_newAngle) override;
  void ResetUI() override;
  void CurrentCameraNoLongerUsed() override;
};

}  // namespace orlax
