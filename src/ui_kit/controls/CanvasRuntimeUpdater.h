#pragma once

#include "ui_kit/controls/ResolutionChecker.h"

namespace orlax {

class CanvasScaler;
class Rectangle;

/// Fits a canvas to the room that the screen has: on phones it is scaled like the picture, on larger screens everything
/// keeps its size in centimetres and stands away from the edges.
class CanvasRuntimeUpdater final : public Component {
 public:
  Ref<CanvasScaler> _RootCanvasScaler;
  Ref<Rectangle> _CanvasRect;
  Ref<Rectangle> _BottomBackgroundRect;  // reaches down to the edge of the screen; may be missing
  bool _ApplyMargins = true;

  void ChangeCanvasBehaviour(ScreenState p_state);

  void OnStart() override;

 private:
  float _initialBottomBackgroundHeight = 0;
};

/// Tells the person that the window is too small.
class TooSmallCanvasController final : public Component {
 public:
  Ref<SceneObject> _Root;

  void OnStart() override;
};

}  // namespace orlax
