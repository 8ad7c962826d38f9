#pragma once

#include "engine/core/Event.h"
#include "engine/interface/Pointers.h"

namespace orlax {

/// Tells kinds of clicks on an element apart.
class UXInput final : public Component,
                      public IPointerClickHandler,
                      public IPointerDownHandler,
                      public IPointerUpHandler {
 public:
  Event<> doubleClick;  // two within 0.3 seconds
  Event<> tenClick;     // ten within 1.5 seconds
  Event<> quickClick;   // a short touch that hardly moved

  /// The next click is a first one.
  void OffClickEvent() { _doubleClickFirstTime = -1; }

  void OnPointerClick(const PointerEvent& p_event) override;
  void OnPointerDown(const PointerEvent& p_event) override;
  void OnPointerUp(const PointerEvent& p_event) override;

 private:
  double _doubleClickFirstTime = -1;  // real seconds; below 0 when the next click is a first one
  double _tenClickFirstTime = -1;
  int _nbClicksForTenClick = 0;
};

}  // namespace orlax
