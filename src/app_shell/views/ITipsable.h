#pragma once

namespace orlax {

/// Has a tip on how it is used, which the tips overlay shows once. Seconds say how long the tip may take to come or go.
class ITipsable {
 public:
  virtual ~ITipsable() = default;
  virtual void ShowTip(float p_duration) = 0;
  virtual void HideTip(float p_duration) = 0;
};

}  // namespace orlax
