#pragma once

#include "engine/core/Event.h"
#include "engine/interface/Pointers.h"

namespace orlax {

/// Tells when a person takes hold of the slider on its object, and lets it go.
class SliderDrag final : public Component, public IPointerDownHandler, public IPointerUpHandler {
 public:
  Event<> StartDragEvent;
  Event<> EndDragEvent;

  void OnPointerDown(const PointerEvent&) override { StartDragEvent.Raise(); }
  void OnPointerUp(const PointerEvent&) override { EndDragEvent.Raise(); }
};

}  // namespace orlax
