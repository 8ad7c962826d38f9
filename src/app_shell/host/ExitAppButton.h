#pragma once

#include "foundation/QuillmarSingleton.h"

namespace orlax {

class Canvas;
class CanvasGroup;

/// Leads back to the host application from any screen that shows it.
class ExitAppButton final : public QuillmarSingleton<ExitAppButton> {
 public:
  // Set by the scene
  Ref<orlax::Canvas> Canvas;
  Ref<orlax::CanvasGroup> CanvasGroup;

  /// A sorting order below 0 keeps the present one.
  void Show(bool p_show, int p_sortingOrder = -1);
  void OnExitClicked();
  const Ref<orlax::CanvasGroup>& GetCanvasGroup() const { return CanvasGroup; }

  void OnWake() override;
};

}  // namespace orlax
