#pragma once

#include "engine/interface/Control.h"

namespace orlax {

/// A switch that is on or off.
class Toggle : public Control, public IPointerClickHandler {
 public:
  bool IsOn() const { return _on; }
  void SetOn(bool p_on) { Set(p_on, true); }
  void SetOnWithoutNotify(bool p_on) { Set(p_on, false); }
  Event<bool> Changed;

  /// Shown only while the toggle is on.
  void SetCheckmark(const Ref<Graphic>& p_graphic);

  void OnPointerClick(const PointerEvent& p_event) override;

 private:
  void Set(bool p_on, bool p_notify);

  Ref<Graphic> _checkmark;
  bool _on = false;
};

}  // namespace orlax
