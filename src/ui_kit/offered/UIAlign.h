#pragma once

#include "ui_kit/controls/LayoutGroupsHelper.h"
#include "ui_kit/translations/MivoLocalization.h"

namespace orlax {

// Mirror one element each while the language is written from right to left. Only for canvases that aren't mirrored as a
// whole, which the screens of the application are. What of it is mirrored, a template says before the element wakes.

/// Base of the family. `Mirror` undoes itself when it is called again.
class UIAlign : public RefreshContent, public ILocalizationHandler {
 public:
  /// Mirrors the element if the direction has changed.
  void Refresh() final;
  void UpdateLocalization() final { Refresh(); }
  void OnEnable() override;

 protected:
  virtual void Mirror() = 0;

 private:
  bool _wasLastRightToLeft = false;
};

/// The place in the parent.
class AnchorAlign final : public UIAlign {
  void Mirror() override;
};

/// The picture itself.
class ImageAlign final : public UIAlign {
  void Mirror() override;
};

/// The content of a scroll view that runs sideways: it hangs on the other edge.
class ScrollViewContentAlign final : public UIAlign {
 public:
  bool _ChangeAnchor = true;

 private:
  void Mirror() override;
};

/// A label's alignment and margins.
class TextAlign final : public UIAlign {
 public:
  bool _ChangeMargins = true;
  bool _ChangeAlignement = true;

 private:
  void Mirror() override;
};

/// The children of a row: their order, and where they stand.
class HorizontalLayoutAlign final : public UIAlign {
 public:
  bool _ChangeChildOrder = true;
  bool _ChangeChildAlignement = true;

 private:
  void Mirror() override;
};

/// Where the children of a column stand.
class VerticalLayoutAlign final : public UIAlign {
 public:
  bool _ChangeChildAlignement = true;

 private:
  void Mirror() override;
};

}  // namespace orlax
