#pragma once

#include <vector>

#include "engine/interface/Rectangle.h"
#include "ui_kit/controls/ResolutionChecker.h"

// Elements that take their size from the room that the screen really has. They follow the `ResolutionChecker`; without
// one they stay as they are.
namespace orlax {

/// Gives a button the size for fingers, and a little more where there is room.
class AdaptiveButtonSize final : public Component {
 public:
  Ref<Rectangle> RectToResize;  // none means the one on the own object
  bool IsMainBtn = true;
  bool ResizeInHeightOnly = false;
  float MainBtnSize = 44, SecondaryBtnSize = 36;
  float MediumScreenBonus = 4, BigScreenBonus = 4;

  void OnResolutionChanged(ScreenState p_state) const;

  void OnWake() override;
  void OnStart() override;
};

/// Scales whole panels.
class AdaptiveRectScale final : public Component {
 public:
  std::vector<Ref<Rectangle>> RectsToScale;  // none means the one on the own object
  float SmallScale = 1, MediumScale = 1.05f, BigScale = 1.1f;

  void OnResolutionChanged(ScreenState p_state) const;
  float GetScale(ScreenState p_state) const;

  void OnWake() override;
  void OnStart() override;
};

}  // namespace orlax
