#pragma once

#include "engine/animation/Tween.h"
#include "engine/interface/Picture.h"

namespace orlax {

/// Calls for attention to a button: a ring leaves it again and again. Stands below the button, over its whole room.
class AttentionRing final : public Component {
 public:
  bool IsOn() const { return _isOn; }
  void SetOn(bool p_on);

  void OnWake() override;

 private:
  void Show(float p_share);

  Ref<Picture> _ring;
  Tween _pulse;
  bool _isOn = false;
};

}  // namespace orlax
