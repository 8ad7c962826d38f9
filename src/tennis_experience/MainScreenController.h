#pragma once

#include "engine/animation/Tween.h"
#include "tennis_experience/Modes.h"

namespace orlax {

class AttentionRing;
class CanvasGroup;
class CustomHoverButton;

/// The buttons around the court, and with them the host's exit. The screen's manager says what is to be seen:
///
///   screen.Show({.view = true, .buttons = !isClear, .exit = true});
class MainScreenController final : public Component {
 public:
  // Set by the template
  Ref<CustomHoverButton> _Show3DStatsBtn;
  Ref<CanvasGroup> _Show3DStatsBtnCanvasGroup;
  Ref<CanvasGroup> _MainViewCanvasGroup;     // all but the exit
  Ref<CanvasGroup> _MainButtonsCanvasGroup;  // within it, what goes when nobody touches the screen
  Ref<SceneObject> _TrackingErrorRoot;       // holds the screen that says that the players are lost
  Ref<AttentionRing> _3DStatsBtnAnimator;

  struct Shown {
    bool view = false, buttons = false, exit = false;
  };

  void Init();
  /// Fades what changes. What leaves can't be tapped any more.
  void Show(const Shown& p_shown);
  void EnableThreeDStatButton(bool p_enable);
  /// During a break the button calls for attention, until it has been used once.
  void BreakAnimationHandle(BreakStatus p_status);
  /// The broadcaster's card takes the place of what is said about lost players.
  void OnShowBroadCastCard(bool p_show);

  void OnDestroy() override;

 private:
  void OnShow3DStatsClicked();

  bool _3dStatsClickedDuringAnim = false;
  Tween _viewFade, _buttonsFade, _exitFade;
};

}  // namespace orlax
