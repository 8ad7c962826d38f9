/*
 * A control that passes clicks on to whoever listens to it.
 */
#pragma once

#include "engine/interface/Control.h"

namespace orlax {

class Button : public Control, public IPointerClickHandler {
 public:
  Event<> Clicked;

  void OnPointerClick(const PointerEvent& p_event) override;
};

}  // namespace orlax
