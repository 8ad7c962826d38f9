#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/Event.h"
#include "engine/interface/Picture.h"

namespace orlax {

/// A switch with two states, whose knob slides over.
class ToggleController final : public Component {
 public:
  // Set by the template
  Ref<Picture> _Ground;
  Ref<Picture> _Circle;

  bool IsOn() const { return _isOn; }
  void SetIsOn(bool p_on, bool p_notify);
  void OnClick() { SetIsOn(!_isOn, true); }
  Event<bool> ToggleValueChangedEvent;

  void OnWake() override { Show(0); }

 private:
  /// How far it is switched on.
  void Show(float p_share);

  bool _isOn = false;
  float _share = 0;
  Tween _move;
};

}  // namespace orlax
