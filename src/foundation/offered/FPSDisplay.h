#pragma once

#include "engine/scene/Component.h"

namespace orlax {

class Label;
class Toggle;

/// Shows how many frames a second would fit the present one. Red when it is slow.
class FPSDisplay final : public Component {
 public:
  Ref<Label> TextFPS;
  Ref<Toggle> ToggleDisplayON;
  int ThresholdLowFPS = 30;

  void OnWake() override;
  void OnStart() override;
  void OnStep() override;

 private:
  void Show(int p_framesPerSecond);

  float _timer = 0;  // since the label was written
};

}  // namespace orlax
