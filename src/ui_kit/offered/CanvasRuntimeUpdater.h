#pragma once

#include "ui_kit/controls/ResolutionChecker.h"

namespace orlax {

class AnimatorHelper;
class CanvasGroup;
class CanvasScaler;
class Label;
class Rectangle;

/// Fits a canvas to the room that the screen has, as the `ResolutionChecker` tells it: a small one is scaled like the
/// picture; on larger ones everything keeps its size in centimetres and stands away from the edges.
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

/// Tells a person that the window is too small, or that the phone should be turned. Whoever knows that calls it.
class TooSmallCanvasController final : public QuillmarSingleton<TooSmallCanvasController> {
 public:
  Ref<SceneObject> _Root;
  Ref<Label> _Title, _Desc;
  // Over the screen while a phone is held upright; may be missing
  Ref<CanvasGroup> _RotateScreen;
  Ref<AnimatorHelper> _RotateScreenAnimator;
  Ref<Label> _RotateScreenTitle, _RotateScreenDesc;

  void Show() { _Root->SetActive(true); }
  void Hide() { _Root->SetActive(false); }
  void UpdateCanvases(bool p_isLandscape);
  void LoadTranslations();

  void OnStart() override;
};

}  // namespace orlax
